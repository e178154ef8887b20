using System.Globalization;
using Amberlea.Garden;

namespace Amberlea.HUD;

/// <summary>One slot of the strip. A drag out of it is handed to a copy of the item, and the press lasts as long as that copy.</summary>
public sealed class PowerItemsHUDItem : Component
{
    private const float SIZE = 120;
    private const float PRESSED_SCALE = 1.2f;
    private const float PRESS_DURATION = 0.25f;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly PowerItemsHUDDraggableItem.Factory _draggableItemFactory = null!;
    [Inject] private readonly AudioController _audio = null!;

    private AddressableImage _powerItemImage = null!;
    private Label _quantityText = null!;
    private PowerItemsHUDDraggableItem? _copy;
    private Pointer? _pointer;

    public event Action<PowerItemsHUDItem>? OnItemTapBegin;

    public event Action<PowerItemsHUDItem>? OnItemTapEnd;

    /// <summary>Let go without a drag; comes right after <see cref="OnItemTapEnd"/>.</summary>
    public event Action<PowerItemsHUDItem>? OnNoActionTap;

    public ID ItemID { get; private set; } = null!;

    public static PowerItemsHUDItem Build(SceneObject tray)
    {
        var slot = tray.AddPanel("Slot", Layout.Centre(SIZE, SIZE)).Add<PowerItemsHUDItem>();
        slot._powerItemImage = slot.AddAddressableImage("Icon", Layout.Fill(8, 6, 8, 10));
        slot._quantityText = slot.AddLabel("Amount", "", TextStyle.Outlined.At(1, 0).OneLine(), Layout.BottomRight(90, 44).Moved(-6, 10));
        return slot;
    }

    [Inject]
    public void Init(ID itemID) => (ItemID, Object.Name) = (itemID, itemID);

    /// <summary>Counts the item anew. A slot without any is hidden.</summary>
    public void Refresh()
    {
        var amount = _inventory.GetAmount(ItemID);
        _quantityText.Text = amount.ToString(CultureInfo.InvariantCulture);
        Object.Active = amount > 0;
    }

    protected override void OnStart() => _powerItemImage.LoadSpriteAsyncVoid($"HUD_{ItemID}");

    protected override void OnPointerDown(Pointer pointer)
    {
        if (!Draggable.CanPickUp(Object.Runtime.Input, pointer))
            return;

        (_pointer, _copy) = (pointer, null);
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Special_Small");
        _audio.FireAndForget("event:/SFX/GardenScene/PowerItem_Interact");
        ScaleIcon(PRESSED_SCALE, Ease.OutBack);
        OnItemTapBegin?.Invoke(this);
    }

    protected override void OnDragBegan(Pointer pointer)
    {
        if (pointer != _pointer)
            return;

        var copy = _copy = _draggableItemFactory.Create(ItemID, (UiRect)Transform.Parent!);
        copy.TakeOverInputEvent(pointer);
        copy.OnPowerItemsHUDDraggableItemDestroyed += () =>
        {
            if (_copy == copy && !Object.IsEnding)
                EndPress();
        };
    }

    protected override void OnPointerUp(Pointer pointer)
    {
        if (pointer != _pointer || _copy is not null)
            return;

        EndPress();
        if (!pointer.IsCancelled)
            OnNoActionTap?.Invoke(this);
    }

    /// <summary>A slot that is hidden under the finger never hears it go up.</summary>
    protected override void OnSwitchedOff()
    {
        if (_pointer is not null && _copy is null && !Object.IsEnding)
            EndPress();
    }

    private void EndPress()
    {
        (_pointer, _copy) = (null, null);
        ScaleIcon(1, Ease.InBack);
        OnItemTapEnd?.Invoke(this);
    }

    private void ScaleIcon(float scale, Ease ease)
    {
        Tweens.Kill(_powerItemImage.Transform);
        _powerItemImage.ScaleTo(scale, PRESS_DURATION, ease);
    }

    public sealed class Factory : Factory<ID, PowerItemsHUDItem>;
}
