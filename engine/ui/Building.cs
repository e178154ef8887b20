using System.Numerics;

namespace Engine;

/// <summary>Adds widgets in building code: below an object, or below the object of a component.</summary>
public static class Building
{
    /// <summary>Adds a canvas over the whole screen to a scene.</summary>
    /// <param name="sortOrder">Higher ones are in front.</param>
    public static Canvas AddCanvas(this Scene scene, string name, int sortOrder = 0)
    {
        var canvas = scene.Add(name, new UiRect()).Add(new Canvas { SortOrder = sortOrder });
        canvas.Fit();
        return canvas;
    }

    /// <summary>Adds a canvas that stands in the world, where 192 of its units are one of the world.</summary>
    public static Canvas AddWorldCanvas(
        this IPlaced parent, string name, Vector2 position, Vector2 size, int sortOrder = 0, int sortingLayer = 0) =>
        parent.Transform.Object
            .AddChild(name, new UiRect { SizeDelta = size, LocalScale = new(1 / 192f), LocalPosition = new(position, 0) })
            .Add(new Canvas { IsInWorld = true, SortOrder = sortOrder, SortingLayer = sortingLayer });

    /// <summary>Adds a rectangle for other things.</summary>
    public static SceneObject AddPanel(this IPlaced parent, string name, Layout layout) =>
        parent.Transform.Object.AddChild(name, new UiRect(layout));

    /// <summary>Adds a picture. Where the layout gives 0 for its width or height, it gets the one in which it was drawn.</summary>
    public static Image AddImage(this IPlaced parent, string name, string picture, Layout layout)
    {
        var image = parent.AddPanel(name, layout).Add<Image>();
        image.Picture = image.Object.Runtime.Pictures.Find(picture);
        if (layout.SizeDelta.X == 0 && layout.AnchorMin.X == layout.AnchorMax.X)
            image.Rect.Width = image.NaturalSize.X;
        if (layout.SizeDelta.Y == 0 && layout.AnchorMin.Y == layout.AnchorMax.Y)
            image.Rect.Height = image.NaturalSize.Y;
        return image;
    }

    /// <summary>Adds a picture that fills the parent, whatever the window's shape.</summary>
    public static Image AddBackground(this IPlaced parent, string name, string picture)
    {
        var image = parent.AddImage(name, picture, Layout.Fill());
        image.Overflows = true;
        return image;
    }

    /// <summary>Adds a plain field of colour. With <see cref="Color.Clear"/> it's not seen and still takes all taps.</summary>
    public static Image AddImage(this IPlaced parent, string name, Layout layout, Color color) =>
        parent.AddPanel(name, layout).Add(new Image { Color = color });

    /// <summary>Adds text that is shown as given, markup for colours and the like aside.</summary>
    public static Label AddLabel(this IPlaced parent, string name, string text, TextStyle style, Layout? layout = null) =>
        parent.AddPanel(name, layout ?? Layout.Fill()).Add(new Label { Style = style, Text = text });

    public static Button AddButton(this IPlaced parent, string name, string text, ButtonStyle style, Layout layout) =>
        parent.AddButton<Button>(name, text, style, layout);

    /// <summary>Adds a button with a mind of its own.</summary>
    public static TButton AddButton<TButton>(this IPlaced parent, string name, string text, ButtonStyle style, Layout layout)
        where TButton : Button, new()
    {
        var face = parent.AddImage(name, style.Picture, layout);
        var button = face.Object.Add(new TButton { Style = style, Face = face });
        if (text.Length > 0)
            button.Label = button.AddLabel(
                "Text", text, style.Text with { MinSize = style.Text.Size * 0.5f, LineHeight = 0.9f }, Layout.Fill(30, 6, 30, 14));
        return button;
    }

    public static Toggle AddToggle(this IPlaced parent, string name, Layout layout)
    {
        var box = parent.AddImage(name, "ui-toggle-off", layout);
        var mark = box.AddImage("On", "ui-toggle-on", Layout.Fill());
        return box.Object.Add(new Toggle { Mark = mark.Object });
    }

    public static Slider AddSlider(this IPlaced parent, string name, Layout layout)
    {
        const float HALF_KNOB = 39;
        var bar = parent.AddPanel(name, layout);
        bar.AddImage("Track", "ui-track", Layout.At(0.5f, 0.5f, 0, 36) with { AnchorMin = new(0, 0.5f), AnchorMax = new(1, 0.5f) });
        var fill = bar.AddImage(
            "Fill", "ui-track-fill", Layout.At(0.5f, 0.5f, 0, 36) with { AnchorMin = new(0, 0.5f), AnchorMax = new(1, 0.5f) });
        var knob = bar.AddPanel("Run", Layout.Fill(HALF_KNOB, 0, HALF_KNOB, 0)).AddImage(
            "Knob", "ui-knob", Layout.Left(0, 0).About(0.5f, 0.5f));
        return bar.Add(new Slider { Fill = fill, Handle = knob.Rect });
    }

    /// <summary>Adds a bar that shows how far something has come.</summary>
    public static Slider AddProgress(this IPlaced parent, string name, Layout layout)
    {
        var bar = parent.AddImage(name, "ui-progress", layout);
        return bar.Object.Add(new Slider { Fill = bar.AddImage("Fill", "ui-progress-fill", Layout.Fill()) });
    }

    /// <summary>Adds a view with content as wide as itself that grows downwards; give the content a layout and a size fitter.</summary>
    public static ScrollView AddScrollView(this IPlaced parent, string name, Layout layout, bool horizontal = false)
    {
        var view = parent.AddPanel(name, layout);
        var viewport = view.AddPanel("Viewport", Layout.Fill());
        viewport.Add<ClipArea>();
        var content = viewport.AddPanel("Content", horizontal ? Layout.LeftStrip(0) with { Pivot = new(0, 0.5f) } : Layout.TopStrip(0));
        return view.Add(new ScrollView { Content = (UiRect)content.Transform, IsHorizontal = horizontal, IsVertical = !horizontal });
    }

    /// <summary>Adds a bar along the right edge of a scroll view, or along the lower one if it moves sideways.</summary>
    public static ScrollBar AddScrollBar(this ScrollView view)
    {
        const float WIDTH = 24;
        var track = view.IsVertical
            ? view.AddImage("Bar", "ui-scroll", Layout.RightStrip(WIDTH))
            : view.AddImage("Bar", "ui-track", Layout.BottomStrip(WIDTH));
        var thumb = track.AddImage("Thumb", view.IsVertical ? "ui-scroll-thumb" : "ui-track-fill", Layout.Fill());
        return track.Object.Add(new ScrollBar { View = view, Thumb = thumb });
    }

    public static Dropdown AddDropdown(this IPlaced parent, string name, Layout layout, params IReadOnlyList<string> options)
    {
        var box = parent.AddImage(name, "ui-dropdown", layout);
        var caption = box.AddLabel(
            "Caption", "", TextStyle.Body.At(0, 0.5f) with { Wraps = false, MinSize = 18 }, Layout.Fill(30, 0, 84, 6));
        return box.Object.Add(new Dropdown { Caption = caption, Options = options });
    }

    public static TextField AddTextField(this IPlaced parent, string name, string hint, Layout layout)
    {
        var box = parent.AddImage(name, "ui-field", layout);
        var inside = box.AddPanel("Inside", Layout.Fill(24, 8, 24, 8));
        inside.Add<ClipArea>();
        var style = TextStyle.Body.At(0, 0.5f) with { Wraps = false };
        var selection = inside.AddImage("Selection", Layout.Left(0, style.Size * 1.3f), Color.Hex("#FFD04A90"));
        var hintLabel = inside.AddLabel("Hint", hint, style.In(Color.Hex("#8A5F50").WithAlpha(0.7f)));
        var label = inside.AddPanel("Text", Layout.Fill()).Add(new Label { Style = style, IsPlain = true });
        var caret = inside.AddImage("Caret", Layout.Left(3, style.Size * 1.2f), style.Color);
        return box.Object.Add(new TextField { Face = box, Label = label, Hint = hintLabel, Caret = caret, Selection = selection });
    }
}
