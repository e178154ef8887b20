using Quillon.Keystrand.Localisation;

namespace Amberlea.Services;

/// <summary>A button that pays with an advert. It is seen only while one is loaded, and so never on a device without adverts.</summary>
public sealed class VideoRewardButton : Component
{
    [Inject] private readonly IRewardedAdController _ads = null!;
    [Inject] private readonly RewardVideoABTestController _adTest = null!;
    private Button _button = null!;
    private string _placement = null!;
    private bool _isOffered;
    private bool _isLoading;

    /// <summary>Raised even if the button has gone meanwhile: who has watched is owed her reward.</summary>
    public event Action? OnRewarded;

    /// <summary>A load has ended, and the button may have come or gone with it.</summary>
    public event Action? OnLoadEnded;

    /// <param name="placement">Tells the advert service where it was shown.</param>
    public static VideoRewardButton Build(IPlaced parent, string placement, Layout layout, string key = "WATCH_VIDEO")
    {
        var button = parent.AddTextButton("Video", key, ButtonStyle.Secondary, layout);
        var video = button.Object.Add<VideoRewardButton>();
        (video._button, video._placement, button.Object.Active) = (button, placement, false);
        return video;
    }

    /// <summary>Loads an advert ahead of time.</summary>
    public static async Task PreloadAsync(IRewardedAdController ads)
    {
        await ads.InitialisationAwaiter;
        await ads.LoadAdAsync();
    }

    /// <summary>Shows the button as soon as there is an advert for it, or hides it.</summary>
    public void Offer(bool isOffered)
    {
        _isOffered = isOffered && _adTest.CanShowAds();
        if (!_isOffered)
            Object.Active = false;
        else if (!_isLoading)
            LoadAsync().Forget();
    }

    protected override void OnCreated() => _button.OnClicked += () => WatchAsync().Forget();

    private async Task LoadAsync()
    {
        _isLoading = true;
        await Await(_ads.InitialisationAwaiter);
        var isLoaded = await Await(_ads.LoadAdAsync());
        (_isLoading, _button.Interactable, Object.Active) = (false, isLoaded, isLoaded && _isOffered);
        OnLoadEnded?.Invoke();
    }

    private async Task WatchAsync()
    {
        _button.Interactable = false;
        if (_ads.IsAdReady && await _ads.ShowAdAsync(_placement))
            OnRewarded?.Invoke();
        if (!IsGone)
            Offer(_isOffered);
    }
}
