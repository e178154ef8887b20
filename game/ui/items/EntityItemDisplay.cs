using System.Numerics;

namespace Amberlea.UI;

/// <summary>A tag with the picture of an item that stays beside a reward and can be tapped.</summary>
public sealed class EntityItemDisplay : Component
{
    private static readonly Vector2 OFFSET = new(-60, 45);

    private AddressableImage _itemImage = null!;
    private Canvas _canvas = null!;
    private ItemInformationReward _itemInformationReward = null!;
    private string _itemID = "";

    public event Action? OnTagTapped;

    public static EntityItemDisplay Build(SceneObject parent)
    {
        var tag = parent.AddButton("Tag", "", ButtonStyle.Of("ui-round"), Layout.Centre(84, 84));
        var display = tag.Object.Add<EntityItemDisplay>();
        display._itemImage = tag.AddAddressableImage("Item", Layout.Centre(54, 54).Moved(0, 3));
        display._canvas = parent.FindAbove<Canvas>() ?? throw new InvalidOperationException("A tag needs a canvas.");
        tag.OnClicked += () => display.OnTagTapped?.Invoke();
        return display;
    }

    [Inject]
    public void SetupFromData(string itemID, ItemInformationReward itemInformationReward) =>
        (_itemID, _itemInformationReward) = (itemID, itemInformationReward);

    public void Destroy() => Object.Destroy();

    protected override void OnStart()
    {
        _itemImage.LoadSpriteAsyncVoid(_itemID);
        UpdatePosition();
    }

    protected override void OnAfterFrame() => UpdatePosition();

    private void UpdatePosition()
    {
        if (_itemInformationReward.Exists())
            Transform.Position = _itemInformationReward.Transform.Position + new Vector3(OFFSET * _canvas.Scale, 0);
    }

    public sealed class Factory : Factory<string, ItemInformationReward, EntityItemDisplay>;
}
