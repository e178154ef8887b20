using Quillon.Keystrand.Localisation;

namespace Amberlea.Shop;

/// <summary>Shows one pack of the shop.</summary>
/// <param name="ItemData">What is listed.</param>
/// <param name="BodyImagePath">The pack's icon.</param>
public sealed record ShopPackDetailModalDialog(
    string TitleKey,
    ModalDialogSceneController SceneController,
    ReadOnlyItemCollection ItemData,
    ID ShopPackID,
    ModalDialogResult? Callback = null,
    string? BodyImagePath = null)
        : ModalDialog(TitleKey, BodyKey: "", Buttons: [], SceneController, Callback, BodyImagePath: BodyImagePath);

/// <summary>What all dialogs of packs have: the name on the ribbon, the description, and the button that takes the pack.</summary>
public abstract class ShopPackDialogView : MellixModalDialogView
{
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly SpriteAddressProvider _pictures = null!;
    [Inject] private readonly ShopPackHandout _handout = null!;
    [Inject] private readonly ShopOfferController _offers = null!;
    private LocalisedText _name = null!;
    private AddressableImage[] _titleImages = null!;
    private LocalisedText _description = null!;
    private ModalDialogViewButton _takeButton = null!;
    private Button _closeButton = null!;
    private ShopPackData _pack = null!;
    private bool _isClosing;

    protected ShopOfferController Offers => _offers;

    /// <summary>Where the contents fly from.</summary>
    protected abstract IReadOnlyList<UiRect> ItemSources { get; }

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (ShopPackDetailModalDialog)modalDialog;
        _pack = _dataStore.Get<ShopPackData>().Get(dialog.ShopPackID);
        _name.SetKeyAndUpdate(_pack.Name);
        _description.SetKeyAndUpdate(_pack.Description ?? "");
        foreach (var image in _titleImages)
            image.LoadSpriteAsyncVoid(_pictures.GetItemAddress(_pack.Items[0].ItemID, useDiscoveredState: true));
        _takeButton.SetLocalizedButtonText("BUY");
        _takeButton.OnClicked += Take;
        _closeButton.OnClicked += CloseDialog;
        ObserveBlocker(CloseDialog);
        Observe<Action<ID>>(h => Offers.OnShopOfferDeactivated += h, h => Offers.OnShopOfferDeactivated -= h, sku =>
        {
            if (sku == _pack.ID)
                CloseDialog();
        });
        ShowContents(dialog);
        AnimateIn();
    }

    public void CloseDialog() => Close(ModalDialogResultType.DISMISSED);

    /// <summary>Adds what stands between the ribbon and the description.</summary>
    protected abstract void BuildContents(Image panel);

    protected virtual void ShowContents(ShopPackDetailModalDialog dialog)
    {
    }

    protected override void BuildBackdrop(SceneObject backdrop) => Celebration.Build(backdrop);

    protected sealed override void BuildPanel(Image panel)
    {
        _name = panel.AddRibbon();
        _titleImages = [AddTitleImage(x: -312), AddTitleImage(x: 312)];
        _closeButton = panel.AddCloseButton();
        BuildContents(panel);
        _description = panel.AddBody();
        _takeButton = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());

        AddressableImage AddTitleImage(float x) => panel.AddAddressableImage("Title image", Layout.Top(96, 96).Moved(x, 54).Loose());
    }

    protected override void OnStart() => AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
    }

    private void Take()
    {
        if (_isClosing)
            return;

        AudioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _handout.Give(_pack, ItemSources);
        Log.Info($"_shopData.ID {_pack.ID}");
        if (Offers.GetShopOfferTimer(_pack.ID) is not null)
            Offers.DeactivateShopOffer(_pack.ID);
        Close(ModalDialogResultType.ACCEPTED);
    }

    private void Close(ModalDialogResultType result)
    {
        if (_isClosing)
            return;

        _isClosing = true;
        AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        CloseAsync(result).Forget();
    }
}
