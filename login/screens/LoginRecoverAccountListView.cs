using Engine;
using Hubline;
using Quillon.Keystrand.Localisation;
using static Quillon.Gatewise.UI.LoginGuestAccountPanel;

namespace Quillon.Gatewise.UI;

/// <summary>Lists the gardens that were played on this device before.</summary>
public sealed class LoginRecoverAccountListView : LoginView
{
    [Inject] private readonly LoginGuestAccountPanel.Factory _panels = null!;

    public event Action<GuestAccountPanelData>? OnAccountSelected;

    public event Action? OnCancelRequested;

    public required SceneObject ScrollviewContent { get; init; }

    public required Button CancelButton { get; init; }

    public required Label SearchingLabel { get; init; }

    public void ShowAccount(UserData<IServerPublicData> userData) =>
        _panels.Create(GuestAccountPanelData.Of(userData)).OnAccountSelected += account =>
        {
            EventBus.FireEvent(Keystrand.Core.Events.GlobalEventType.ButtonClicked);
            OnAccountSelected?.Invoke(account);
        };

    public void SetSearchingLabel(string text) => SearchingLabel.Text = text;

    protected override void OnCreated()
    {
        OnClick(CancelButton, () => OnCancelRequested?.Invoke());
        SearchingLabel.FadeTo(0.25f, 0.75, Ease.Linear).RepeatForever(backAndForth: true);
    }

    protected override void OnFrame(float delta)
    {
        if (Object.Runtime.Input.WentDown(Key.Escape))
            OnCancelRequested?.Invoke();
    }
}

[Scene(nameof(LoginRecoverAccountListView))]
public sealed class LoginRecoverAccountListScene : SceneDescription
{
    private SceneObject _content = null!;

    public override void Build(Scene scene)
    {
        var (canvas, paper) = scene.AddLoginScreen(nameof(LoginRecoverAccountListView), "LOGIN_RECOVER_TITLE", 960, 880);
        var list = paper.AddScrollView("Accounts", Layout.Fill(60, 122, 60, 160));
        _content = list.Content.Object;
        _content.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 16 });
        _content.Add(new SizeFitter { FitsWidth = false });
        canvas.Object.Add(new LoginRecoverAccountListView
        {
            ScrollviewContent = _content,
            SearchingLabel = paper.AddLabel("Searching", "", TextStyle.Heading with { MinSize = 24 }, Layout.Fill(100, 140, 100, 200)),
            CancelButton = paper.AddTextButton("Cancel", "LOGIN_BACK", ButtonStyle.Secondary, Layout.Bottom(300, 92).Moved(0, 48)),
        });
    }

    public override void Bind(Bindings bindings) => bindings.Factory<LoginGuestAccountPanel.Factory>().From(_content, LoginGuestAccountPanel.Build);
}
