using Hubline;

namespace Amberlea.HUD;

/// <summary>A small cloud that shows while the game plays on without its server.</summary>
public sealed class OfflineHUDSceneAssistant : HUDSceneAssistant, IOfflineSubscribable
{
    [Inject] private readonly IPlatformServer _server = null!;
    private Image _offlineModeIcon = null!;

    public void GoOnline() => _offlineModeIcon.Object.Active = false;

    public void GoOffline() => _offlineModeIcon.Object.Active = true;

    protected override void Build(SceneObject holder)
    {
        _offlineModeIcon = holder.AddImage("Offline", "icon-offline", HUDPlaces.Offline);
        _offlineModeIcon.TakesTaps = false;
    }

    protected override void OnCreated()
    {
        _offlineModeIcon.Object.Active = !_server.UseOnlineMode();
        _server.Subscribe(this);
    }

    protected override void OnDestroyed() => _server.Unsubscribe(this);
}
