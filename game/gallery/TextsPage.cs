/*
 * Sets out what the text system can do, in four cards: the named styles, the markup, text that
 * shrinks to fit and a bubble that grows with its words. Fill builds it all once, and nothing
 * changes afterwards.
 */
namespace Amberlea.Gallery;

[Scene(KEY + "/Texts")]
public sealed class TextsPage() : GalleryPage("Texts")
{
    protected override void Fill(SceneObject paper)
    {
        var styles = AddCard(paper, "Styles", 0, 0, 0.4f, 1);
        styles.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 16 });
        // Sizes in the names are plain text and do not follow the styles, so change them together.
        // The height of a row does follow: a size of 48 gives 48 * 1.45 = 69.6.
        foreach (var (name, style) in new[]
        {
            ("Title 48", TextStyle.Title), ("Heading 36", TextStyle.Heading), ("Button 38", TextStyle.Button),
            ("Counter 33: 2480", TextStyle.Counter),
            ("Amount 30: x12", TextStyle.Amount), ("Body 30", TextStyle.Body), ("Caption 26", TextStyle.Caption),
            ("Small 23", TextStyle.Small),
        })
            styles.AddLabel(name, name, style.At(0, 0.5f), Layout.Top(0, style.Size * 1.45f));

        var marks = AddCard(paper, "Marks", 0.4f, 0.45f, 1, 1);
        // One text mixes colours, strike-through, bold, a link around nested marks, line breaks,
        // accented letters and a relative size, so a fault in any of them shows here.
        marks.AddLabel("Text",
            "Bring <color=#2A6F43>3 jars</color> of honey and <color=#BC2846>12 strawberries</color> for <s>250</s> <b>200</b> nectar.<br>"
            + "Please read the <link=terms><color=#5290E0><u>terms of service</u></color></link> first.<br>"
            + "Café, Größe, žluťoučký kůň. <size=70%>Small print stands lower.</size>", TextStyle.Body);

        var fit = AddCard(paper, "As large as fits", 0.4f, 0, 0.7f, 0.45f);
        // The with expression makes a changed copy, so the shared Heading style stays as it is.
        // The text may shrink from 60 down to 16.
        fit.AddLabel(
            "Text", "Long names become smaller until they fit into their place.", TextStyle.Heading with { Size = 60, MinSize = 16 });

        var bubble = AddCard(paper, "A bubble that grows with its text", 0.7f, 0, 1, 0.45f);
        var speech = bubble.AddImage("Bubble", "ui-speech", Layout.Centre(360, 100));
        speech.Object.Add(new LineLayout { IsColumn = true, Padding = new(30, 26, 30, 34) });
        speech.Object.Add(new SizeFitter());
        // The label's fitter stops at a width of 300, where the text wraps, and the bubble's
        // fitter follows its content: with 30 of padding on either side it grows to 360 at most.
        speech.AddLabel(
            "Text",
            "Your honey saved my tea party!",
            TextStyle.Body.At(0.5f, 0.5f),
            Layout.Centre(0, 0)).Object.Add(new SizeFitter { MaxWidth = 300 });
    }
}
