using Amberlea.Services;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>Shortens a trip for watching an advert, once an hour. It shows only while one is loaded, and so never on a desktop.</summary>
public sealed class AdQuickenButton : Component
{
    [Inject] private readonly IRewardedAdController _ads = null!;
    [Inject] private readonly RewardVideoABTestController _adTest = null!;
    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private Button _button = null!;
    private Expedition _expedition = null!;
    private bool _isPreparing;

    private bool IsOffered =>
        _adTest.CanShowAds()
        && _expeditionManager.ExpeditionAdCooldownTimer is null
        && !_inventory.HasAmount(MonetizationManager.QUICKEN_EXPEDITION_COST)
        && _expedition.Timer is { } timer
        && HurryQuickenButtonComponent.PriceOf(timer) > 0;

    public static AdQuickenButton Build(SceneObject footer, Layout layout)
    {
        var advert = footer.Add<AdQuickenButton>();
        var button = advert._button = footer.AddTextButton("Advert", "EXPEDITION_AD_QUICKEN", ButtonStyle.Secondary, layout);
        button.Label!.Rect.Apply(Layout.Fill(30, 6, 100, 14));
        button.AddImage("Icon", "icon-play", Layout.Right(64, 64).Moved(-32, 6));
        button.OnClicked += advert.HandleVideoReward;
        button.Object.Active = false;
        return advert;
    }

    public void Setup(Expedition expedition)
    {
        _expedition = expedition;
        UpdateAdButtonState();
    }

    private void UpdateAdButtonState()
    {
        if (!IsOffered)
            _button.Object.Active = false;
        else if (!_isPreparing)
            PrepareAsync().Forget();
    }

    private async Task PrepareAsync()
    {
        _isPreparing = true;
        await Await(_ads.InitialisationAwaiter);
        _button.Object.Active = _button.Interactable = await Await(_ads.LoadAdAsync());
        _isPreparing = false;
    }

    private void HandleVideoReward()
    {
        _button.Interactable = false;
        if (_ads.IsAdReady)
            WatchAsync().Forget();
    }

    /// <summary>What was watched counts, even if the panel has closed meanwhile.</summary>
    private async Task WatchAsync()
    {
        if (await _ads.ShowAdAsync("ExpeditionQuicken"))
        {
            _expeditionManager.StartExpeditionAdCooldownTimer();
            if (_expedition.Timer is { IsComplete: false } timer)
            {
                _audioController.FireAndForget(HurryQuickenButtonComponent.HURRY_SOUND);
                timer.HurryTimeByAmount(MonetizationManager.AD_QUICKEN_EXPEDITION_TIMESKIP);
            }
        }

        if (!IsGone)
            UpdateAdButtonState();
    }
}
