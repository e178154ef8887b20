using System.Globalization;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Foundation.Localisation;

public sealed class TextsTests : IDisposable
{
    private readonly FoundationGame _game = new();

    private ILocalisationProvider Texts => _game.Texts;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Later_tables_and_entries_win_and_letter_case_does_not_matter()
    {
        Assert.Equal(("Hello", "game"), (Texts.GetString("HELLO"), Texts.GetString("BOTH")));
        Assert.Equal("Bees hum in F.", Texts.GetString("fact"));
    }

    [Theory]
    [InlineData("TO", "To Hello, {0}!")]
    [InlineData("LOOP", "a [[LOOP]] b")]
    [InlineData("ONLY_ENGLISH", "English\nonly")]
    [InlineData("OPEN", "]] a Hello b [[")]
    [InlineData("NOWHERE", "Key not found: \"<color=red>NOWHERE</color>\"")]
    [InlineData("", "")]
    public void Texts_refer_to_others_and_never_end_in_themselves(string key, string text) => Assert.Equal(text, Texts.GetString(key));

    [Fact]
    public void A_text_takes_arguments_and_at_most_21_others()
    {
        Assert.Equal("To Hello, Pim!", Texts.GetString("TO", "Pim"));
        Assert.Equal("To Hello, Ada!", Texts.GetString("TO", "{1}", "Ada"));
        Assert.EndsWith("HELLO20</color>\"[[HELLO21]][[HELLO22]][[HELLO23]][[HELLO24]]", Texts.GetString("MANY"), StringComparison.Ordinal);
    }

    [Fact]
    public void A_switch_of_language_ends_with_all_texts_in_place_and_is_remembered()
    {
        _game.Download("LocalisationDLC_French.json", "{\"_dict\":[{\"K\":\"BOTH\",\"V\":\"téléchargé\"}]}");
        var events = new List<string>();
        Texts.OnCoreLocalisationReady += () => events.Add("core");
        Texts.OnGameLocalisationsReady += () => events.Add("game");
        Texts.OnLanguageChanged += l => events.Add($"{l}: {Texts.GetString("BOTH")}");

        var there = Texts.UpdateCurrentLanguage(LanguageId.French, default);
        var back = Texts.UpdateCurrentLanguage(LanguageId.English, default);
        Assert.Equal("English\nonly", Texts.GetString("ONLY_ENGLISH"));
        _game.Frames.Await(there);
        _game.Frames.Await(back);

        Assert.Equal(["core", "game", "French: téléchargé", "core", "game", "English: game"], events);
        Assert.Contains("\"UserSelectedLanguage\":10", File.ReadAllText(_game.Settings.SavePath), StringComparison.Ordinal);
        Assert.Equal(0, _game.Runtime.Assets.HeldCount);
    }

    [Fact]
    public void Downloaded_texts_win_and_damaged_ones_are_left_out()
    {
        _game.Download("LocalisationDLC_English.json", "{\"_dict\":[{\"K\":\"HELLO\",\"V\":\"Hi\"}]}");
        Texts.LoadDLCLanguageStrings();
        Assert.Equal("Hi", Texts.GetString("HELLO"));

        _game.Download("LocalisationDLC_English.json", "{\"_dict\":[{\"K\":\"HELLO\"");
        _game.Restart();
        Texts.LoadDLCLanguageStrings();
        Assert.Equal("Hello", Texts.GetString("HELLO"));
        Assert.Contains(_game.Frames.Lines, l => l.Level == LogLevel.Warning && l.Text.Contains("damaged", StringComparison.Ordinal));
    }

    [Fact]
    public void The_first_sheet_and_replacement_of_a_name_count()
    {
        var configuration = new LocalisationConfiguration
        {
            LocalisationSpreadsheets = [new("A", "first", [new("Core"), new("Game", "x")]), new("B", "second", [new("Game", "y", false)])],
        };
        Assert.Equal(["Core", "Game", "Game"], configuration.GetLocalisationSheetList());
        Assert.Equal(("first", "x", ""), (configuration.GetConnectionPathForTab("Game"), configuration.GetTabDetails("Game")!.AssetPath,
            configuration.GetConnectionPathForTab("game")));

        var set = new LocalisationConfiguration.LanguageLookupSet { ItemReplacements = [new("Logo", "first"), new("Logo", "second")] };
        Assert.Equal(("first", null), (set.GetItemReplacement("Logo")!.Replacement, set.GetItemReplacement("logo")));
    }

    [Theory]
    [InlineData("zh-TW", true, LanguageId.ChineseTraditional, LanguageId.ChineseTraditional, "zh-Hans")]
    [InlineData("pt-BR", true, LanguageId.Portuguese, LanguageId.Portuguese, "pt-br")]
    [InlineData("cs-CZ", true, LanguageId.English, LanguageId.Czech, "en")]
    [InlineData("pt-PT", false, LanguageId.English, LanguageId.Portuguese, "en")]
    public void A_new_player_reads_the_language_of_her_device_if_the_game_speaks_it(
        string culture, bool isEnabled, LanguageId spoken, LanguageId chosen, string code)
    {
        var runtime = _game.Runtime;
        var device = new Device(Path.Combine(runtime.Device.DataFolder, "new")) { Culture = CultureInfo.GetCultureInfo(culture) };
        var settings = new Quillon.Keystrand.Data.FoundationUserData(device);
        var configuration = new LocalisationConfiguration
        {
            EnableLocalisation = isEnabled,
            SupportedLanguages = [LanguageId.English, LanguageId.ChineseTraditional, LanguageId.Portuguese],
        };
        var texts = new LocalisationProvider(configuration, settings, device, runtime.Fonts, runtime.Assets, runtime.Canvases);
        Assert.Equal((spoken, chosen, code), (texts.Language, settings.UserSelectedLanguage, texts.LanguageCode));
    }
}
