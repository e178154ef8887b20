/*
 * Draws the thing being dragged at its place in the garden. The outer factory picks a skeleton for
 * animated decorations and a still picture for the rest. `Init` then works out the address in
 * `Key`, and `OnStart` loads what it names. Both kinds are built hidden; their owner moves the
 * root and sets `RendererEnabled`.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Shows in the garden what a dragged item will become. It is hidden until it is told otherwise.</summary>
public abstract class PlaceableEntityInWorldPreviewItem : Component
{
    /// <summary>
    /// Shared by both kinds, so that a picture and a skeleton sort alike within the markers layer.
    /// </summary>
    protected const int ORDER_IN_LAYER = 3;

    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;

    /// <summary>
    /// Abstract because the kinds hide differently: one switches off its renderer, the other a
    /// child object.
    /// </summary>
    public abstract bool RendererEnabled { set; }

    protected ID ItemID { get; private set; } = null!;

    /// <summary>Of its picture or its skeleton.</summary>
    protected string Key { get; private set; } = "";

    /// <summary>
    /// Asks for the seedling stage whatever the item is, so a plant is previewed as it will look
    /// when just planted. `Key` must be set before `OnStart` loads it.
    /// </summary>
    [Inject]
    public void Init(ID itemID, RotationDirection rotationDirection) =>
        (ItemID, Key) = (itemID, _spriteAddressProvider.GetEntityAddress(itemID, GrowStage.Seedling, flowerStage: 0, rotationDirection));

    /// <summary>Chooses between a picture and a skeleton.</summary>
    public sealed class Factory(
        PlaceableSkeletonEntityInWorldPreviewItem.Factory animatedFactory,
        PlaceableStaticEntityInWorldPreviewItem.Factory staticFactory,
        DataStore dataStore)
    {
        /// <summary>
        /// Plants have no decoration data, so the lookup fails and they get the still picture.
        /// `IsAnimated` is read only after the lookup has succeeded.
        /// </summary>
        public PlaceableEntityInWorldPreviewItem Create(ID itemID, RotationDirection rotationDirection) =>
            dataStore.Get<DecorationData>().TryGet(itemID, out var decoration) && decoration.IsAnimated
                ? animatedFactory.Create(itemID, rotationDirection)
                : staticFactory.Create(itemID, rotationDirection);
    }
}

public sealed class PlaceableStaticEntityInWorldPreviewItem : PlaceableEntityInWorldPreviewItem
{
    private AddressableSpriteRenderer _inWorldSprite = null!;

    public override bool RendererEnabled
    {
        set => _inWorldSprite.SpriteRenderer.Enabled = value;
    }

    public static PlaceableStaticEntityInWorldPreviewItem Build(SceneObject root)
    {
        var preview = root.Add<PlaceableStaticEntityInWorldPreviewItem>();
        root.Add(new SpriteRenderer { SortingLayer = GardenLayers.MARKERS, OrderInLayer = ORDER_IN_LAYER, Enabled = false });
        preview._inWorldSprite = root.Add<AddressableSpriteRenderer>();
        return preview;
    }

    /// <summary>
    /// Loading must not switch the renderer on, or a picture that arrives while the item is over
    /// the panel would appear in the garden.
    /// </summary>
    protected override void OnStart() => _inWorldSprite.LoadSpriteAsyncVoid(Key, shouldEnableOnceLoaded: false);

    /// <summary>
    /// Hides the inherited `Factory`, which chooses between the kinds; this one creates only still
    /// pictures.
    /// </summary>
    public new sealed class Factory : Factory<ID, RotationDirection, PlaceableStaticEntityInWorldPreviewItem>;
}

public sealed class PlaceableSkeletonEntityInWorldPreviewItem : PlaceableEntityInWorldPreviewItem
{
    [Inject] private readonly DataStore _dataStore = null!;
    private AddressableSkeletonAnimation _figure = null!;

    public override bool RendererEnabled
    {
        set => _figure.Object.Active = value;
    }

    public static PlaceableSkeletonEntityInWorldPreviewItem Build(SceneObject root)
    {
        var preview = root.Add<PlaceableSkeletonEntityInWorldPreviewItem>();
        // The skeleton gets a child of its own because the drag keeps setting the root's position,
        // which would overwrite the decoration's offset.
        var figure = root.AddChild("Figure");
        figure.Add(new SkeletonRenderer { SortingLayer = GardenLayers.MARKERS, OrderInLayer = ORDER_IN_LAYER });
        preview._figure = figure.Add<AddressableSkeletonAnimation>();
        figure.Active = false;
        return preview;
    }

    /// <summary>
    /// Not awaited, so the preview can be moved, shown or hidden while the skeleton is still
    /// loading.
    /// </summary>
    protected override void OnStart() => LoadAssetAsync().Forget();

    private async Task LoadAssetAsync()
    {
        // `Get` is enough here, since the factory picks this kind only after finding the
        // decoration's data.
        var decoration = _dataStore.Get<DecorationData>().Get(ItemID);
        await _figure.LoadSkeletonDataAssetAsync(Key, decoration.GetSkinName(Key));
        // Must wait for the load above. Without a skeleton no animation is played, but the offset
        // is still set.
        _figure.SkeletonAnimation.Skeleton?.Play(decoration.GetAnimationName(Key), loop: true);
        // Relative to the root: with the root at (5, 2) and an offset of (0, 0.5), the figure
        // stands at (5, 2.5).
        _figure.Transform.LocalPosition = new Vector3(decoration.GetOffset(Key), 0);
    }

    public new sealed class Factory : Factory<ID, RotationDirection, PlaceableSkeletonEntityInWorldPreviewItem>;
}
