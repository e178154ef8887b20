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
    public static Canvas AddWorldCanvas(this IPlaced parent, string name, Vector2 position, Vector2 size, int sortOrder = 0, int sortingLayer = 0) =>
        parent.Transform.Object
            .AddChild(name, new UiRect { SizeDelta = size, LocalScale = new(1 / 192f), LocalPosition = new(position, 0) })
            .Add(new Canvas { IsInWorld = true, SortOrder = sortOrder, SortingLayer = sortingLayer });

    /// <summary>Adds a rectangle for other things.</summary>
    public static SceneObject AddPanel(this IPlaced parent, string name, Layout layout) => parent.Transform.Object.AddChild(name, new UiRect(layout));

    /// <summary>Adds a picture, in the size in which it was drawn if the layout gives none.</summary>
    public static Image AddImage(this IPlaced parent, string name, string picture, Layout layout)
    {
        var image = parent.AddPanel(name, layout).Add<Image>();
        image.Picture = image.Object.Runtime.Pictures.Find(picture);
        if (layout.SizeDelta == Vector2.Zero && layout.AnchorMin == layout.AnchorMax)
            image.TakeNaturalSize();
        return image;
    }

    /// <summary>Adds a plain field of colour. With <see cref="Color.Clear"/> it's not seen and still takes all taps.</summary>
    public static Image AddImage(this IPlaced parent, string name, Layout layout, Color color) =>
        parent.AddPanel(name, layout).Add(new Image { Color = color });

    /// <summary>Adds text that is shown as given, marks for colours and the like aside.</summary>
    public static Label AddLabel(this IPlaced parent, string name, string text, TextStyle style, Layout? layout = null) =>
        parent.AddPanel(name, layout ?? Layout.Fill()).Add(new Label { Style = style, Text = text });

    public static Button AddButton(this IPlaced parent, string name, string text, ButtonStyle style, Layout layout)
    {
        var face = parent.AddImage(name, style.Picture, layout);
        var button = face.Object.Add(new Button { Style = style, Face = face });
        if (text.Length > 0)
            button.Label = button.AddLabel("Text", text, style.Text with { MinSize = style.Text.Size * 0.6f, Wraps = false }, Layout.Fill(28, 6, 28, 14));
        return button;
    }

    public static Toggle AddToggle(this IPlaced parent, string name, Layout layout)
    {
        var box = parent.AddImage(name, "ui-toggle", layout);
        var mark = box.AddImage("Mark", "ui-toggle-on", Layout.Fill());
        return box.Object.Add(new Toggle { Mark = mark.Object });
    }

    public static Slider AddSlider(this IPlaced parent, string name, Layout layout)
    {
        const float HALF_HANDLE = 26;
        var bar = parent.AddImage(name, "ui-progress", layout);
        var fill = bar.AddPanel("Track", Layout.Fill(6)).AddImage("Fill", "ui-progress-fill", Layout.Fill());
        var handle = bar.AddPanel("Run", Layout.Fill(HALF_HANDLE, 0, HALF_HANDLE, 0)).AddImage("Handle", "ui-slider-handle", Layout.Left(0, 0).About(0.5f, 0.5f));
        return bar.Object.Add(new Slider { Fill = fill.Rect, Handle = handle.Rect });
    }

    /// <summary>Adds a bar that shows how far something has come.</summary>
    public static Slider AddProgress(this IPlaced parent, string name, Layout layout)
    {
        var bar = parent.AddImage(name, "ui-progress", layout);
        var fill = bar.AddPanel("Track", Layout.Fill(6)).AddImage("Fill", "ui-progress-fill", Layout.Fill());
        return bar.Object.Add(new Slider { Fill = fill.Rect });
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

    public static Dropdown AddDropdown(this IPlaced parent, string name, Layout layout, params IReadOnlyList<string> options)
    {
        var box = parent.AddImage(name, "ui-field", layout);
        var caption = box.AddLabel("Caption", "", TextStyle.Body.At(0, 0.5f) with { Wraps = false, MinSize = 18 }, Layout.Fill(26, 0, 70, 0));
        box.AddImage("Arrow", "ui-arrow-down", Layout.Right(0, 0).Moved(-24, 0));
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
        return box.Object.Add(new TextField { Label = label, Hint = hintLabel, Caret = caret, Selection = selection });
    }
}
