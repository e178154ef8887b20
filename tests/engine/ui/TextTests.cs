using System.Numerics;

namespace Amberlea.Tests.Engine;

public class TextTests
{
    private static Label Show(TestRuntime game, string text, TextStyle? style = null, float width = 400, float height = 300)
    {
        Label label = null!;
        game.Load(scene => label = scene.AddCanvas("Canvas").AddLabel("Text", text, style ?? TextStyle.Body, Layout.Centre(width, height)));
        return label;
    }

    [Theory]
    [InlineData("Honey <color=#7869CD>for</color> you", "Honey for you")]
    [InlineData("one<br>two\r\nthree", "one\ntwo\nthree")]
    [InlineData("<style=price>12</style> <s>15</s>", "12 15")]
    [InlineData("I <3 bees, 2 < 3 and <unknown>", "I <3 bees, 2 < 3 and <unknown>")]
    [InlineData("<color=nonsense>x</color>", "<color=nonsense>x")]
    [InlineData("<color=red>open", "open")]
    public void Marks_are_taken_out_and_all_else_stays(string text, string shown)
    {
        using var game = new TestRuntime();
        game.Runtime.Canvases.StyleSheet["price"] = "<b><color=#2A6F43>";
        Assert.Equal(shown, Show(game, text).ShownText);
    }

    [Fact]
    public void Text_breaks_at_blanks_between_eastern_signs_and_within_words_only_if_it_must()
    {
        using var game = new TestRuntime();
        var label = Show(game, "bees bees bees");
        var (one, three) = (label.Measure().X, label.Measure().Y);
        label.Rect.Width = one * 0.7f;
        Assert.Equal(2, label.LineCount);
        Assert.Equal(2 * three, label.Measure(one * 0.7f).Y, 0.01f);

        label.Text = "beesbeesbees";
        Assert.Equal(2, label.LineCount);
        label.Style = TextStyle.Body with { Wraps = false };
        Assert.Equal(1, label.LineCount);
        label.Style = TextStyle.Body;
        label.Text = "蜂蜜蜂蜜蜂蜜蜂蜜蜂蜜蜂蜜。";
        Assert.True(label.LineCount > 1);
    }

    [Fact]
    public void Letters_are_kerned_but_never_into_a_space_and_every_space_is_blank()
    {
        using var game = new TestRuntime();
        var font = game.Runtime.Fonts["Fredoka-Medium"];
        Assert.True(font.Measure("Vi") + font.Measure("To") < "ViTo".Sum(letter => font.Measure($"{letter}")));
        Assert.Equal(font.Measure("A") + font.Measure(" ") + font.Measure("V"), font.Measure("A V"), 0.0001f);
        Assert.Equal(font.Measure("1 234"), font.Measure("1\u202F234"));
    }

    [Fact]
    public void Lines_of_a_balanced_text_are_about_equally_long()
    {
        using var game = new TestRuntime();
        var label = Show(game, "bees bees");
        var two = label.Measure().X;
        label.Text = "bees bees bees bees";
        label.Rect.Width = two * 1.7f;
        Assert.True(label.Measure(label.Rect.Width).X > two * 1.4f);
        label.Style = label.Style with { IsBalanced = true };
        Assert.Equal((two, 2), (label.Measure(label.Rect.Width).X, label.LineCount));

        // A paragraph that needs all the room leaves no word of another one alone.
        label.Text = "<link=first>bees</link> bees <link=third>bees</link> bees\nbeesbeesbeesbe";
        Assert.Equal(3, label.LineCount);
        Assert.NotEqual(HeightOf("first"), HeightOf("third"));

        float HeightOf(string link)
        {
            var box = label.Rect.WorldRect;
            return Enumerable.Range(0, 100 * 100).Select(i => box.Min + (box.Size * new Vector2(i % 100, i / 100) / 100))
                .First(point => label.LinkAt(point) == link).Y;
        }
    }

    [Fact]
    public void Text_shrinks_to_fit_and_survives_a_smallest_size_above_its_own()
    {
        using var game = new TestRuntime();
        var label = Show(game, "A sweet thank-you!", new TextStyle("Fredoka-Bold", 60, Color.White) { MinSize = 10 }, 200, 50);
        Assert.InRange(label.FontSize, 10, 40);
        label.Text = "Hi";
        Assert.InRange(label.FontSize, 30, 45);
        label.Style = label.Style with { MinSize = 90 };
        Assert.Equal(60, label.FontSize);
    }

    [Fact]
    public void A_link_is_found_under_the_finger()
    {
        using var game = new TestRuntime();
        var label = Show(
            game,
            "Read the <link=\"terms\"><u>terms</u></link> and the <link=privacy>privacy notice</link>.",
            TextStyle.Body with { Wraps = false },
            900,
            60);
        var box = label.Rect.WorldRect;
        var found = Enumerable.Range(0, 100).Select(i => label.LinkAt(new(box.X + (box.Width * i / 100), box.Centre.Y + 8))).ToList();
        Assert.Equal([null, "terms", null, "privacy", null], found.Where((link, i) => i == 0 || link != found[i - 1]));
        Assert.Null(label.LinkAt(new(box.Centre.X, box.Y - 50)));
    }

    [Fact]
    public void Only_the_visible_characters_are_drawn_and_the_others_keep_their_place()
    {
        using var game = new TestRuntime();
        var label = Show(game, "abc <color=red>def</color>");
        int Corners(int visible)
        {
            label.VisibleCharacters = visible;
            game.Frame();
            return game.Runtime.Drawing.Draw().Vertices.Length / 4;
        }

        Assert.Equal([0, 2, 3, 4, 6], new[] { 0, 2, 4, 5, int.MaxValue }.Select(Corners));
        var first = game.Runtime.Drawing.List.Vertices[0];
        Corners(1);
        Assert.Equal(first, game.Runtime.Drawing.List.Vertices[0]);
    }
}
