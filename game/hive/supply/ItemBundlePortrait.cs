using System.Globalization;

namespace Amberlea.Hive;

/// <summary>One kind of bundle on the strip: how many there are, what comes out next, or how long it still takes.</summary>
public sealed class ItemBundlePortrait : Component
{
    public const float WIDTH = 124;
    public const float HEIGHT = 122;

    private const float WAITING_ALPHA = 0.4f;

    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    private Button _button = null!;
    private Group _face = null!;
    private AddressableImage _rewardImage = null!;
    private Image _partiallyOpenedBacking = null!;
    private AddressableImage _nextItemImage = null!;
    private Label _amountText = null!;
    private GeneratorTimerText? _countdown;
    private ID _bundleID = null!;
    private ID? _nextItemID;

    public delegate void AddToMergeTableHandler(ID itemID);

    public event AddToMergeTableHandler? AddToMergeTableClicked;

    public static ItemBundlePortrait Build(SceneObject parent)
    {
        var portrait = parent.AddPanel("Bundle", Layout.Centre(WIDTH, HEIGHT)).Add<ItemBundlePortrait>();
        var face = portrait.AddImage("Button", "ui-round", Layout.Centre(HEIGHT + 14, HEIGHT + 14));
        portrait._button = face.Object.Add(new Button { Face = face });
        portrait._face = face.Object.Add<Group>();
        portrait._rewardImage = face.AddAddressableImage("Picture", Layout.Centre(92, 92).Moved(0, 4));
        portrait._amountText = face.AddLabel("Amount", "", TextStyle.Outlined.At(1, 0), Layout.Fill(0, 0, 16, 14));
        portrait._partiallyOpenedBacking = face.AddImage("Next", "ui-round", Layout.TopRight(62, 62).Moved(-4, -5));
        portrait._nextItemImage = portrait._partiallyOpenedBacking.AddAddressableImage("Item", Layout.Centre(46, 46).Moved(0, 2));
        portrait._partiallyOpenedBacking.Object.Active = false;
        return portrait;
    }

    [Inject]
    public void Setup(ItemAmount itemAmount)
    {
        Object.Name = _bundleID = itemAmount.ItemID;
        Show(itemAmount.Amount, isReady: true);
    }

    public void Show(int amount, bool isReady)
    {
        _amountText.Text = amount > 1 ? amount.ToString(CultureInfo.InvariantCulture) : "";
        _button.Interactable = isReady;
        _face.Alpha = isReady ? 1 : WAITING_ALPHA;
        _countdown?.Object.Active = !isReady;
    }

    public void SetNextRewardIcon(ID? itemID)
    {
        _partiallyOpenedBacking.Object.Active = itemID is not null;
        if (itemID is not null && itemID != _nextItemID)
            ShowPicture(_nextItemImage, itemID);
        _nextItemID = itemID;
    }

    protected override void OnStart()
    {
        _button.OnClicked += () => AddToMergeTableClicked?.Invoke(_bundleID);
        ShowPicture(_rewardImage, _bundleID);
        if (!HiveManager.IsGenerated(_bundleID))
            return;

        _countdown = GeneratorTimerText.Build(this, _bundleID, Layout.Bottom(WIDTH, 0), showsClock: false);
        _countdown.Object.Active = !_button.Interactable;
    }

    private void ShowPicture(AddressableImage image, ID itemID) =>
        image.LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(itemID, useDiscoveredState: true));

    public sealed class Factory : Factory<ItemAmount, ItemBundlePortrait>;
}
