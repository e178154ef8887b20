using System.Numerics;
using Amberlea.Tests.Engine;
using Quillon.Keystrand.Injection;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Foundation.Localisation;

public sealed class LocalisedTextTests : IDisposable
{
    private static readonly LocalisationConfiguration.LanguageLookupSet ENGLISH = new()
    {
        Language = LanguageId.English,
        ItemReplacements =
        [
            new("Fredoka-Medium", "Baloo2-Medium"),
            new("Fredoka-Bold", "No such font"),
            new("Reedlight-Logo", "icon-forward"),
        ],
    };

    private readonly FoundationGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_label_begins_with_the_text_of_its_key_unless_code_fills_it()
    {
        Assert.Equal("Hello", Show("HELLO", new()).GetCurrentText());
        Assert.Equal("game", Show("HELLO", new() { Key = "BOTH" }).GetCurrentText());
        Assert.Equal("HELLO", Show("HELLO", new() { IsDynamic = true }).GetCurrentText());
        Assert.Equal("Englishonly", Show("ONLY_ENGLISH", new() { ShouldStripNewlines = true }).GetCurrentText());
        Assert.Equal("{{x}}", Show("BRACES", new()).GetCurrentText());
    }

    [Fact]
    public void A_key_that_code_sets_is_a_format()
    {
        var text = Show("HELLO", new());
        text.SetKeyAndUpdate("BRACES");
        Assert.Equal("{x}", text.GetCurrentText());
        text.SetKeyAndUpdate("TO", 7);
        Assert.Equal("To Hello, 7!", text.GetCurrentText());
        text.FormatLabel("TO", "BOTH");
        Assert.Equal("To Hello, game!", text.GetCurrentText());

        Assert.Throws<FormatException>(() => text.SetKeyAndUpdate("TO"));
        Assert.Equal("Localised string format exception for :TO", _game.Frames.Lines[^1].Text);
        Assert.Equal("To Hello, game!", text.GetCurrentText());
    }

    [Fact]
    public void A_finished_text_stays_through_a_switch_of_language_and_a_key_follows_it()
    {
        var (word, finished) = (
            Show("HELLO", new() { DetectLanguageChanges = true }), Show("HELLO", new() { DetectLanguageChanges = true }));
        finished.SetTextExplicit("Pim");
        _game.Frames.Await(_game.Texts.UpdateCurrentLanguage(LanguageId.French, default));
        Assert.Equal(("Bonjour", "Pim"), (word.GetCurrentText(), finished.GetCurrentText()));
        finished.SetKeyAndUpdate("BOTH");
        Assert.Equal("jeu", finished.GetCurrentText());
    }

    [Theory]
    [InlineData("terms", "Nothing here opens \"https://terms.example\".")]
    [InlineData("elsewhere", "URL clicked: linkInfo.id:elsewhere,url:none")]
    public void A_link_to_a_legal_text_opens_it(string link, string last)
    {
        var text = Show("HELLO", new() { IsDynamic = true });
        text.Object.Add<LocalisedTextHyperlinkHandler>();
        text.SetTextExplicit($"<link={link}>Read all of this</link>");
        _game.Frames.Frame();

        var middle = ((UiRect)text.Transform).WorldRect.Centre + new Vector2(0, 5);
        _game.Runtime.Input.Press(0, middle);
        _game.Frames.Frame();
        _game.Runtime.Input.Release(0, middle);
        _game.Frames.Frame();
        Assert.Equal(last, _game.Frames.Lines[^1].Text);
    }

    [Fact]
    public void A_language_brings_fonts_and_pictures_of_its_own()
    {
        using var game = new TestRuntime();
        game.Runtime.Install(
            b => KeystrandGlobalInstaller.InstallBindings(b, new(new(), new() { LanguageLookupSets = [ENGLISH] }, new(), TestContent.KEY)));
        Label replaced = null!, kept = null!;
        Image logo = null!;
        game.Load(s =>
        {
            var canvas = s.AddCanvas("Canvas");
            replaced = canvas.AddLabel("Replaced", "", TextStyle.Body with { Font = "Fredoka-Medium" });
            kept = canvas.AddLabel("Kept", "", TextStyle.Body with { Font = "Fredoka-Bold" });
            logo = canvas.AddImage("Logo", "icon-back", Layout.Fill());
            replaced.Object.Add<LocalisedFont>();
            kept.Object.Add<LocalisedFont>();
            logo.Object.Add<LocalisedImage>();
        });
        Assert.Equal("Fredoka-Medium", replaced.Style.Font);
        game.Runtime.Project.Resolve<ILocalisationProvider>().LoadSystemStrings();
        game.Frame(2);
        Assert.Equal(("Baloo2-Medium", "Fredoka-Bold", "icon-forward"), (replaced.Style.Font, kept.Style.Font, logo.Picture!.Key));
    }

    private LocalisedText Show(string label, LocalisedText text)
    {
        _game.Frames.Load(s => s.AddCanvas("Canvas").AddLabel("Label", label, TextStyle.Body, Layout.Centre(400, 60)).Object.Add(text));
        return text;
    }
}
