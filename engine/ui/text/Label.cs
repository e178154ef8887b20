using System.Numerics;

namespace Engine;

/// <summary>Text in a rectangle, with markup for colours, links and the like; see <see cref="RichText"/>.</summary>
public class Label : Graphic, IMeasured
{
    private string _text = "";
    private TextStyle _style = TextStyle.Body;
    private StyleSheet? _sheet;
    private RichText? _rich;
    private TextFlow? _flow;
    private TextFlow? _trial;
    private float _fontSize;
    private Vector2 _flowRoom = new(float.NaN);

    public Label() => Color = _style.Color;

    public string Text
    {
        get => _text;
        set
        {
            if (_text == value)
                return;

            _text = value;
            _rich = null;
            Changed();
        }
    }

    /// <summary>Shows the text as it is, markup included: for what a player has written.</summary>
    public bool IsPlain { get; init; }

    /// <summary>A style in another colour than the last one changes the label's too.</summary>
    public TextStyle Style
    {
        get => _style;
        set
        {
            if (value.Color != _style.Color)
                Color = value.Color;
            _style = value;
            Changed();
        }
    }

    /// <summary>Names for markup that this text uses; without it those of all canvases hold.</summary>
    public StyleSheet? Sheet
    {
        get => _sheet;
        set
        {
            _sheet = value;
            _rich = null;
            Changed();
        }
    }

    /// <summary>How many characters are to be seen; the others keep their room.</summary>
    public int VisibleCharacters { get; set; } = int.MaxValue;

    /// <summary>The text without its markup.</summary>
    public string ShownText => Rich.Shown;

    /// <summary>The size at which the text is written: that of the style, or less if it shrinks to fit.</summary>
    public float FontSize
    {
        get
        {
            Flow();
            return _fontSize;
        }
    }

    public int LineCount => Flow().LineCount;

    private RichText Rich => _rich ??= IsPlain ? RichText.Plain(_text) : RichText.Read(_text, _sheet ?? Object.Runtime.Canvases.StyleSheet);

    /// <summary>The room that the text takes at the size of its style.</summary>
    public Vector2 Measure(float width = float.PositiveInfinity)
    {
        _trial ??= new(Object.Runtime.Fonts);
        _trial.Fill(Rich, _style, _style.Size, width);
        return _trial.Size;
    }

    /// <summary>The id of the link under a point on the screen.</summary>
    public string? LinkAt(Vector2 point)
    {
        const float MARGIN = 6;
        var flow = Flow();
        var local = Transform.ToLocal(point);
        var corner = Corner(flow);
        for (var i = 0; i < flow.Pieces.Count; i++)
        {
            var piece = flow.Pieces[i];
            if (piece.Look.Link is not { } link)
                continue;

            var start = new Vector2(corner.X + piece.X + flow.Indent(i, _style.Align.X), corner.Y - piece.Y);
            var box = new Rect(
                start.X, start.Y - (piece.Font.Descent * piece.Size), piece.Width, (piece.Font.Ascent + piece.Font.Descent) * piece.Size);
            if (box.Grow(MARGIN).Contains(local))
                return link;
        }

        return null;
    }

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        var flow = Flow();
        var corner = Corner(flow);
        for (var i = 0; i < flow.Pieces.Count; i++)
        {
            var piece = flow.Pieces[i];
            var end = Math.Min(piece.End, VisibleCharacters);
            if (end <= piece.Start)
                continue;

            var written = Rich.Shown.AsSpan(piece.Start, end - piece.Start);
            var start = new Vector2(corner.X + piece.X + flow.Indent(i, _style.Align.X), corner.Y - piece.Y);
            var color = piece.Look.Color is { } own ? own.WithAlpha(own.A * Color.A * alpha) : Color.WithAlpha(Color.A * alpha);
            var edge = _style.EdgeColor.WithAlpha(_style.EdgeColor.A * color.A);
            list.Text(piece.Font, piece.Size, written, start, place, color, _style.Edge * _fontSize / _style.Size, edge);
            if (piece.Look.IsStruck || piece.Look.IsUnderlined)
                Rule(list, place, piece, start, end == piece.End ? piece.Width : piece.Font.Measure(written) * piece.Size, color);
        }
    }

    private static void Rule(DrawList list, in Matrix3x2 place, TextPiece piece, Vector2 start, float width, Color color)
    {
        var thickness = piece.Size * 0.07f;
        if (piece.Look.IsStruck)
            list.Fill(new Rect(start.X, start.Y + (piece.Size * 0.22f), width, thickness), place, color);
        if (piece.Look.IsUnderlined)
            list.Fill(new Rect(start.X, start.Y - (piece.Size * 0.16f), width, thickness), place, color);
    }

    private Vector2 Corner(TextFlow flow)
    {
        var rect = Rect.Rect;
        return new(rect.X + ((rect.Width - flow.Size.X) * _style.Align.X), rect.Top - ((rect.Height - flow.Size.Y) * (1 - _style.Align.Y)));
    }

    private void Changed()
    {
        _flowRoom = new(float.NaN);
        (Object?.Transform as UiRect)?.ContentChanged();
    }

    private TextFlow Flow()
    {
        var room = Rect.Size;
        _flow ??= new(Object.Runtime.Fonts);
        if (room == _flowRoom)
            return _flow;

        _flowRoom = room;
        _flow.Fill(Rich, _style, _fontSize = _style.Size, room.X);
        if (_style.MinSize <= 0 || _style.MinSize >= _style.Size || Fits(_flow, room))
            return _flow;

        // Halving the range finds the largest fitting size to a quarter of a unit.
        var (fitting, tooLarge) = (_style.MinSize, _style.Size);
        while (tooLarge - fitting > 0.25f)
        {
            var middle = (fitting + tooLarge) / 2;
            _flow.Fill(Rich, _style, middle, room.X);
            if (Fits(_flow, room))
                fitting = middle;
            else
                tooLarge = middle;
        }

        _flow.Fill(Rich, _style, _fontSize = fitting, room.X);
        return _flow;
    }

    private static bool Fits(TextFlow flow, Vector2 room) => !flow.IsTorn && flow.Size.X <= room.X + 0.5f && flow.Size.Y <= room.Y + 0.5f;
}
