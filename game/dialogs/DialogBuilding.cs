using Quillon.Keystrand.Localisation;

namespace Amberlea.Dialogs;

/// <summary>Puts dialogs together: a sheet of paper in wax with its title on a ribbon, and below it text and buttons in a column.</summary>
public static class DialogBuilding
{
    private const float MARGIN = 100;

    /// <summary>From the side of a panel to its paper.</summary>
    private const float EDGE = 36;
    private const float LINE = 4;

    private static readonly Color LINE_COLOR = Palette.CARD_LINE;

    /// <summary>
    /// Adds a canvas over everything that a screen shows. On narrow screens, too, dialogs are as large as the height allows.
    /// </summary>
    public static Canvas AddDialogCanvas(this Scene scene, int sortOrder = CanvasOrder.DIALOG)
    {
        var canvas = scene.AddCanvas("Canvas", sortOrder);
        canvas.Match = 1;
        return canvas;
    }

    /// <summary>Colours a title, its ribbon, or both. Light letters have a dark rim, and dark ones a light rim.</summary>
    public static void Paint(this LocalisedText title, Color? letters, Color? ribbon)
    {
        if (ribbon is { } cloth && title.Object.Parent?.Get<Image>() is { } image)
        {
            (image.Picture, image.Color) = (title.Object.Runtime.Pictures.Find("ui-ribbon-plain"), cloth);
            title.Label!.Style = title.Label.Style with { EdgeColor = new(cloth.R * 0.4f, cloth.G * 0.4f, cloth.B * 0.4f) };
        }

        if (letters is { } ink)
        {
            var isDark = (ink.R + ink.G + ink.B) / 3 < 0.5f;
            title.Label!.Style = title.Label.Style with { Color = ink, EdgeColor = isDark ? Palette.PAPER : title.Label.Style.EdgeColor };
        }
    }

    /// <summary>Adds a panel that is as high as the column of what is put into it.</summary>
    public static Image AddDialogPanel(this IPlaced canvas, float width)
    {
        var panel = canvas.AddImage("Dialog", "ui-dialog", Layout.Centre(width, 400));
        panel.Object.Add(new LineLayout { IsColumn = true, Spacing = 36, Padding = new(MARGIN, 124, MARGIN, 62), Align = new(0.5f) });
        panel.Object.Add(new SizeFitter { FitsWidth = false, MinSize = new(0, 360) });
        return panel;
    }

    /// <summary>Adds text as wide as the panel's column and as high as it needs.</summary>
    public static LocalisedText AddBody(this Image panel, string key = "") => panel.AddBody(panel.Rect.Width - (2 * MARGIN), key);

    /// <inheritdoc cref="AddBody(Image, string)"/>
    public static LocalisedText AddBody(this IPlaced column, float width, string key = "")
    {
        var text = column.AddText(
            "Body", key, TextStyle.Body.At(0.5f, 0.5f) with { LineHeight = 1.12f, IsBalanced = true }, Layout.Centre(width, 0));
        text.Object.Add(new SizeFitter { FitsWidth = false });
        text.Object.Add<BodyText>();
        return text;
    }

    /// <summary>Adds the place for the buttons at the foot of a panel.</summary>
    public static SceneObject AddButtonRow(this Image panel)
    {
        var row = panel.AddPanel("Buttons", Layout.Centre(panel.Rect.Width - (2 * MARGIN), 104));
        row.Add(new LineLayout { Spacing = 40, Align = new(0.5f) });
        return row;
    }

    /// <summary>Adds a darker band across the panel, for what is shown between its texts.</summary>
    public static Image AddBand(this Image panel, string name, float height = 0)
    {
        var band = panel.AddImage(name, Layout.Centre(panel.Rect.Width - (2 * EDGE), height), Palette.CARD);
        foreach (var line in new[] { Layout.TopStrip(LINE), Layout.BottomStrip(LINE) })
            band.AddImage("Line", line.Loose(), LINE_COLOR);
        return band;
    }

    /// <summary>Adds a band on which items lie in rows.</summary>
    /// <param name="cellSize">The width and height of an item's cell.</param>
    /// <returns>What holds the items.</returns>
    public static GridLayout AddShelf(this Image panel, float cellSize, int columns)
    {
        var shelf = panel.AddBand("Shelf");
        shelf.Object.Add(new LineLayout { IsColumn = true, Padding = new(0, 22), Align = new(0.5f) });
        shelf.Object.Add(new SizeFitter { FitsWidth = false });
        var items = shelf.AddPanel("Items", Layout.Centre(0, 0));
        items.Add<SizeFitter>();
        return items.Add(
            new GridLayout { CellSize = new(cellSize), Spacing = new(20), Columns = columns, Align = new(0.5f), AlignsLastRow = true });
    }

    /// <summary>Adds somebody who stands on a line at the left and speaks.</summary>
    /// <returns>The place for the speaker's picture, and the words.</returns>
    public static (SceneObject Speaker, LocalisedText Words) AddSpeaker(this Image panel)
    {
        const float SIZE = 380;
        const float GAP = 32;
        var width = panel.Rect.Width - (2 * EDGE);
        var stage = panel.AddPanel("Speech", Layout.Centre(width, 0));
        stage.Add(new LineLayout { IsColumn = true, Padding = new(SIZE + GAP, 0, 0, 20), Align = new(0, 0.5f) });
        stage.Add(new SizeFitter { FitsWidth = false, MinSize = new(0, SIZE - 90) });
        var speaker = stage.AddPanel("Speaker", Layout.BottomLeft(SIZE, SIZE).Moved(0, 2).Loose());
        stage.AddImage("Line", Layout.BottomStrip(LINE).Loose(), LINE_COLOR);
        var words = stage.AddBody(width - SIZE - GAP - 30);
        words.Label!.Style = words.Label.Style.At(0, 0.5f);
        return (speaker, words);
    }

    /// <summary>Three, five and six items look best in rows of three.</summary>
    public static void ArrangeFor(this GridLayout items, int count)
    {
        if (count is 3 or 5 or 6)
            (items.Columns, items.Spacing) = (3, new(25));
    }

    /// <summary>Loads a picture, or takes the image out of the layout if there is none.</summary>
    public static void ShowOrHide(this AddressableImage image, string? path)
    {
        image.Object.Active = path is not null;
        if (path is not null)
            image.LoadSpriteAsyncVoid(path);
    }

    /// <summary>Adds a field for a line of text.</summary>
    /// <param name="hint">The key of what stands in it while it's empty.</param>
    public static TextField AddField(this Image panel, string name, string hint, int maxLength)
    {
        var field = panel.AddTextField(name, "", Layout.Centre(620, 92));
        field.Hint.Object.Add(new LocalisedText { Key = hint });
        field.MaxLength = maxLength;
        return field;
    }

    /// <summary>Sends what stands in the field with a button, which the enter key presses too; never nothing.</summary>
    public static void SendWith(this TextField field, Button button, Action send)
    {
        button.Interactable = field.Text.Length > 0;
        button.OnClicked += send;
        field.OnChanged += text => button.Interactable = text.Length > 0;
        field.OnSubmitted += _ => button.Press();
    }
}
