using Engine;
using Hubline;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Localisation;
using static Quillon.Gatewise.UI.LoginGuestAccountPanel;

namespace Quillon.Gatewise.UI;

/// <summary>Shows the two ways in which one garden has gone on, and has the player keep one.</summary>
public sealed class LoginChooseGameView : LoginView
{
    [Inject] private readonly LoginGuestAccountPanel.Factory _panels = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;

    /// <summary>Tells once whether it is the one of this device.</summary>
    public event Action<bool>? OnGameSelected;

    public void ShowGames(UserGame<IServerPublicData> onDevice, UserGame<IServerPublicData> onServer)
    {
        Add("LOGIN_CHOOSE_HERE", onDevice, isLocal: true);
        Add("LOGIN_CHOOSE_ELSEWHERE", onServer, isLocal: false);
    }

    protected override void OnCreated() => EventBus.FireEvent(GlobalEventType.LoginUIActive);

    private void Add(string nameKey, UserGame<IServerPublicData> game, bool isLocal)
    {
        var panel = _panels.Create(GuestAccountPanelData.Of(_texts.GetString(nameKey), game));
        panel.ShowsTime = true;
        panel.OnAccountSelected += _ =>
        {
            EventBus.FireEvent(GlobalEventType.ButtonClicked);
            var tell = OnGameSelected;
            OnGameSelected = null;
            tell?.Invoke(isLocal);
        };
    }
}

[Scene(nameof(LoginChooseGameView))]
public sealed class LoginChooseGameScene : SceneDescription
{
    private SceneObject _games = null!;

    public override void Build(Scene scene)
    {
        var (canvas, paper) = scene.AddLoginScreen(nameof(LoginChooseGameView), "LOGIN_CHOOSE_TITLE", width: 960, height: 760);
        paper.AddText(
            "Description",
            "LOGIN_CHOOSE_DESC",
            TextStyle.Body.At(0.5f, 0.5f) with { Size = 32, MinSize = 22, LineHeight = 1.1f },
            Layout.TopStrip(170, margin: 90).Moved(0, -100));
        _games = paper.AddPanel("Games", Layout.Fill(60, 290, 60, 50));
        _games.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 16 });
        canvas.Object.Add(new LoginChooseGameView());
    }

    public override void Bind(Bindings bindings) => bindings.Factory<LoginGuestAccountPanel.Factory>().From(
        _games, parent => LoginGuestAccountPanel.Build(parent, "LOGIN_CHOOSE_KEEP"));
}
