using System.Numerics;

namespace Engine;

/// <summary>A line of text that the player writes. It hears the keyboard from a tap on it until one elsewhere.</summary>
public sealed class TextField : Control
{
    private const float BLINK = 0.53f;
    private const float CARET_WIDTH = 3;

    private string _text = "";
    private int _caret;
    private int _anchor;
    private float _sinceMove;

    /// <summary>Raised with each change, by code too.</summary>
    public event Action<string>? OnChanged;

    /// <summary>The player pressed Enter.</summary>
    public event Action<string>? OnSubmitted;

    public required Image Face { get; init; }

    public required Label Label { get; init; }

    /// <summary>Stands there while nothing is written.</summary>
    public required Label Hint { get; init; }

    public required Image Caret { get; init; }

    public required Image Selection { get; init; }

    public bool IsPassword { get; set; }

    public int MaxLength { get; set; } = int.MaxValue;

    public string Text
    {
        get => _text;
        set
        {
            if (_text == value)
                return;

            _text = value;
            _caret = _anchor = value.Length;
            Changed();
        }
    }

    public bool HasFocus => Object.Runtime.Input.Focus == this;

    private int SelectionStart => Math.Min(_caret, _anchor);

    private int SelectionEnd => Math.Max(_caret, _anchor);

    private string Shown => IsPassword ? new('\u2022', _text.Length) : _text;

    /// <summary>Hears the keyboard from now on.</summary>
    public void TakeFocus()
    {
        if (HasFocus || !IsUsable)
            return;

        Object.Runtime.Input.Focus?.Leave();
        Object.Runtime.Input.Focus = this;
        _sinceMove = 0;
        Show();
    }

    internal void Leave()
    {
        if (!HasFocus)
            return;

        Object.Runtime.Input.Focus = null;
        _anchor = _caret;
        Show();
    }

    internal void Take(Input input)
    {
        _sinceMove = 0;
        // Control together with Alt is how many keyboards write their third signs.
        var isCommand = input.IsDown(Key.Control) && !input.IsDown(Key.Alt);
        var typed = string.Concat(input.Text.Where(c => !char.IsControl(c)));
        if (typed.Length > 0 && !isCommand)
            Insert(typed);
        foreach (var key in input.TypedKeys)
            Take(key, input, isCommand);
        Show();
    }

    protected override void OnCreated() => Show();

    protected override void OnPointerDown(Pointer pointer)
    {
        if (!IsUsable)
            return;

        TakeFocus();
        _caret = _anchor = IndexAt(pointer.Position);
        _sinceMove = 0;
        Show();
    }

    protected override void OnDragged(Pointer pointer)
    {
        if (!HasFocus)
            return;

        _caret = IndexAt(pointer.Position);
        Show();
    }

    protected override void OnFrame(float delta)
    {
        base.OnFrame(delta);
        if (!HasFocus)
            return;

        _sinceMove += Object.Runtime.Clock.UnscaledDelta;
        Caret.Enabled = _sinceMove % (2 * BLINK) < BLINK;
    }

    protected override void OnSwitchedOff() => Leave();

    protected override void OnUsableChanged(bool usable)
    {
        if (!usable)
            Leave();
    }

    private void Take(Key key, Input input, bool command)
    {
        var extends = input.IsDown(Key.Shift);
        switch (key)
        {
            case Key.Left: Move(SelectionStart < SelectionEnd && !extends ? SelectionStart : Step(-1, command), extends); break;
            case Key.Right: Move(SelectionStart < SelectionEnd && !extends ? SelectionEnd : Step(1, command), extends); break;
            case Key.Home: Move(0, extends); break;
            case Key.End: Move(_text.Length, extends); break;
            case Key.Backspace: Delete(Step(-1, command)); break;
            case Key.Delete: Delete(Step(1, command)); break;
            case Key.A when command: (_anchor, _caret) = (0, _text.Length); break;
            case Key.C when command && !IsPassword && SelectionStart < SelectionEnd:
                input.Clipboard.Text = _text[SelectionStart..SelectionEnd];
                break;
            case Key.X when command && !IsPassword && SelectionStart < SelectionEnd:
                input.Clipboard.Text = _text[SelectionStart..SelectionEnd];
                Insert("");
                break;
            case Key.V when command: Insert(string.Concat(input.Clipboard.Text.Where(c => !char.IsControl(c)))); break;
            case Key.Enter when input.IsFresh(key): OnSubmitted?.Invoke(_text); break;
            case Key.Escape: Leave(); break;
            case Key.Tab: Neighbour(extends ? -1 : 1)?.TakeFocus(); break;
        }
    }

    /// <summary>The field after or before this one on its canvas, all in a ring.</summary>
    private TextField? Neighbour(int way)
    {
        var fields = Object.FindAbove<Canvas>()?.Object.FindAll<TextField>().Where(f => f.IsUsable).ToList();
        return fields?[(fields.IndexOf(this) + way + fields.Count) % fields.Count];
    }

    private void Move(int to, bool extends)
    {
        _caret = to;
        if (!extends)
            _anchor = to;
    }

    /// <summary>The next place for the caret; signs that take two characters stay whole.</summary>
    private int Step(int way, bool byWord)
    {
        var at = _caret;
        do
        {
            at += way;
            if (at <= 0 || at >= _text.Length)
                return Math.Clamp(at, 0, _text.Length);
        }
        while (char.IsLowSurrogate(_text[at]) || (byWord && !(char.IsWhiteSpace(_text[at - 1]) && !char.IsWhiteSpace(_text[at]))));

        return at;
    }

    private void Delete(int to)
    {
        if (_caret == _anchor)
            _caret = to;
        if (_caret != _anchor)
            Insert("");
    }

    private void Insert(string typed)
    {
        var room = MaxLength - (_text.Length - (SelectionEnd - SelectionStart));
        if (typed.Length > room)
            typed = typed[..Math.Max(0, room)];
        var start = SelectionStart;
        _text = string.Concat(_text.AsSpan(0, start), typed, _text.AsSpan(SelectionEnd));
        _caret = _anchor = start + typed.Length;
        Changed();
    }

    private void Changed()
    {
        Show();
        OnChanged?.Invoke(_text);
    }

    private float WidthTo(int index)
    {
        var style = Label.Style;
        return Object.Runtime.Fonts[style.Font].Measure(Shown.AsSpan(0, index)) * style.Size;
    }

    private int IndexAt(Vector2 point)
    {
        var x = Label.Rect.ToLocal(point).X - Label.Rect.Rect.X;
        var index = 0;
        while (index < _text.Length && (WidthTo(index) + WidthTo(index + 1)) / 2 < x)
            index++;
        return index;
    }

    private void Show()
    {
        if (Object is null)
            return;

        Face.Picture = Object.Runtime.Pictures.Find(HasFocus ? "ui-field-active" : "ui-field");
        Label.Text = Shown;
        Hint.Enabled = _text.Length == 0;
        Caret.Enabled = HasFocus;
        Selection.Enabled = HasFocus && SelectionStart < SelectionEnd;

        // The text slides left as soon as the caret would leave the field.
        var room = ((UiRect)Label.Object.Parent!.Transform).Width - CARET_WIDTH;
        var caret = WidthTo(_caret);
        var slide = Math.Min(0, Math.Max(Label.Rect.AnchoredPosition.X, -caret));
        if (caret + slide > room)
            slide = room - caret;
        Label.Rect.AnchoredPosition = Label.Rect.AnchoredPosition with { X = slide };
        Caret.Rect.AnchoredPosition = Caret.Rect.AnchoredPosition with { X = slide + caret };
        Selection.Rect.AnchoredPosition = Selection.Rect.AnchoredPosition with { X = slide + WidthTo(SelectionStart) };
        Selection.Rect.Width = WidthTo(SelectionEnd) - WidthTo(SelectionStart);
    }
}
