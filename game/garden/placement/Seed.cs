/*
 * Holds a flower's seed while it is dragged, as two separate objects: an icon in the interface and
 * a picture in the garden scene. `Init` supplies the flower and the panel, and `OnStart` loads
 * both pictures. `UpdateImage` shows one or the other by position, so it has to be called after
 * each move.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>A flower's seed in the player's hand: an icon over the panel that it came from, and the flower elsewhere.</summary>
public sealed class Seed : Draggable
{
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    private AddressableImage _seedSprite = null!;
    private AddressableSpriteRenderer _seedling = null!;
    private ID _flowerID = null!;
    private UiRect _panel = null!;

    public static Seed Build(SceneObject parent)
    {
        var seed = parent.AddPanel("Seed", Layout.Centre(130, 130)).Add<Seed>();
        seed._seedSprite = seed.AddAddressableImage("Icon", Layout.Fill());
        // Added to the scene and not under the seed, so hiding or destroying the seed's panel does
        // not reach it.
        seed._seedling = parent.Scene.Add("SeedlingPreview").Add<AddressableSpriteRenderer>();
        seed._seedling.SpriteRenderer.SortingLayer = GardenLayers.MARKERS;
        seed._seedling.Object.Active = false;
        return seed;
    }

    [Inject]
    public void Init(ID flowerID, UiRect panel) => (_flowerID, _panel) = (flowerID, panel);

    public bool IsSeedOverPanel() => _panel.Contains(Transform.Position.AsVector2());

    public void UpdateImage()
    {
        _seedSprite.Object.Active = IsSeedOverPanel();
        // Taken from the icon's state, so that exactly one of the two is showing.
        _seedling.Object.Active = !_seedSprite.Object.Active;
    }

    protected override void OnStart()
    {
        _seedSprite.LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(_flowerID, useDiscoveredState: true));
        // A grown flower has two pictures, so an ID of `rose` gives `rose_Active` or, by chance,
        // `rose_Active2`. The interaction count plays no part at this stage.
        _seedling.LoadSpriteAsyncVoid($"{_flowerID}_{GrowStageHelper.GetSuffix(GrowStage.Active, interactionCount: 1, isFlower: true)}");
    }

    protected override void OnPickedUp(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer) =>
        Transform.Position = new(screenPosition, 0);

    /// <summary>
    /// The garden picture is no child of the seed and would otherwise stay behind in the scene.
    /// </summary>
    protected override void OnDestroyed() => _seedling.Object.Destroy();

    public sealed class Factory : Factory<ID, UiRect, Seed>;
}
