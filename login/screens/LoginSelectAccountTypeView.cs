using Engine;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Localisation;

namespace Quillon.Gatewise.UI;

/// <summary>Asks a player whom the device doesn't know which garden is hers.</summary>
public sealed class LoginSelectAccountTypeView : LoginView
{
    public event Action? OnNewGameRequested;

    public event Action? OnLoginRequested;

    public event Action? OnRecoverRequested;

    public required LocalisedText DescriptionText { get; init; }

    public required LocalisedText IDText { get; init; }

    public required Button NewGameButton { get; init; }

    public required Button LoginButton { get; init; }

    public required Button RecoverButton { get; init; }

    /// <param name="lastUserGameID">0 for none.</param>
    public void ShowLastGameID(uint lastUserGameID)
    {
        IDText.Object.Active = lastUserGameID != 0;
        if (lastUserGameID != 0)
            IDText.SetKeyAndUpdate("ACCOUNT_USERID", lastUserGameID);
    }

    /// <summary>Leads her back to it: a new one would take its place, and a server that has lost its data has no other copy.</summary>
    public void ShowGardenLeftHere(string account)
    {
        DescriptionText.SetKeyAndUpdate("LOGIN_STILL_HERE_DESC", account);
        NewGameButton.Object.SiblingIndex = int.MaxValue;
        NewGameButton.ExchangeLooks(LoginButton);
    }

    protected override void OnCreated()
    {
        EventBus.FireEvent(GlobalEventType.LoginUIActive);
        OnClick(NewGameButton, () => OnNewGameRequested?.Invoke());
        OnClick(LoginButton, () => OnLoginRequested?.Invoke());
        OnClick(RecoverButton, () => OnRecoverRequested?.Invoke());
    }
}

[Scene(nameof(LoginSelectAccountTypeView))]
public sealed class LoginSelectAccountTypeScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        var (canvas, paper) = scene.AddLoginScreen(nameof(LoginSelectAccountTypeView), "LOGIN_WELCOME_TITLE", 800, 760);
        var column = paper.AddPanel("Choices", Layout.Fill(80, 100, 80, 80));
        column.Add(new LineLayout { IsColumn = true, Spacing = 22, Align = new(0.5f) });
        var description = column.AddText(
            "Description",
            "LOGIN_WELCOME_DESC",
            TextStyle.Body.At(0.5f, 0.5f) with { Size = 34, MinSize = 22, LineHeight = 1.1f },
            Layout.Top(640, 150));
        canvas.Object.Add(new LoginSelectAccountTypeView
        {
            DescriptionText = description,
            NewGameButton = column.AddTextButton("NewGame", "LOGIN_NEW_GAME", ButtonStyle.Primary, Layout.Top(580, 128)),
            LoginButton = column.AddTextButton("Login", "LOGIN_QUILLON", ButtonStyle.Secondary, Layout.Top(520, 96)),
            RecoverButton = column.AddTextButton("Recover", "LOGIN_RECOVER", ButtonStyle.Secondary, Layout.Top(520, 96)),
            IDText = paper.AddText("ID", "", TextStyle.Small, Layout.BottomStrip(40, 80).Moved(0, 44)),
        });
    }
}
