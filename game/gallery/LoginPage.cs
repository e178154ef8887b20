/*
 * Shows the login screens with made-up data over the title landscape. Each sample passes
 * LoginSample an action that fills its view. Fill builds the landscape and the way back, then adds
 * an Opener, which waits for the texts, loads the view's scene and runs the action on the view it
 * finds there. The opened screen is a scene of its own, so the Opener also unloads it when the
 * page goes.
 */
using Amberlea.App;
using Amberlea.Save;
using Quillon.Gatewise.UI;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Gallery;

/// <summary>The list of screens on the way into the game.</summary>
[Scene(LIST)]
public sealed class LoginPage() : GalleryList(LIST)
{
    /// <summary>
    /// Samples put this in front of their scene names, and the way back leads to it, so list and
    /// samples move together when it changes.
    /// </summary>
    public const string LIST = KEY + "/Login";
}

/// <summary>Opens one screen with sample data in front of the title. The round button in the corner goes back to the list.</summary>
public abstract class LoginSample<TView>(Action<TView> show) : GalleryPage("")
    where TView : LoginView
{
    public override void Bind(Bindings bindings) => SampleGame.Bind(bindings);

    protected override void Fill(Canvas canvas)
    {
        TitleLandscape.Build(canvas).MoveAside(true);
        // The way back gets a canvas of its own with the high order 1000, as the login screen
        // arrives later in another scene.
        AddWayBack(canvas.Object.Scene.AddCanvas("Way back", 1000), LoginPage.LIST, Layout.BottomLeft(0, 0).Moved(40, 40));
        canvas.Object.Add(new Opener(show));
    }

    private sealed class Opener(Action<TView> show) : Component
    {
        private ILocalisationProvider _texts = null!;
        /// <summary>
        /// Stays null until the texts are ready and the load has begun.
        /// </summary>
        private SceneHandle? _screen;

        [Inject]
        public void Init(ILocalisationProvider texts) => _texts = texts;

        protected override void OnStart() => ShowAsync().Forget();

        protected override void OnDestroyed()
        {
            // The pattern also fails on null, so a page left while it still waits for its texts
            // has nothing to unload.
            if (_screen is { IsLoaded: true })
                Object.Runtime.Scenes.Unload(_screen).Forget();
        }

        private async Task ShowAsync()
        {
            await Until(() => _texts.IsGameLocalisationsReady);
            // The scene must bear the name of the view's type: LoginGDPRView loads
            // "LoginGDPRView". Passing this scene's container lets the screen resolve what Bind
            // has set up here.
            _screen = Object.Runtime.Scenes.Load(typeof(TView).Name, Object.Scene.Container);
            await _screen.Loaded;
            // Find can look for the view only once the scene has loaded, hence the await before
            // it. A scene without a TView would hand null to the action.
            show(_screen.Scene.Find<TView>()!);
        }
    }
}

[Scene(LoginPage.LIST + "/Choice")]
public sealed class ChoiceSample() : LoginSample<LoginSelectAccountTypeView>(view => view.ShowLastGameID(1234));

/// <summary>
/// Opens the same view as ChoiceSample; the call alone makes the difference, here a garden left
/// behind under an address instead of a last game ID.
/// </summary>
[Scene(LoginPage.LIST + "/Return")]
public sealed class ReturnSample()
    : LoginSample<LoginSelectAccountTypeView>(view => view.ShowGardenLeftHere("wilhelmina@upper-meadow.example"));

[Scene(LoginPage.LIST + "/Recovery")]
public sealed class RecoverySample() : LoginSample<LoginRecoverAccountListView>(view =>
{
    /// <summary>
    /// The rows try the extremes: no name, a long name with a nine-digit garden and a three-digit
    /// level, and a short name with a one-digit garden. Days are unsigned, so they must be at least
    /// 300 for the subtraction below; 18,100 gives 17,800 * 86,400 = 1,537,920,000 seconds.
    /// </summary>
    foreach (var (name, garden, day, level) in new[] { ("", 1234u, 20_000u, 12),
        ("Wilhelmina of the Upper Meadow", 987_654_321u, 19_400u, 104), ("Pim", 7u, 18_100u, 3) })
    {
        view.ShowAccount(new()
        {
            user = new() { username = name },
            userGame = new()
            {
                id = garden,
                created_on = (day - 300) * 86_400,
                updated_on = day * 86_400,
                @public = new MellixPublicData { Level = level },
            },
        });
    }
});

/// <summary>
/// Both games have the same id and creation time, but neither is ahead in everything: the second
/// was updated a day later (20,001 against 20,000) and is a level lower (11 against 12).
/// </summary>
[Scene(LoginPage.LIST + "/Conflict")]
public sealed class ConflictSample() : LoginSample<LoginChooseGameView>(view => view.ShowGames(
    new() { id = 1234, created_on = 19_700 * 86_400, updated_on = 20_000 * 86_400, @public = new MellixPublicData { Level = 12 } },
    new() { id = 1234, created_on = 19_700 * 86_400, updated_on = 20_001 * 86_400, @public = new MellixPublicData { Level = 11 } }));

[Scene(LoginPage.LIST + "/Maker")]
public sealed class MakerSample() : LoginSample<LoginQuillonView>(view => view.ShowView(null));

[Scene(LoginPage.LIST + "/Register")]
public sealed class RegisterSample() : LoginSample<LoginQuillonView>(view => view.ShowRegisterView(null));

[Scene(LoginPage.LIST + "/Wait")]
public sealed class WaitSample() : LoginSample<LoginQuillonView>(view => view.ShowSpinnerView("QUILLON_LOGIN_CHECK_EMAIL"));

[Scene(LoginPage.LIST + "/Refused")]
public sealed class RefusedSample() : LoginSample<LoginQuillonView>(view =>
{
    view.Login.Email.Text = "wilhelmina@upper-meadow.example";
    view.ShowLoginView("This address and password do not open the door. Please try again, or let us send you a link.");
});

/// <summary>
/// The view gets no data, so the action is empty and the screen appears as its scene builds it.
/// </summary>
[Scene(LoginPage.LIST + "/Consent")]
public sealed class ConsentSample() : LoginSample<LoginGDPRView>(_ => { });

/// <summary>
/// Takes the key of a text, not the text itself, which is one reason why the Opener waits for the
/// localisations first.
/// </summary>
[Scene(LoginPage.LIST + "/Problem")]
public sealed class ProblemSample()
    : LoginSample<LoginServerErrorView>(view => view.ErrorMessageLocalisedText.SetKeyAndUpdate("ERROR_TEXT_25"));

[Scene(LoginPage.LIST + "/Missing")]
public sealed class MissingSample() : LoginSample<LoginRequireGameRestartView>(view => view.ShowMessage("ERROR_TEXT_31"));

[Scene(LoginPage.LIST + "/Newer")]
public sealed class NewerSample() : LoginSample<LoginUpdateRecommendedNotificationView>(_ => { });

[Scene(LoginPage.LIST + "/Old")]
public sealed class OldSample() : LoginSample<LoginUpdateRequiredNotificationView>(_ => { });
