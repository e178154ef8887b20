using Engine;
using Hubline;
using Quillon.Keystrand.Localisation;
using static Quillon.Gatewise.UI.LoginGuestAccountPanel;

namespace Quillon.Gatewise.UI;

/// <summary>Lists the gardens that were played on this device before.</summary>
public sealed class LoginRecoverAccountListView : LoginView
{
    internal const float LEAST_HEIGHT = 520;
    private const float FULL_HEIGHT = 880;
    private const float FRAME_HEIGHT = 282;
    private const float ROW_HEIGHT = 200;

    [Inject] private readonly LoginGuestAccountPanel.Factory _panels = null!;

    public event Action<GuestAccountPanelData>? OnAccountSelected;

    public event Action? OnCancelRequested;

    public required SceneObject ScrollviewContent { get; init; }

    public required Button CancelButton { get; init; }

    public required Label SearchingLabel { get; init; }

    public required UiRect Paper { get; init; }

    /// <summary>Keeps the player company while the list is empty.</summary>
    public required SceneObject Bee { get; init; }

    protected override Button BackButton => CancelButton;

    /// <summary>Adds a garden to the list, and lets the paper grow with it.</summary>
    public void ShowAccount(UserData<IServerPublicData> userData)
    {
        _panels.Create(GuestAccountPanelData.Of(userData)).OnAccountSelected += account =>
        {
            EventBus.FireEvent(Keystrand.Core.Events.GlobalEventType.ButtonClicked);
            OnAccountSelected?.Invoke(account);
        };
        Bee.Active = false;
        Paper.Height = Math.Clamp(FRAME_HEIGHT + (ROW_HEIGHT * ScrollviewContent.Children.Count), LEAST_HEIGHT, FULL_HEIGHT);
    }

    public void SetSearchingLabel(string text) => SearchingLabel.Text = text;

    protected override void OnCreated()
    {
        OnClick(CancelButton, () => OnCancelRequested?.Invoke());
        SearchingLabel.FadeTo(0.25f, 0.75, Ease.Linear).RepeatForever(backAndForth: true);
    }
}

[Scene(nameof(LoginRecoverAccountListView))]
public sealed class LoginRecoverAccountListScene : SceneDescription
{
    private SceneObject _content = null!;

    public override void Build(Scene scene)
    {
        var (canvas, paper) = scene.AddLoginScreen(
            nameof(LoginRecoverAccountListView), "LOGIN_RECOVER_TITLE", width: 960, LoginRecoverAccountListView.LEAST_HEIGHT);
        var list = paper.AddScrollView("Accounts", Layout.Fill(60, 122, 60, 160));
        _content = list.Content.Object;
        _content.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 16 });
        _content.Add(new SizeFitter { FitsWidth = false });
        canvas.Object.Add(new LoginRecoverAccountListView
        {
            Paper = (UiRect)paper.Transform,
            Bee = paper.AddPanel("Bee", Layout.Left(190, 190).Moved(100, 20)).Add(new LoginBee { Skin = "BEE_EXPLORER_01" }).Object,
            ScrollviewContent = _content,
            SearchingLabel = paper.AddLabel("Searching", "", TextStyle.Heading with { MinSize = 24 }, Layout.Fill(320, 120, 100, 170)),
            CancelButton = paper.AddTextButton("Cancel", "LOGIN_BACK", ButtonStyle.Secondary, Layout.Bottom(300, 92).Moved(0, 48)),
        });
    }

    public override void Bind(Bindings bindings) =>
        bindings.Factory<LoginGuestAccountPanel.Factory>().From(_content, LoginGuestAccountPanel.Build);
}
