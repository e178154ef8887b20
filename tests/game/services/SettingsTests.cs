/*
 * Plays through the settings panel and what is reached from it: help, tickets, logout and the
 * developer menu. Most tests call Start, which passes the login at level 2 with settings changed
 * by the test, then tap controls by name and compare the visible rows, texts or open screens.
 * Restart and Crash show whether a choice was really saved. Where a server matters, the tests use
 * the one of the game's own test platform, either by giving it faults or by speaking to it as the
 * keeper through AsKeeper.
 */
using System.Net;
using Amberlea.Account;
using Amberlea.App;
using Amberlea.Cutscenes;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Save;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Tests.Events;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Overworld;
using Amberlea.Tests.Platform;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.Localisation;
using static Hubline.Constants;

namespace Amberlea.Tests.Services;

public sealed class SettingsTests
{
    [Fact]
    public void As_shipped_the_settings_show_what_works_and_a_volume_outlasts_a_restart()
    {
        using var game = Start(s => s with { Constants = new() { APINAME = "amberlea" } }).Tap("Settings").Picture("settings");
        // NamesIn leaves out inactive children, so rows for things this device can't do must be
        // hidden, not merely disabled.
        Assert.Equal("Music Ambience Effects Actions", NamesIn(game.Find("Rows/Viewport/Content")));
        Assert.Equal("Help Logout", NamesIn(game.Find("Actions")));
        Assert.Matches("^Garden number [0-9]+$", game.TextOf("Foot/Number"));

        // Only the rectangle is kept, as it's needed again after the crash, when this slider's
        // game is gone.
        var slider = ((UiRect)game.Find("Music/Slider").Transform).WorldRect;
        game.Drag(slider.Centre, slider.Max);
        Assert.StartsWith("100", game.TextOf("Music/Percent"), StringComparison.Ordinal);
        game.Tap("Help").Tap("HELP_MERGING_TITLE").Picture("help");
        Assert.StartsWith("On the table", game.TextOf("HELP_MERGING_TITLE_PAGE/Text"), StringComparison.Ordinal);
        Assert.False(game.Find("Topics/Viewport/Content").At("HELP_TICKETS")!.Active);
        Assert.Equal("GardenScene SettingsPanel", game.PressBack().Play().Screens);
        Assert.Equal("GardenScene", game.PressBack().Play().Screens);
        // A crash allows no orderly end, so the volume must have been saved before it.
        Assert.Equal(1, game.Crash().Get<FoundationUserData>().MusicVolume.Value);

        game.Tap("Settings").Drag(slider.Max, slider.Min);
        // This time the panel is still open at the restart, so saving can't depend on closing it.
        Assert.Equal(0, game.Restart().Get<FoundationUserData>().MusicVolume.Value);
    }

    /// <summary>The full nectar bowl chimes before the start is over.</summary>
    [Fact]
    public void Muted_effects_are_silent_from_the_first_frame()
    {
        using var game = HeadlessGame.AtLevel(4);
        // Flowers in bloom and a day's absence fill the bowl, which gives the next start an effect
        // to play.
        game.Bloom(Gardening.DAISY, 8, 8);
        game.Skip(TimeSpan.FromDays(1));
        var slider = ((UiRect)game.Tap("Settings").Find("Effects/Slider").Transform).WorldRect;
        var ear = new Ear();
        // The ear is put in while the game restarts. If it were set after Restart had returned,
        // the first sounds would be missed.
        game.OnRestarting += () => game.Runtime.Audio.Output = ear;
        game.Drag(slider.Centre, slider.Min).Restart().Play();
        // An empty set would fail too, so this proves that an effect was played and that its gain
        // was 0.
        Assert.Equal([0], ear.Gains);
    }

    [Fact]
    public void A_device_that_can_do_more_gets_more_and_the_choices_hold()
    {
        using var game =
            Start(s => s with { Languages = [LanguageId.English, LanguageId.German], Links = new("https://example.org/talk") });
        // Set before the panel is opened, so that it comes up with the rows for haptics and for
        // the kinds of notification.
        game.Runtime.Device.Haptics.IsSupported = game.Runtime.Device.Notifications.IsSupported = true;
        game.Tap("Settings").Picture("settings-all");
        Assert.Equal(
            "Music Ambience Effects Language Haptics Events Trips Garden Hive QuietHours Actions",
            NamesIn(game.Find("Rows/Viewport/Content")));
        Assert.Equal("Help Logout Link Community", NamesIn(game.Find("Actions")));
        game.Get<LoginQuillonViewSceneController>().OpenSceneAsync().Forget();
        Assert.Equal("GardenScene SettingsPanel LoginQuillonRegisterScene", game.Play().Screens);
        Assert.Equal("GardenScene SettingsPanel", game.PressBack().Play().Screens);

        // The tap has to end in true below, so the switch must start off.
        game.Tap("Haptics/Switch");
        game.Find("Trips/Switch").Get<Toggle>()!.IsChecked = false;
        var languages = game.Find("Language/Choice").Get<Dropdown>()!;
        languages.Open();
        // Back closes the open list alone. The panel under it stays, as the next check shows.
        game.Play(0.1).PressBack().Play();
        Assert.Equal((false, "GardenScene SettingsPanel"), (languages.IsOpen, game.Screens));
        // Index 1 is German in the list of languages given above. The choice takes effect through
        // the Confirm button.
        languages.Value = 1;
        game.Tap("Language/Confirm").Restart();
        var choices = game.Get<MellixUserData>();
        Assert.Equal(LanguageId.German, game.Get<ILocalisationProvider>().Language);
        // The Trips switch stands for IslandNotification, and the other types aren't looked at.
        Assert.Equal(
            (true, false), (choices.HapticFeedbackEnabled, choices.EnabledNotificationTypes.HasFlag(NotificationType.IslandNotification)));
    }

    [Fact]
    public void Who_logs_out_right_after_a_gain_finds_it_again()
    {
        // The items are given while the logout question is already open, so only a save made after
        // the answer can contain them.
        using var game = Start(s => s).Tap("Settings").Tap("Logout").Play().Give("ITEM_101", 7).AcceptDialog();
        game.Await("LoginSelectAccountTypeView").Play().Tap("Recover").Await("LoginRecoverAccountListView").Play();
        // The account is picked from the list for recovery, so the seven items must come back with
        // the recovered garden.
        game.Tap(game.Find("Accounts").FindAll<Button>().First().Object.Name).GoIn();
        Assert.Equal(7, game.Amount("ITEM_101"));
    }

    [Theory]
    [InlineData(AccountTypes.GUEST, "LOGIN_RECOVER")]
    [InlineData(AccountTypes.QUILLON_LOGIN, "LOGIN_QUILLON")]
    public void Who_logs_out_reads_which_button_brings_the_garden_back(AccountTypes account, string button)
    {
        using var game = Start(s => s);
        // Changes only which kind of account the local save names. That is enough, as the test
        // stops at the question and never logs out.
        game.Get<MellixAccountProvider>().SetLocalSaveAccountID(Guid.NewGuid().ToString(), (int)account);
        game.Tap("Settings").Tap("Logout").Play().Picture($"logout-{account}");
        // The button is looked up in the current language and expected in quotation marks, so the
        // text must name it just as the login screen does.
        Assert.Contains($"\"{game.Get<ILocalisationProvider>().GetString(button)}\"", game.TextOf("Dialog/Body"), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("the server fails")]
    [InlineData("the server is gone")]
    [InlineData("the network is gone")]
    public void Who_can_t_be_saved_on_the_server_stays_logged_in(string fault)
    {
        using var game = Start(s => s).Tap("Settings").Tap("Logout").Play().Give("ITEM_101", 7);
        var faults = game.Platform.Server.Faults;
        // Each case sets one fault and puts the other two at their harmless values: an answer of
        // 500, a server that can't be reached, or a device without network.
        faults.Status = fault == "the server fails" ? 500 : null;
        faults.IsUnreachable = fault == "the server is gone";
        game.Runtime.Device.HasNetwork = fault != "the network is gone";
        // The refusal comes only after the attempt to save has failed, so the test waits for its
        // title instead of a fixed time.
        game.AcceptDialog().Until(() => game.Has("Dialog/Body") && game.TextOf("Dialog/Ribbon/Title") == "You are still here", "the reason");
        game.Play().Picture("logout-refused").AcceptDialog().Play().PressBack().Play();
        Assert.Equal("GardenScene", game.Screens);

        (faults.Status, faults.IsUnreachable) = (null, false);
        // A refused logout mustn't cost the player the seven items, even if the game then crashes.
        Assert.Equal(7, game.Crash().Amount("ITEM_101"));
    }

    [Fact]
    public void A_ticket_reaches_the_keeper_whose_reply_lights_both_badges_once()
    {
        using var game = Start(s => s with { OutsideServer = "http://localhost" }).Tap("Settings").Tap("Help").Tap("HELP_TICKETS");
        // The tags show that the player's markup reaches the keeper as it was typed: the check
        // below looks for a piece with the closing tag in it.
        game.Find("Message").Get<TextField>()!.Text = "Where is <b>my</b> clover?";
        // Neither back nor a tap in the corner may close the page while a message is being
        // written. Done can still be tapped afterwards.
        game.PressBack().Play().TapAt(new(5, 5)).PressBack().Play();
        Assert.Equal("GardenScene SettingsPanel", game.Tap("Done").Play().Screens);
        // The message isn't typed again, so Send works only if the draft was kept when the page
        // closed.
        game.Tap("Help").Tap("HELP_TICKETS").Tap("Send");

        Assert.Equal(HttpStatusCode.Unauthorized, AsKeeper(game, HttpMethod.Get, "tickets", key: "wrong").Status);
        var tickets = AsKeeper(game, HttpMethod.Get, "tickets").Body;
        Assert.All(
            ["my</b> clover", "\"userID\":\"1\"", "\"gameName\":\"Amberlea\"", "gameVersion", "deviceInfo"],
            part => Assert.Contains(part, tickets));
        // This is the first ticket on a new server, hence number 1.
        Assert.Equal(HttpStatusCode.OK, AsKeeper(game, HttpMethod.Post, "tickets/1", "Beside the hive.").Status);

        game.Restart().Play();
        // The reply is counted on the garden's settings button and again on the panel's help
        // button.
        Assert.Equal("1", game.TextOf("Settings/Replies/Count"));
        Assert.Equal("1", game.Tap("Settings").TextOf("Help/Replies/Count"));
        Assert.Equal("Beside the hive.", game.Tap("Help").Tap("HELP_TICKETS").Picture("tickets").TextOf("Ticket/Reply"));
        // Opening the tickets has marked the reply as read, and that must hold after a restart.
        Assert.Equal(0, game.Restart().Play().Get<SupportDeskCoreController>().NewCommentCount);
        // With nothing new left, the dialog is called up by hand to check that accepting it leads
        // to the settings.
        game.Get<SupportDeskCoreController>().SpawnNewCommentDialog();
        game.Await("Dialog").Play().Picture("new-reply").AcceptDialog().Await("SettingsPanel").Play().PressBack();

        game.Runtime.Device.HasNetwork = false;
        game.Play(6).Tap("Settings").Tap("Help").Tap("HELP_TICKETS");
        Assert.StartsWith("We cannot take letters", game.TextOf("HELP_TICKETS_PAGE/Status"), StringComparison.Ordinal);
        Assert.Equal("GardenScene SettingsPanel", game.Tap("Done").Screens);
    }

    [Theory]
    [InlineData("", "Accept")]
    [InlineData("http://localhost", "Decline Accept")]
    public void Coupons_and_letters_are_offered_only_where_somebody_gives_them_out(string server, string answers)
    {
        const string END = "The kettle is off";
        const string TITLE = "Dialog/Ribbon/Title";
        using var game = HeadlessGame.BeforeLogin(level: 6, build: s => s with { OutsideServer = server }).GoIn().Settle();
        game.Get<ShopPanelSceneController>().OpenMenuAsync().Forget();
        Assert.Equal(server.Length > 0, game.Play(2).Has("Coupon"));

        var expeditions = game.PressBack().Play().Get<ExpeditionManager>();
        // The loop below spells out C123, so the two must be changed together when the last
        // campaign changes.
        expeditions.AddCampaign(ExpeditionManager.CURRENT_LAST_CAMPAIGN);
        // A cutscene would stand in the way of the flights and of the dialog at the end.
        game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        // Flies one story after the other until the manager drops the finished campaign. The index
        // counts from 0 and the names from 1, so index 0 gives C123_E001.
        while (expeditions.ExpeditionCampaigns.ContainsKey(ExpeditionManager.CURRENT_LAST_CAMPAIGN))
            game.Fly($"C123_E{expeditions.ExpeditionCampaigns[ExpeditionManager.CURRENT_LAST_CAMPAIGN].CurrentExpeditionIndex + 1:000}")
                .MarkMissionCompleteAndRewardPlayer(showsSequenceOnCollect: false);
        // Accepts whatever dialogs come first and stops at the title of the last, whose buttons
        // are then read.
        game.Until(() => game.Has(TITLE) && game.TextOf(TITLE) == END, "the end", () => game.AcceptDialog());
        Assert.Equal(answers, NamesIn(game.Play().Find("Dialog/Buttons")));
    }

    [Fact]
    public void Every_button_of_the_developer_menu_can_be_pressed()
    {
        using var game = Start(s => s with { Build = new() { AllowOfflinePlay = true, DebugMenu = true } });
        game.Get<MellixUserData>().CutscenesEnabled = false;
        var before = game.Get<TimeController>().Now;
        game.Tap("Developer").Picture("developer");
        // These three are kept out of the loop, because they leave the scene or run long. Each is
        // dealt with further down, the restart through its controller.
        string[] last = ["Cutscene viewer", "Restart", "Load each expedition"];
        // Dialogs opened by the buttons are held back inside the scope. Otherwise they would cover
        // the next button.
        using (game.Get<ModalDialogController>().CreateDialogStashScope(this))
        {
            // The names are copied first, since a tap may change the list that is being read.
            foreach (var name in NamesOf(game.Find("Commands/Viewport/Content")).Except(last).ToList())
                game.Tap(name);
            game.Tap("Load each expedition").Until(
                () => game.Lines.Count(l => l.Text.StartsWith("Testing Exp", StringComparison.Ordinal)) > 104, "the last story");
            // The buttons put the clock forward by eight days in all. The remaining 0.1, or 2.4
            // hours, is room for the time that passes in play. A new button that moves the clock
            // changes this range.
            Assert.InRange((game.Play().Get<TimeController>().Now - before).TotalDays, 8, 8.1);
            Assert.Equal("Enable Tutorial", game.TextOf("Content/Tutorial/Text"));
        }

        game.Get<IRestartController>().RestartGame();
        game.Play().GoIn().Play().AcceptDialogs().Tap("Developer").Tap("Cutscene viewer").Await("CutsceneViewer");
        // Looks at the log of the whole test, so an error from any button pressed above fails it
        // here.
        Assert.DoesNotContain(game.Lines, line => line.Level == LogLevel.Error);
    }

    [Fact]
    public void The_developers_clock_brings_the_next_event_and_takes_it_away()
    {
        using var game = Start(s => s with { Build = new() { AllowOfflinePlay = true, DebugMenu = true } });
        game.Give(EventPlay.MARKET_ROW).Restart().Settle().OpenMap();
        Assert.False(game.Has("Events/Shipment"));

        // The event is there two days on and gone after three more, five days from the start. The
        // map button and the cart must come and go together.
        Assert.Equal((true, true), SkipDays(2));
        Assert.Equal((false, false), SkipDays(3));

        (bool Button, bool Cart) SkipDays(int days)
        {
            game.Tap("Developer");
            for (var day = 0; day < days; day++)
                game.Tap("Skip a day");
            game.PressBack().WaitUntil(game.Now).GoOn();
            var characters = game.Runtime.Scenes.Find<EventCharacterOverworldSpawner>()!.Object.FindAll<EventCharacterView>();
            return (game.Has("Events/Shipment"), characters.Any(character => character.Event is ShipmentEventController));
        }
    }

    /// <summary>
    /// The settings have to be changed before the login, because the game is built from them.
    /// </summary>
    private static HeadlessGame Start(Func<AmberleaSettings, AmberleaSettings> build) =>
        HeadlessGame.BeforeLogin(level: 2, build: build).GoIn().Play();

    /// <summary>
    /// Keeps the order of the children, so the tests that compare names also check the order on
    /// screen.
    /// </summary>
    private static IEnumerable<string> NamesOf(SceneObject list) => list.Children.Where(c => c.Active).Select(c => c.Name);

    private static string NamesIn(SceneObject list) => string.Join(' ', NamesOf(list));

    /// <summary>
    /// Blocks until the reply is there, so that tests can stay synchronous. Task.Run moves the
    /// awaits to the thread pool, where they needn't return to the thread that is blocked on
    /// Result.
    /// </summary>
    private static (HttpStatusCode Status, string Body) AsKeeper(
        HeadlessGame game, HttpMethod method, string path, string body = "", string key = TestPlatform.ADMIN_KEY) =>
        Task.Run(async () =>
        {
            using var http = game.Platform.Server.CreateClient();
            using var request = new HttpRequestMessage(method, $"http://localhost/admin/{path}")
            {
                Content = new StringContent(body),
                Headers = { { "X-Admin-Key", key } },
            };
            using var reply = await http.SendAsync(request);
            return (reply.StatusCode, await reply.Content.ReadAsStringAsync());
        }).Result;

    /// <summary>Notes how loud the effects are.</summary>
    private sealed class Ear : IAudioOutput
    {
        public HashSet<float> Gains { get; } = [];

        public void Play(ReadOnlySpan<Voice> voices)
        {
            foreach (var voice in voices)
            {
                // Looping voices are passed over, so that their gain can't upset a check on
                // effects.
                if (!voice.IsLoop)
                    Gains.Add(voice.Gain);
            }
        }
    }
}
