using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Shop;
using Amberlea.Tutorials;

namespace Amberlea.HUD;

/// <summary>The button that opens the shop. While a pack is on offer it wears that pack's picture and countdown.</summary>
public sealed class ShopHUDSceneAssistant : HUDSceneAssistant
{
    private const string ICON = "Shop_HUD_Icon";
    private const double SCALE_SECONDS = 0.3;

    [Inject] private readonly ShopPanelSceneController _shop = null!;
    [Inject] private readonly ShopOfferController _offers = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _editMenu = null!;
    [Inject] private readonly MergeGridAbilityHUDSceneController _mergeTools = null!;
    [Inject] private readonly FriendGiftingHUDSceneController _gifting = null!;
    private SceneObject _box = null!;
    private HUDButton _button = null!;
    private Countdown _countdown = null!;
    private ID? _shownOffer;

    protected override void Build(SceneObject holder)
    {
        _box = holder.AddPanel("Box", HUDPlaces.Shop.About(0.5f, 0.5f));
        _button = HUDButton.Build(_box, "Shop", ICON, Layout.Centre(HUDPlaces.BUTTON, HUDPlaces.BUTTON));
        _countdown = Countdown.BuildBelow(_button);
        _button.SetShown(false);
    }

    protected override void OnStart() => ShowAsync().Forget();

    protected override SceneController[] GetMutuallyExclusiveSceneControllers() => [_editMenu, _mergeTools, _gifting];

    protected override void OnMutuallyExclusiveUIOpened() => ScaleTo(0);

    protected override void OnMutuallyExclusiveUIClosed() => ScaleTo(1);

    private async Task ShowAsync()
    {
        _button.OnClicked += () =>
        {
            _audio.FireAndForget("event:/SFX/BasicUI/Button_Change_Scene");
            _shop.OpenMenuAsync().Forget();
        };

        await Await(_tutorials.InitialiseAsync());
        _button.SetShown(!_tutorials.IsMainTutorialActive);
        if (_tutorials is { IsMainTutorialActive: true, MainTutorial: { } tutorial })
            Observe(h => tutorial.OnTutorialComplete += h, h => tutorial.OnTutorialComplete -= h, () => _button.SetShown(true, pops: true));

        await Await(_offers.InitialiseAsync());
        Observe<Action<ID, Timer>>(h => _offers.OnShopOfferActivated += h, h => _offers.OnShopOfferActivated -= h, (_, _) => ShowOffer());
        Observe<Action<ID>>(h => _offers.OnShopOfferDeactivated += h, h => _offers.OnShopOfferDeactivated -= h, _ => ShowOffer());
        ShowOffer();
        ArmHidingRules();
    }

    /// <summary>The offer that is shown keeps the button until it ends.</summary>
    private void ShowOffer()
    {
        if (_shownOffer is not null && _offers.GetShopOfferTimer(_shownOffer) is not null)
            return;

        _shownOffer = _offers.GetOfferIDClosestToExpiring();
        var icon = _shownOffer is null ? null : _dataStore.Get<ShopPackData>().Get(_shownOffer).IconImagePath;
        _button.Icon.Picture = Object.Runtime.Pictures.Find(icon ?? ICON);
        if (_shownOffer is not null && _offers.GetShopOfferTimer(_shownOffer) is { } timer)
            _countdown.Follow(() => timer.TimeRemaining, _timeHelper.GetEventCountdownTimeString);
        else
            _countdown.Hide();
    }

    private void ScaleTo(float scale)
    {
        Tweens.Kill(_box.Transform);
        _box.ScaleTo(scale, SCALE_SECONDS, Ease.InOutCubic);
    }
}
