using Engine;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.Interfaces;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;

namespace Quillon.Keystrand.Core;

public delegate void OnAppFocusChangeHandler(bool isFocused);

/// <summary>Starts the foundation: settings and system texts before the login, the game's texts after it.</summary>
public sealed class FoundationCore(
    ISceneLoader sceneLoader,
    ILocalisationProvider localisationProvider,
    FoundationUserData foundationUserData,
    AnalyticsManager analyticsManager,
    IWaits waits)
{
    private bool _isLoading;
    private FoundationCoreView? _coreView;

    public event OnAppFocusChangeHandler? OnAppFocusChange;

    public bool IsCoreRunning { get; private set; }

    public async Task InitialiseAsync()
    {
        if (!_coreView.Exists())
        {
            var view = await GetCoreView();
            foundationUserData.LoadState();
            foundationUserData.SetLoadComplete();
            view.OnAppFocusChange -= HandleFocus;
            view.OnAppFocusChange += HandleFocus;
            view.OnGamePause -= HandlePause;
            view.OnGamePause += HandlePause;
        }

        localisationProvider.LoadSystemStrings();
    }

    public async Task StartGame(CancellationToken cancellationToken)
    {
        CLog.Log("FoundationCore.StartGame() <<<");
        await localisationProvider.LoadLanguageStrings(cancellationToken, force: false);
        IsCoreRunning = true;
    }

    private async Task<FoundationCoreView> GetCoreView()
    {
        if (_isLoading)
        {
            await waits.Until(() => !_isLoading);
        }
        else
        {
            _isLoading = true;
            try
            {
                _coreView = await sceneLoader.LoadUISceneAsync<FoundationCoreView>(nameof(FoundationCoreView), false);
            }
            finally
            {
                _isLoading = false;
            }
        }

        return _coreView.Exists()
            ? _coreView
            : throw new InvalidOperationException("Failed to find FoundationCoreView in \"FoundationCoreView\"!");
    }

    private void HandleFocus(bool isFocused) => OnAppFocusChange?.Invoke(isFocused);

    private void HandlePause() => analyticsManager.LogEvent("GameEnteredBackground");
}
