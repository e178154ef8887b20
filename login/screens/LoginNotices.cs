using Engine;
using Hubline.ServerCommands;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Localisation;

namespace Quillon.Gatewise.UI;

/// <summary>Asks the player to agree to the privacy policy.</summary>
public sealed class LoginGDPRView : LoginView
{
    public event Action? OnReadPrivacyPolicy;

    public event Action? OnAcceptPrivacyPolicy;

    public required Button ReadPrivacyPolicy { get; init; }

    public required Button AcceptPrivacyPolicy { get; init; }

    protected override void OnCreated()
    {
        EventBus.FireEvent(GlobalEventType.LoginUIActive);
        OnClick(ReadPrivacyPolicy, () => OnReadPrivacyPolicy?.Invoke());
        OnClick(AcceptPrivacyPolicy, () => OnAcceptPrivacyPolicy?.Invoke());
    }
}

/// <summary>Tells what the server has refused or failed to do, and waits for the player's word.</summary>
public sealed class LoginServerErrorView : LoginView
{
    private ServerCommand? _serverCommand;

    /// <summary>Tells the command whose error was shown last.</summary>
    public event Action<ServerCommand>? OnConfirm;

    public required LocalisedText ErrorMessageLocalisedText { get; init; }

    public required Button ConfirmButton { get; init; }

    protected override Button BackButton => ConfirmButton;

    public void ShowErrorString(ServerCommand command)
    {
        _serverCommand = command;
        ErrorMessageLocalisedText.SetKeyAndUpdate(LocalisationHelper.GetLocalisedServerErrorKey(command));
    }

    protected override void OnCreated()
    {
        EventBus.FireEvent(GlobalEventType.ErrorDialogueActive);
        ConfirmButton.OnClicked += HandleOnConfirmPressed;
    }

    private void HandleOnConfirmPressed()
    {
        if (_serverCommand is not { } command)
            return;

        _serverCommand = null;
        OnConfirm?.Invoke(command);
    }
}

/// <summary>Tells that something is missing without which the game can't start.</summary>
public sealed class LoginRequireGameRestartView : LoginView
{
    public event Action? OnConfirmRestart;

    public required LocalisedText ErrorMessageLocalisedText { get; init; }

    public required Button RestartButton { get; init; }

    protected override Button BackButton => RestartButton;

    public void ShowMessage(string key) => ErrorMessageLocalisedText.SetKeyAndUpdate(key);

    protected override void OnCreated()
    {
        EventBus.FireEvent(GlobalEventType.ErrorDialogueActive);
        RestartButton.OnClicked += () => OnConfirmRestart?.Invoke();
    }
}

/// <summary>Tells of a newer build.</summary>
public sealed class LoginUpdateRecommendedNotificationView : LoginView
{
    public event Action? OnSkipUpdate;

    public event Action? OnConfirmUpdate;

    public required Button SkipButton { get; init; }

    public required Button ConfirmButton { get; init; }

    protected override Button BackButton => SkipButton;

    protected override void OnCreated()
    {
        SkipButton.OnClicked += () => OnSkipUpdate?.Invoke();
        ConfirmButton.OnClicked += () => OnConfirmUpdate?.Invoke();
    }
}

/// <summary>Tells that this build is too old. The only way on is the store.</summary>
public sealed class LoginUpdateRequiredNotificationView : LoginView
{
    public event Action? OnConfirmUpdate;

    public required Button ConfirmButton { get; init; }

    protected override void OnCreated() => ConfirmButton.OnClicked += () => OnConfirmUpdate?.Invoke();
}

[Scene(nameof(LoginGDPRView))]
public sealed class LoginGDPRScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        var (canvas, paper) = scene.AddLoginScreen(nameof(LoginGDPRView), "LOGIN_GDPR_TITLE", 800, 660);
        var column = paper.AddPanel("Choices", Layout.Fill(80, 100, 80, 50));
        column.Add(new LineLayout { IsColumn = true, Spacing = 22, Align = new(0.5f) });
        column.AddText(
            "Description",
            "LOGIN_GDPR_DESC",
            TextStyle.Body.At(0.5f, 0.5f) with { Size = 34, MinSize = 22, LineHeight = 1.1f },
            Layout.Top(640, 210));
        canvas.Object.Add(new LoginGDPRView
        {
            AcceptPrivacyPolicy = column.AddTextButton("Accept", "LOGIN_GDPR_ACCEPT", ButtonStyle.Primary, Layout.Top(460, 120)),
            ReadPrivacyPolicy = column.AddTextButton("Read", "LOGIN_GDPR_READ", ButtonStyle.Secondary, Layout.Top(460, 92)),
        });
    }
}

[Scene(nameof(LoginServerErrorView))]
public sealed class LoginServerErrorScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        var (canvas, paper, message) = scene.AddNotice(nameof(LoginServerErrorView), "LOGIN_ERROR_TITLE");
        canvas.Object.Add(new LoginServerErrorView
        {
            ErrorMessageLocalisedText = message,
            ConfirmButton = paper.AddTextButton("Confirm", "OKAY", ButtonStyle.Primary, Layout.Bottom(340, 108).Moved(0, 46)),
        });
    }
}

[Scene(nameof(LoginRequireGameRestartView))]
public sealed class LoginRequireGameRestartScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        var (canvas, paper, message) = scene.AddNotice(nameof(LoginRequireGameRestartView), "LOGIN_ERROR_TITLE");
        canvas.Object.Add(new LoginRequireGameRestartView
        {
            ErrorMessageLocalisedText = message,
            RestartButton = paper.AddTextButton("Restart", "LOGIN_TRY_AGAIN", ButtonStyle.Primary, Layout.Bottom(340, 108).Moved(0, 46)),
        });
    }
}

[Scene(nameof(LoginUpdateRecommendedNotificationView))]
public sealed class LoginUpdateRecommendedNotificationScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        var (canvas, paper, _) = scene.AddNotice(
            nameof(LoginUpdateRecommendedNotificationView), "LOGIN_UPDATE_TITLE", "LOGIN_UPDATE_RECOMMENDED");
        canvas.Object.Add(new LoginUpdateRecommendedNotificationView
        {
            SkipButton = paper.AddTextButton("Skip", "LOGIN_UPDATE_LATER", ButtonStyle.Secondary, Layout.Bottom(280, 92).Moved(-200, 54)),
            ConfirmButton = paper.AddTextButton("Update", "LOGIN_UPDATE", ButtonStyle.Primary, Layout.Bottom(360, 108).Moved(150, 46)),
        });
    }
}

[Scene(nameof(LoginUpdateRequiredNotificationView))]
public sealed class LoginUpdateRequiredNotificationScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        var (canvas, paper, _) = scene.AddNotice(
            nameof(LoginUpdateRequiredNotificationView), "LOGIN_UPDATE_TITLE", "LOGIN_UPDATE_REQUIRED");
        canvas.Object.Add(new LoginUpdateRequiredNotificationView
        {
            ConfirmButton = paper.AddTextButton("Update", "LOGIN_UPDATE", ButtonStyle.Primary, Layout.Bottom(360, 108).Moved(0, 46)),
        });
    }
}
