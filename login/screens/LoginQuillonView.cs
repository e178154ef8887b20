using Engine;
using Gatewise.Interfaces;
using Hubline;
using Hubline.ServerCommands;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Utilities;
using static Hubline.Constants.errors;

namespace Quillon.Gatewise.UI;

/// <summary>Signs in to a maker account: by a link that is sent to the player's address, or by a password.</summary>
public sealed class LoginQuillonView : LoginView
{
    private const double EMAIL_CONFIRMATION_POLL_FREQUENCY = 3;
    private const double HIDE_CLOSE_BUTTON_LENGTH = 15;

    private static readonly Color ERROR_COLOUR = Color.Hex("#BC2846");

    [Inject] private readonly IAccountProvider _accounts = null!;
    [Inject] private readonly IServerCommandFactory _commands = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    [Inject] private readonly IClock _clock = null!;

    private string _emailAddr = "";
    private bool _passwordFieldVisible;
    private Color _loginPanelDescriptionColour;
    private Tween? _closeButtonCooldown;

    public delegate void OnReceivedQuillonAccessTokenHandler(
        string emailAddr, string? tokenType, string? accessToken, string? refreshToken, long tokenExpireTime);

    /// <summary>Shows the panel from which a request came, with what went wrong if that can be said.</summary>
    private delegate void Back(string? errorMessage);

    public event Action? OnClosed;

    /// <summary>The player has signed in. The last argument is in Unix seconds.</summary>
    public event OnReceivedQuillonAccessTokenHandler? OnReceivedQuillonAccessToken;

    public override bool IgnoreBackButton => !CloseButton.Interactable;

    public required Button CloseButton { get; init; }

    public required LoginPanel Login { get; init; }

    public required RegisterPanel Register { get; init; }

    public required SceneObject SpinnerPanel { get; init; }

    public required LocalisedText SpinnerText { get; init; }

    protected override Button BackButton => CloseButton;

    /// <param name="unconfirmedEmail">An address whose link was sent before and may have been opened by now.</param>
    public void ShowView(string? unconfirmedEmail)
    {
        if (string.IsNullOrEmpty(unconfirmedEmail))
        {
            ShowLoginView(null);
            return;
        }

        _emailAddr = unconfirmedEmail;
        GetEmailConfirmationCode(ShowLoginView);
    }

    public void ShowLoginView(string? errorMessage)
    {
        ShowPanel(Login.Object);
        if (errorMessage is null)
        {
            ShowLoginDescription();
        }
        else
        {
            Login.Description.SetTextExplicit(errorMessage);
            Login.Description.SetColour(ERROR_COLOUR);
        }

        ShowPasswordField(_passwordFieldVisible);
        UpdateLoginButtons();
        (_passwordFieldVisible ? Login.Password : Login.Email).TakeFocus();
    }

    public void ShowRegisterView(string? errorMessage)
    {
        ShowPanel(Register.Object);
        Register.Error.Object.Active = errorMessage is not null;
        Register.Error.SetTextExplicit(errorMessage ?? "");
        UpdateRegisterButton();
        Register.Email.TakeFocus();
    }

    public void ShowSpinnerView(string key)
    {
        ShowPanel(SpinnerPanel);
        SpinnerText.SetKeyAndUpdate(key);
    }

    protected override void OnCreated()
    {
        _loginPanelDescriptionColour = Login.Description.GetColour();
        Login.Email.OnChanged += _ => HandleLoginInputChanged();
        Login.Password.OnChanged += _ => HandleLoginInputChanged();
        Register.Email.OnChanged += _ =>
        {
            UpdateRegisterButton();
            Register.Error.Object.Active = false;
        };

        OnClick(Login.LinkButton, () => RequestLink(Login.Email, ShowLoginView));
        OnClick(Login.NextButton, HandleOnNextAndLoginButtonClicked);
        OnClick(Login.RegisterButton, () => ShowRegisterView(null));
        OnClick(Register.RegisterButton, () => RequestLink(Register.Email, ShowRegisterView));
        OnClick(Register.BackButton, () => ShowLoginView(null));
        OnClick(CloseButton, Close);
        Login.Email.OnSubmitted += _ => (_passwordFieldVisible ? Login.NextButton : Login.LinkButton).Press();
        Login.Password.OnSubmitted += _ => Login.NextButton.Press();
        Register.Email.OnSubmitted += _ => Register.RegisterButton.Press();
        ShowLoginView(null);
    }

    private static bool HasValidAddress(TextField field) => RegexUtility.IsValidEmailString(field.Text.Trim());

    private void Close()
    {
        Cleanup();
        OnClosed?.Invoke();
    }

    private void ShowPanel(SceneObject panel)
    {
        Login.Object.Active = panel == Login.Object;
        Register.Object.Active = panel == Register.Object;
        SpinnerPanel.Active = panel == SpinnerPanel;
    }

    private void ShowLoginDescription()
    {
        Login.Description.SetKeyAndUpdate("QUILLON_LOGIN_EXISTING_DESC");
        Login.Description.SetColour(_loginPanelDescriptionColour);
    }

    private void ShowPasswordField(bool isVisible)
    {
        _passwordFieldVisible = isVisible;
        Login.Password.Object.Active = isVisible;
        Login.NextButtonText.SetKeyAndUpdate(isVisible ? "LOGIN" : "LOGIN_WITH_PASSWORD");
    }

    private void UpdateLoginButtons()
    {
        var isValid = HasValidAddress(Login.Email);
        Login.LinkButton.Interactable = isValid;
        Login.NextButton.Interactable = isValid && (!_passwordFieldVisible || Login.Password.Text.Length > 0);
    }

    private void UpdateRegisterButton() => Register.RegisterButton.Interactable = HasValidAddress(Register.Email);

    private void HandleLoginInputChanged()
    {
        UpdateLoginButtons();
        ShowLoginDescription();
    }

    /// <summary>The first tap only brings the password field.</summary>
    private void HandleOnNextAndLoginButtonClicked()
    {
        if (!_passwordFieldVisible)
        {
            ShowPasswordField(true);
            UpdateLoginButtons();
            Login.Password.TakeFocus();
            return;
        }

        _emailAddr = Login.Email.Text.Trim();
        GetAccessToken(Login.Password.Text.Trim(), "", "password", "QUILLON_LOGIN_CONNECTING_DESC", ShowLoginView);
    }

    private void RequestLink(TextField field, Back back)
    {
        _emailAddr = field.Text.Trim();
        HideCloseButton(true);
        ShowSpinnerView("QUILLON_LOGIN_WAIT");
        _commands.LoginQuillon(
            _emailAddr,
            command => HandleLinkAnswer((QuillonLoginData)command.Data!, back),
            command => GoBack(back, command.HasError(OFFLINE_NOPE) ? SayOffline() : null)).Execute();
    }

    private void HandleLinkAnswer(QuillonLoginData reply, Back back)
    {
        if (!this.Exists())
            return;

        if (!string.IsNullOrEmpty(reply.error) || reply.HasErrors())
        {
            var isAddressWrong = Has(reply.msg, "Invalid") || Has(reply.error, "validation");
            GoBack(
                back,
                reply.errors.Contains((int)OFFLINE_NOPE) ? SayOffline()
                : isAddressWrong ? _texts.GetString("QUILLON_LOGIN_INVALID_EMAIL_DESC")
                : reply.msg);
        }
        else if (reply.email_sent)
        {
            _accounts.SetUnconfirmedQuillonEmail(_emailAddr);
            GetEmailConfirmationCode(back);
        }
        else
        {
            GoBack(back, null);
        }
    }

    /// <summary>Asks again and again whether the link has been opened, as long as the player waits for it here.</summary>
    private void GetEmailConfirmationCode(Back back)
    {
        if (_accounts.GetUnconfirmedQuillonEmail() is null)
            return;

        ShowSpinnerView("QUILLON_LOGIN_CHECK_EMAIL");
        _commands.LoginQuillonGetCode(_emailAddr, HandleAnswer, _ =>
        {
            if (!IsWaiting())
                return;

            _accounts.ResolveUnconfirmedQuillonEmail(false);
            GoBack(back, null);
        }).Execute();

        void HandleAnswer(ServerCommand command)
        {
            if (!IsWaiting())
                return;

            var reply = (QuillonLoginGetCodeData)command.Data!;
            if (!string.IsNullOrEmpty(reply.code))
            {
                _accounts.ResolveUnconfirmedQuillonEmail(true);
                GetAccessToken(reply.code, reply.redirect_uri, "authorization_code", "QUILLON_LOGIN_EMAIL_CONFIRMED", back);
            }
            else if (command.HasError(OFFLINE_NOPE))
            {
                GoBack(back, SayOffline());
            }
            else
            {
                AskAgainAsync(command).Forget();
            }
        }

        async Task AskAgainAsync(ServerCommand command)
        {
            await UnscaledSeconds(EMAIL_CONFIRMATION_POLL_FREQUENCY);
            if (IsWaiting())
                command.Execute();
        }
    }

    private bool IsWaiting() => this.Exists() && SpinnerPanel.IsActiveInTree;

    private void GetAccessToken(string secret, string? redirectUrl, string grantType, string spinnerKey, Back back)
    {
        ShowSpinnerView(spinnerKey);
        _commands.LoginQuillonGetOAuthToken(_emailAddr, secret, redirectUrl, grantType, HandleAnswer, _ => GoBack(back, null)).Execute();

        void HandleAnswer(ServerCommand command)
        {
            if (!this.Exists())
                return;

            var reply = (QuillonLoginGetOAuthTokenData)command.Data!;
            if (command.HasError(OFFLINE_NOPE))
            {
                GoBack(back, SayOffline());
                return;
            }

            if (!string.IsNullOrEmpty(reply.error))
            {
                var isRefused = Has(reply.error_description, "Invalid") || Has(reply.error_description, "Missing");
                GoBack(back, isRefused ? _texts.GetString("QUILLON_LOGIN_INVALID_EMAIL_OR_PASSWORD") : reply.error_description);
                return;
            }

            var end = _clock.DeviceTime.ToUnixTimeSeconds() + reply.expires_in;
            Cleanup();
            OnReceivedQuillonAccessToken?.Invoke(_emailAddr, reply.token_type, reply.access_token, reply.refresh_token, end);
        }
    }

    private string SayOffline()
    {
        CLog.Log("QUILLON LOGIN: OFFLINE NOPE");
        return _texts.GetString("ERROR_TEXT_16");
    }

    private static bool Has(string? text, string part) => text?.Contains(part, StringComparison.Ordinal) ?? false;

    private void GoBack(Back back, string? errorMessage)
    {
        if (!this.Exists())
            return;

        back(errorMessage);
        HideCloseButton(false);
    }

    /// <summary>While a link is on its way the player shouldn't run off; after a while she may all the same.</summary>
    private void HideCloseButton(bool hide)
    {
        _closeButtonCooldown?.Kill();
        _closeButtonCooldown = hide ? Tweens.Call(this, HIDE_CLOSE_BUTTON_LENGTH, () => HideCloseButton(false)).Unscaled() : null;
        CloseButton.Interactable = !hide;
        CloseButton.Object.Active = !hide;
    }

    private void Cleanup()
    {
        HideCloseButton(false);
        ShowLoginDescription();
        Register.Error.Object.Active = false;
        ShowPasswordField(false);
        _accounts.ResolveUnconfirmedQuillonEmail(false);
    }

    public sealed record LoginPanel(
        SceneObject Object,
        LocalisedText Description,
        TextField Email,
        TextField Password,
        Button LinkButton,
        Button NextButton,
        LocalisedText NextButtonText,
        Button RegisterButton);

    public sealed record RegisterPanel(SceneObject Object, LocalisedText Error, TextField Email, Button RegisterButton, Button BackButton);
}

[Scene(nameof(LoginQuillonView))]
public sealed class LoginQuillonScene : SceneDescription
{
    private const float WIDTH = 660;

    private static readonly TextStyle DESCRIPTION = TextStyle.Body.At(0.5f, 0.5f) with { MinSize = 20 };

    private const float HEIGHT = 860;
    private const string TITLE = "LOGIN_QUILLON_TITLE";

    public override void Build(Scene scene)
    {
        var (canvas, paper) = scene.AddLoginScreen(nameof(LoginQuillonView), TITLE, 860, HEIGHT);
        Build(canvas, paper);
    }

    /// <summary>Builds the screen for a player who is in the game already.</summary>
    public static LoginQuillonView BuildOverGame(Scene scene, string name, int sortOrder)
    {
        var (canvas, paper) = scene.AddOverlay(name, TITLE, 860, HEIGHT, sortOrder);
        return Build(canvas, paper);
    }

    private static LoginQuillonView Build(Canvas canvas, SceneObject paper)
    {
        var spinner = paper.AddPanel("Spinner", Layout.Fill());
        spinner.AddPanel("Bee", Layout.Centre(160, 160).Moved(0, 70)).Add(new LoginBee { Skin = "BEE_GARDENER_02" });
        return canvas.Object.Add(new LoginQuillonView
        {
            Login = BuildLogin(AddColumn("Login")),
            Register = BuildRegister(AddColumn("Register")),
            SpinnerPanel = spinner,
            SpinnerText = spinner.AddText("Text", "", TextStyle.Heading with { MinSize = 24 }, Layout.Centre(640, 160).Moved(0, -120)),
            CloseButton = paper.AddCloseButton(),
        });

        SceneObject AddColumn(string panel)
        {
            var column = paper.AddPanel(panel, Layout.Fill(60, 120, 60, 44));
            column.Add(new LineLayout { IsColumn = true, Spacing = 20, Align = new(0.5f) });
            return column;
        }
    }

    private static LoginQuillonView.LoginPanel BuildLogin(SceneObject panel)
    {
        var description = panel.AddText("Description", "QUILLON_LOGIN_EXISTING_DESC", DESCRIPTION, Layout.Top(WIDTH, 100));
        var email = AddField(panel, "Email", "LOGIN_EMAIL");
        var link = panel.AddTextButton("Link", "LOGIN_SEND_LINK", ButtonStyle.Primary, Layout.Top(520, 112));
        var password = AddField(panel, "Password", "LOGIN_PASSWORD");
        password.IsPassword = true;
        var next = panel.AddTextButton("Next", "LOGIN_WITH_PASSWORD", ButtonStyle.Secondary, Layout.Top(440, 84));
        var register = panel.AddTextButton("Register", "LOGIN_REGISTER", ButtonStyle.Secondary, Layout.Top(440, 84));
        return new(panel, description, email, password, link, next, next.Label!.Object.Get<LocalisedText>()!, register);
    }

    private static LoginQuillonView.RegisterPanel BuildRegister(SceneObject panel)
    {
        panel.AddText("Description", "LOGIN_REGISTER_DESC", DESCRIPTION, Layout.Top(WIDTH, 130));
        var email = AddField(panel, "Email", "LOGIN_EMAIL");
        var error = panel.AddText("Error", "", DESCRIPTION.In(Color.Hex("#BC2846")), Layout.Top(WIDTH, 70));
        var register = panel.AddTextButton("Register", "LOGIN_SEND_LINK", ButtonStyle.Primary, Layout.Top(520, 112));
        return new(panel, error, email, register, panel.AddTextButton("Back", "LOGIN_BACK", ButtonStyle.Secondary, Layout.Top(300, 84)));
    }

    private static TextField AddField(SceneObject panel, string name, string hintKey)
    {
        var field = panel.AddTextField(name, "", Layout.Top(WIDTH, 84));
        field.Hint.Object.Add(new LocalisedText { Key = hintKey });
        return field;
    }
}
