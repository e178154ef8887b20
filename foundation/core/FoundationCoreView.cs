using Engine;
using Quillon.Keystrand.Interfaces;

namespace Quillon.Keystrand.Core;

/// <summary>Tells when the game gains or loses the player's attention, goes to the background and comes back.</summary>
public sealed class FoundationCoreView : Component, IView
{
    public event Action? OnGamePause;

    public event Action? OnGameResume;

    public event Action<bool>? OnAppFocusChange;

    public Task CleanupSelf() => Task.CompletedTask;

    public void OnHideSelf()
    {
    }

    protected override void OnFocusChanged(bool hasFocus) => OnAppFocusChange?.Invoke(hasFocus);

    protected override void OnPauseChanged(bool isPaused) => (isPaused ? OnGamePause : OnGameResume)?.Invoke();
}

[Scene(nameof(FoundationCoreView))]
public sealed class FoundationCoreScene : SceneDescription
{
    public override void Build(Scene scene) => scene.Add(nameof(FoundationCoreView)).Add<FoundationCoreView>();
}
