namespace Engine;

/// <summary>How a button looks: the keys of its pictures and the style of its text.</summary>
public sealed record ButtonStyle(string Picture, TextStyle Text)
{
    /// <summary>The one thing that a dialog or card wants the player to do.</summary>
    public static ButtonStyle Primary { get; } = new("ui-button-primary", TextStyle.Button);

    public static ButtonStyle Secondary { get; } = new("ui-button-secondary", TextStyle.Button with { Size = 35 });

    public static ButtonStyle Yes { get; } = new(
        "ui-button-yes", TextStyle.Button with { Color = Color.White, Edge = 6, EdgeColor = Color.Hex("#28654B") });

    public static ButtonStyle No { get; } = new(
        "ui-button-no", TextStyle.Button with { Color = Color.White, Edge = 6, EdgeColor = Color.Hex("#85204B") });

    /// <summary>A picture alone, such as a round button with an icon.</summary>
    public static ButtonStyle Of(string picture) => new(picture, TextStyle.Button) { Disabled = null };

    /// <summary>Takes the picture's place while the button refuses; without one the picture pales.</summary>
    public string? Disabled { get; init; } = "ui-button-disabled";
}

/// <summary>Does something when it's tapped. It sinks under the finger and comes back with a little bounce.</summary>
public class Button : Control
{
    private const float PRESSING = 0.07f;
    private const float RETURNING = 0.16f;

    private static readonly Color PALE_TEXT = Color.Hex("#7A6A78");
    private static readonly Color PALE = Color.Hex("#CFC8EA");

    private ButtonStyle? _style;
    private Pointer? _pointer;
    private float _returned = RETURNING;
    private float? _textEdge;
    private int _clicks;

    public event Action? OnClicked;

    public ButtonStyle? Style
    {
        get => _style;
        init => _style = value;
    }

    public Image? Face { get; init; }

    public Label? Label { get; set; }

    /// <summary>For a button that does something else the second time: a double click on it is one click.</summary>
    public bool JoinsDoubleClick { get; set; }

    /// <summary>Ends with the next click.</summary>
    public Task Clicked(CancellationToken token = default)
    {
        var before = _clicks;
        return Object.Runtime.Waits.Until(() => _clicks != before, token);
    }

    public void RemoveListeners() => OnClicked = null;

    /// <summary>Exchanges look and size with another button. Both must be usable.</summary>
    public void ExchangeLooks(Button other)
    {
        (_style, other._style) = (other._style, _style);
        (_textEdge, other._textEdge) = (other._textEdge, _textEdge);
        (Face!.Picture, other.Face!.Picture) = (other.Face.Picture, Face.Picture);
        (Face.Rect.Size, other.Face.Rect.Size) = (other.Face.Rect.Size, Face.Rect.Size);
        (Label!.Style, other.Label!.Style) = (other.Label.Style, Label.Style);
    }

    /// <summary>What a tap does while the button can be used.</summary>
    protected virtual void Click()
    {
        _clicks++;
        OnClicked?.Invoke();
    }

    /// <summary>Does what a tap on its middle would do, for a key. That is nothing while something lies over it.</summary>
    public void Press()
    {
        var found = Object.Runtime.Canvases.Hit(((UiRect)Transform).WorldRect.Centre);
        while (found is not null && found != Object)
            found = found.Parent;
        if (found is not null && IsUsable)
            Click();
    }

    protected override void OnTapped()
    {
        if (IsUsable && !(JoinsDoubleClick && Object.Runtime.Input.IsDoubleClick))
            Click();
    }

    protected override void OnPointerDown(Pointer pointer)
    {
        if (IsUsable && pointer.CanTap)
            _pointer = pointer;
    }

    protected override void OnFrame(float delta)
    {
        base.OnFrame(delta);
        if (_pointer is null && _returned >= RETURNING || Transform is not UiRect rect)
            return;

        var step = Object.Runtime.Clock.UnscaledDelta;
        if (_pointer is { IsUp: false, WasDragged: false })
        {
            _returned = 0;
            rect.Press = Math.Min(1, rect.Press + (step / PRESSING));
            return;
        }

        _pointer = null;
        _returned += step;
        var left = 1 - Math.Min(1, _returned / RETURNING);
        const float BOUNCE = 2.2f;
        rect.Press = left * left * (((BOUNCE + 1) * left) - BOUNCE);
    }

    protected override void OnSwitchedOff()
    {
        (_pointer, _returned) = (null, RETURNING);
        if (Transform is UiRect rect)
            rect.Press = 0;
    }

    protected override void OnUsableChanged(bool usable)
    {
        if (Face is not null && Style is not null)
        {
            if (Style.Disabled is { } disabled)
                Face.Picture = Object.Runtime.Pictures.Find(usable ? Style.Picture : disabled);
            else
                Face.Color = (usable ? Color.White : PALE).WithAlpha(Face.Alpha);
        }

        if (Label is null)
            return;

        // Pale letters drown in a dark rim.
        _textEdge ??= Label.Style.Edge;
        Label.Style = Label.Style with { Edge = usable ? _textEdge.Value : 0 };
        Label.Color = (usable ? Label.Style.Color : PALE_TEXT).WithAlpha(Label.Alpha);
    }
}
