namespace Engine;

/// <summary>Shows one of several options; a tap opens the list to pick another.</summary>
public sealed class Dropdown : Control
{
    private const float ROW_HEIGHT = 66;
    private const float MOST_HEIGHT = 460;
    private const float MARGIN = 18;

    private readonly List<string> _options = [];
    private int _value;
    private SceneObject? _list;

    /// <summary>Raised whenever the value is set, by code too and even to what it was.</summary>
    public event Action<int>? OnChanged;

    /// <summary>Tells of the open list, which lives until it closes.</summary>
    public event Action<SceneObject>? OnOpened;

    public required Label Caption { get; init; }

    public IReadOnlyList<string> Options
    {
        get => _options;
        set
        {
            _options.Clear();
            _options.AddRange(value);
            _value = Math.Clamp(_value, 0, Math.Max(0, _options.Count - 1));
            Show();
        }
    }

    /// <summary>The place of the chosen option.</summary>
    public int Value
    {
        get => _value;
        set
        {
            _value = Math.Clamp(value, 0, Math.Max(0, _options.Count - 1));
            Show();
            OnChanged?.Invoke(_value);
        }
    }

    public bool IsOpen => _list is { IsEnding: false };

    public void Open()
    {
        if (IsOpen || _options.Count == 0 || Object.FindAbove<Canvas>() is not { } canvas)
            return;

        // The list lies over everything on its canvas, and a tap beside it closes it.
        _list = canvas.AddPanel("Options", Layout.Fill());
        _list.AddImage("Beside", Layout.Fill(), Color.Clear).Object.Add(new Button()).OnClicked += Close;

        var own = (UiRect)Transform;
        var root = (UiRect)canvas.Transform;
        var place = own.WorldRect.Around(System.Numerics.Matrix3x2.Invert(root.World, out var back) ? back : default);
        var height = Math.Min(MOST_HEIGHT, (_options.Count * ROW_HEIGHT) + (2 * MARGIN) + 2);
        var isLong = height == MOST_HEIGHT;
        var below = place.Y - root.Rect.Y;
        var opensUp = below < height && root.Rect.Top - place.Top > below;
        var panel = _list.AddImage("Panel", "ui-list", Layout.BottomLeft(place.Width, height)
            .Moved(place.X - root.Rect.X, (opensUp ? place.Top : place.Y - height) - root.Rect.Y));

        var scroll = panel.AddScrollView("Scroll", Layout.Fill(MARGIN, MARGIN - 2, MARGIN, MARGIN + 4));
        scroll.Content.Object.Add(new LineLayout { IsColumn = true, Stretches = true, Padding = new(0, 0, isLong ? 34 : 0, 0) });
        scroll.Content.Object.Add(new SizeFitter { FitsWidth = false });
        scroll.AddScrollBar();
        for (var i = 0; i < _options.Count; i++)
        {
            var option = i;
            var row = scroll.Content.AddImage($"Option {i}", "ui-soft", Layout.Top(100, ROW_HEIGHT));
            row.Color = i == _value ? Color.Hex("#FFD04A70") : Color.Clear;
            row.AddLabel("Text", _options[i], TextStyle.Body.At(0, 0.5f), Layout.Fill(16, 0, 16, 0));
            row.Object.Add(new Button()).OnClicked += () =>
            {
                Close();
                Value = option;
            };
        }

        scroll.NormalisedPosition = new(0, _options.Count < 2 ? 1 : 1 - (_value / (_options.Count - 1f)));
        OnOpened?.Invoke(_list);
    }

    public void Close()
    {
        _list?.Destroy();
        _list = null;
    }

    protected override void OnCreated() => Show();

    protected override void OnTapped()
    {
        if (IsUsable)
            Open();
    }

    protected override void OnSwitchedOff() => Close();

    private void Show() => Caption.Text = _options.Count == 0 ? "" : _options[_value];
}
