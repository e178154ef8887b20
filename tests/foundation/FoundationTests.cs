using Amberlea.Tests.Engine;
using Engine;
using Quillon.Keystrand.Core;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Injection;
using Quillon.Keystrand.Interfaces;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers;
using Quillon.Keystrand.Utilities;

namespace Amberlea.Tests.Foundation;

/// <summary>The foundation alone in a game with texts of the test's own.</summary>
public sealed class FoundationTests : IDisposable
{
    private readonly string _content = Directory.CreateTempSubdirectory("amberlea-texts-").FullName;
    private readonly string _folder = Directory.CreateTempSubdirectory("amberlea-device-").FullName;
    private TestRuntime _game;

    public FoundationTests()
    {
        WriteTable("Core_English", ("HELLO", "Hello"), ("BOTH", "core"));
        WriteTable("GameCore_English", ("FACT", "Bees hum in F."));
        WriteTable("Game_English", ("BOTH", "game"), ("TO", "To [[HELLO]], {0}!"), ("LOOP", "a [[LOOP]] b"), ("ONLY_ENGLISH", "English\\nonly"), ("BRACES", "{{x}}"));
        WriteTable("Core_French", ("HELLO", "Bonjour"));
        WriteTable("Game_French", ("BOTH", "jeu"), ("TO", "À [[HELLO]], {0} !"));
        _game = Start();
    }

    private ILocalisationProvider Texts => _game.Runtime.Project.Resolve<ILocalisationProvider>();

    private FoundationUserData Settings => _game.Runtime.Project.Resolve<FoundationUserData>();

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_content, true);
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void A_first_start_shows_English_texts_and_keeps_a_changed_volume_for_the_next()
    {
        Assert.Contains(_game.Lines, l => l.Text.Contains("Data file doesn't exist", StringComparison.Ordinal));
        Assert.Equal("game", Texts.GetString("BOTH"));
        Assert.Equal("Bees hum in F.", Texts.GetString("fact"));

        Settings.MusicVolume.Value = 0.25f;
        Settings.SaveState(true);
        Restart();
        Assert.Equal((0.25f, 0.5f), (Settings.MusicVolume.Value, Settings.AudioVolume.Value));
    }

    [Fact]
    public void Texts_refer_to_others_and_never_end_in_themselves()
    {
        Assert.Equal("To Hello, Pim!", Texts.GetString("TO", "Pim"));
        Assert.Equal("a [[LOOP]] b", Texts.GetString("LOOP"));
        Assert.Equal("English\nonly", Texts.GetString("ONLY_ENGLISH"));
        Assert.Equal("Key not found: \"<color=red>NOWHERE</color>\"", Texts.GetString("NOWHERE"));
    }

    [Fact]
    public void A_switch_of_language_ends_with_all_texts_in_place_and_is_remembered()
    {
        File.WriteAllText(Path.Combine(_folder, "LocalisationDLC_French.json"), TestContent.Encrypt("{\"_dict\":[{\"K\":\"BOTH\",\"V\":\"téléchargé\"}]}"));
        var events = new List<string>();
        Texts.OnCoreLocalisationReady += () => events.Add("core");
        Texts.OnGameLocalisationsReady += () => events.Add("game");
        Texts.OnLanguageChanged += l => events.Add($"{l}: {Texts.GetString("BOTH")}");
        LocalisedText label = null!;
        _game.Load(s => label = s.AddCanvas("Canvas").AddLabel("Label", "HELLO", TextStyle.Body).Object.Add(new LocalisedText { DetectLanguageChanges = true }));
        Assert.Equal("Hello", label.GetCurrentText());

        var there = Texts.UpdateCurrentLanguage(LanguageId.French, default);
        var back = Texts.UpdateCurrentLanguage(LanguageId.English, default);
        Assert.Equal("English\nonly", Texts.GetString("ONLY_ENGLISH"));
        while (!there.IsCompleted)
            _game.Frame();
        Assert.Equal("Bonjour", label.GetCurrentText());
        while (!back.IsCompleted)
            _game.Frame();

        Assert.Equal(["core", "game", "French: téléchargé", "core", "game", "English: game"], events);
        Assert.Equal("Hello", label.GetCurrentText());
        Assert.Contains("\"UserSelectedLanguage\":10", File.ReadAllText(Settings.SavePath), StringComparison.Ordinal);
    }

    [Fact]
    public void Downloaded_texts_win_and_damaged_ones_are_left_out()
    {
        var texts = Path.Combine(_folder, "LocalisationDLC_English.json");
        File.WriteAllText(texts, TestContent.Encrypt("{\"_dict\":[{\"K\":\"HELLO\",\"V\":\"Hi\"}]}"));
        Texts.LoadDLCLanguageStrings();
        Assert.Equal("Hi", Texts.GetString("HELLO"));

        File.WriteAllText(texts, File.ReadAllText(texts)[..^5]);
        File.WriteAllText(Path.Combine(_folder, DLCDataManager.MANIFEST_ASSET_NAME), "too short");
        Restart();
        var content = _game.Runtime.Project.Resolve<DLCDataManager>();
        Assert.False(content.LoadDLCManifest());
        Assert.False(content.ManifestContains("ItemData.json"));
        Texts.LoadDLCLanguageStrings();
        Assert.Equal("Hello", Texts.GetString("HELLO"));
        Assert.Contains(_game.Lines, l => l.Level == LogLevel.Warning && l.Text.Contains("damaged", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("ItemData", "json", true)]
    [InlineData("../ItemData", "json", false)]
    [InlineData("localsavedata", "json", false)]
    [InlineData("USER", "save", false)]
    [InlineData("", "json", false)]
    public void Content_names_stay_in_their_folder_and_off_the_games_own_files(string file, string type, bool isSafe) =>
        Assert.Equal(isSafe, ManifestItemData.IsSafeName(file, type));

    [Theory]
    [InlineData("bee.keeper+tag@hive.example.org", true)]
    [InlineData("\"a bee\"@HIVE.example", true)]
    [InlineData("@hive.example", true)]
    [InlineData(".bee@hive.example", false)]
    [InlineData("bee..keeper@hive.example", false)]
    [InlineData("bee.@hive.example", false)]
    [InlineData("bee@h.example", false)]
    [InlineData("bee@hive.e", false)]
    [InlineData("bee@hive.example ", false)]
    public void Addresses_are_known_by_their_form(string text, bool isAddress) => Assert.Equal(isAddress, RegexUtility.IsValidEmailString(text));

    [Fact]
    public void The_servers_time_goes_on_with_real_seconds()
    {
        var time = _game.Runtime.Project.Resolve<TimeManager>();
        _game.Frame(seconds: 12.9 - _game.Runtime.Clock.SecondsSinceStart);
        time.SetEpoch(1000);
        _game.Frame(seconds: 7.3);
        Assert.Equal(1008, time.GetCurrentTimestamp());

        time.Invalidate();
        Assert.Equal(8, time.GetCurrentTimestamp());
        Assert.Equal(LogLevel.Warning, _game.Lines[^1].Level);
    }

    [Fact]
    public void Requests_for_a_scene_that_is_loading_share_it_and_the_next_main_scene_takes_it_down()
    {
        var loader = _game.Runtime.Project.Resolve<ISceneLoader>();
        _game.Runtime.Scenes.Register("View", () => new TestRuntime.Described(s => s.Add("View").Add<FoundationCoreView>(), null));
        _game.Runtime.Scenes.Register("Main", () => new TestRuntime.Described(s => s.Add("Main"), null));
        var loads = 0;
        loader.OnUISceneLoaded += _ => loads++;
        var first = loader.LoadUISceneAsync<FoundationCoreView>("View");
        var second = loader.LoadUISceneAsync<FoundationCoreView>("View");
        _game.Frame();
        Assert.Same(first.Result, second.Result);
        Assert.Equal(1, loads);

        var main = loader.SwitchMainScene("Main");
        _game.Frame();
        Assert.True(main.IsCompletedSuccessfully);
        Assert.True(loader.IsCurrentMainScene("Main"));
        Assert.False(loader.IsUILoaded("View"));
        Assert.Equal(["FoundationCoreView", "Main"], _game.Runtime.Scenes.Loaded.Select(s => s.Name));
    }

    private TestRuntime Start()
    {
        var game = new TestRuntime(_content, _folder);
        game.Runtime.Scenes.Register(typeof(FoundationCore).Assembly);
        game.Runtime.Install(b => KeystrandGlobalInstaller.InstallBindings(b, new(
            new(),
            new()
            {
                EnableLocalisation = true,
                SupportedLanguages = [LanguageId.English, LanguageId.French],
                LocalisationSpreadsheets = [new("Texts", "", [new("Core"), new("GameCore"), new("Game")])],
            },
            new(),
            TestContent.KEY)));
        var core = game.Runtime.Project.Resolve<FoundationCore>();
        var started = StartAsync();
        while (!started.IsCompleted)
            game.Frame();
        Assert.True(core.IsCoreRunning);
        return game;

        async Task StartAsync()
        {
            await core.InitialiseAsync();
            await core.StartGame(default);
        }
    }

    private void Restart()
    {
        _game.Dispose();
        _game = Start();
    }

    private void WriteTable(string name, params (string Key, string Text)[] texts)
    {
        var folder = Directory.CreateDirectory(Path.Combine(_content, "Localisation")).FullName;
        File.WriteAllText(Path.Combine(folder, name + ".json"), Json.Write(new { _dict = texts.Select(t => new { K = t.Key, V = t.Text }) }));
    }
}
