/*
 * Lays rich text out in lines for a given width and font size. Fill breaks each line as late as it
 * can, and for a balanced style may start over with narrower rooms. FindBreak picks the end of a
 * line; AddLine then measures it, adds its pieces and lets Size grow. Every Fill replaces the
 * pieces, size, line count and IsTorn, so results last only until the next one.
 */
using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>
/// A part of a line that is written at once. x runs from the left edge of the text, y from its upper edge down to the base line.
/// </summary>
internal readonly record struct TextPiece(int Start, int End, Font Font, float Size, float X, float Y, float Width, TextLook Look);

/// <summary>Text broken into lines and pieces for a certain width.</summary>
internal sealed class TextFlow(Fonts fonts)
{
    /// <summary>
    /// FindBreak sums single glyphs while AddLine measures whole pieces, so their widths may differ
    /// by rounding. Without this slack, text could break again in the very room it was measured
    /// for.
    /// </summary>
    private const float WIDTH_TOLERANCE = 0.01f;
    private const int MOST_BALANCED_LINES = 6;

    private readonly List<TextPiece> _pieces = [];
    private int _lineStart;

    public IReadOnlyList<TextPiece> Pieces => _pieces;

    public Vector2 Size { get; private set; }

    public int LineCount { get; private set; }

    /// <summary>Some word was too long for a line.</summary>
    public bool IsTorn { get; private set; }

    public void Fill(RichText text, TextStyle style, float size, float width)
    {
        // The first pass finds the line count, which decides whether balancing is worthwhile: one
        // line has nothing to balance, and the limit counts the lines of all paragraphs together.
        BreakInto(width, text, style, size, isBalanced: false);
        if (style.IsBalanced && LineCount is > 1 and <= MOST_BALANCED_LINES && !IsTorn)
            BreakInto(width, text, style, size, isBalanced: true);
    }

    /// <summary>Moves each line to its side of the room.</summary>
    public float Indent(int piece, float align)
    {
        // The pieces of a line share the same Y, so the last of them gives the line's end. If the
        // text is 200 wide and the line ends at 150, an align of 0.5 moves it by 25.
        var last = piece;
        while (last + 1 < _pieces.Count && _pieces[last + 1].Y == _pieces[piece].Y)
            last++;
        return (Size.X - (_pieces[last].X + _pieces[last].Width)) * align;
    }

    private void BreakInto(float width, RichText text, TextStyle style, float size, bool isBalanced)
    {
        _pieces.Clear();
        (LineCount, Size, IsTorn) = (0, Vector2.Zero, false);
        if (text.Shown.Length == 0)
            return;

        var room = style.Wraps ? width : float.PositiveInfinity;
        var lineRoom = room;
        // The end itself is a valid start, so text that ends in a line break gets an empty last
        // line: "a\n" has two.
        for (var start = 0; start <= text.Shown.Length;)
        {
            if (isBalanced && (start == 0 || text.Shown[start - 1] == '\n'))
                lineRoom = Balance(text, style, size, start, room);
            var (end, next) = FindBreak(text, style, size, start, lineRoom);
            AddLine(text, style, size, start, end);
            start = next;
        }
    }

    /// <summary>The narrowest room in which a paragraph has as many lines.</summary>
    private float Balance(RichText text, TextStyle style, float size, int start, float room)
    {
        var count = CountLines(text, style, size, start, room);
        // Also keeps an endless room out of the search below, since without wrapping each
        // paragraph is one line.
        if (count == 1)
            return room;

        // The wide bound always keeps the line count with no word torn, so it can be returned at
        // any time. For a room of 400 at size 32 the range shrinks from 200 to 6.25 in five
        // halvings.
        var (tooNarrow, wide) = (room / 2, room);
        while (wide - tooNarrow > size / 4)
        {
            var middle = (tooNarrow + wide) / 2;
            if (CountLines(text, style, size, start, middle) > count || IsTorn)
                tooNarrow = middle;
            else
                wide = middle;
            // FindBreak sets this during trials too. Nothing is lost by clearing it, as balancing
            // starts only after a pass that tore no word.
            IsTorn = false;
        }

        return wide;
    }

    /// <summary>Counts the lines of the paragraph that begins there.</summary>
    private int CountLines(RichText text, TextStyle style, float size, int start, float room)
    {
        for (var count = 1; ; count++)
        {
            (var end, start) = FindBreak(text, style, size, start, room);
            if (end == text.Shown.Length || text.Shown[end] == '\n')
                return count;
        }
    }

    /// <summary>Finds where a line ends and the next one begins. After the last line the next one lies behind the text.</summary>
    private (int End, int Next) FindBreak(RichText text, TextStyle style, float size, int start, float room)
    {
        var shown = text.Shown;
        var (x, before, beforeFont) = (0f, -1, (Font?)null);
        var (lastEnd, lastNext) = (-1, -1);
        var stretch = 0;
        for (var i = start; i < shown.Length;)
        {
            if (shown[i] == '\n')
                return (i, i + 1);

            Rune.DecodeFromUtf16(shown.AsSpan(i), out var rune, out var length);
            // Works without a bounds check because the stretches cover all shown characters.
            while (text.Stretches[stretch].End <= i)
                stretch++;
            var look = text.Stretches[stretch].Look;
            var font = FontOf(style, look, rune.Value);
            var glyph = font.Glyph(rune.Value);
            // A no-break space counts as white space in Unicode but must hold its neighbours
            // together.
            var isBlank = Rune.IsWhiteSpace(rune) && rune.Value != 0xA0;
            if (isBlank)
                (lastEnd, lastNext) = (i, i + length);
            else if (i > start && CanBreakBefore(shown, i, rune))
                (lastEnd, lastNext) = (i, i);

            // Kerning holds only between glyphs of the same font.
            if (before >= 0 && font == beforeFont)
                x += font.Kerning(before, glyph) * size * look.Scale;
            x += font.Advance(glyph) * size * look.Scale;
            (before, beforeFont) = (glyph, font);
            // A blank may hang over the edge, as AddLine cuts it off at the end of a line.
            if (x > room + WIDTH_TOLERANCE && !isBlank)
            {
                if (lastEnd > start)
                    return (lastEnd, lastNext);

                IsTorn = true;
                // A torn line takes at least one character, even in a room too narrow for it;
                // otherwise BreakInto would never advance.
                return i > start ? (i, i) : (i + length, i + length);
            }

            i += length;
        }

        return (shown.Length, shown.Length + 1);
    }

    /// <summary>Texts without blanks may be broken between any two of their signs, but not before closing ones.</summary>
    private static bool CanBreakBefore(string shown, int index, Rune rune)
    {
        const int FIRST_EASTERN = 0x2E80;
        var before = shown[index - 1];
        if (before is '-' or '\u2013' or '\u2014' or '\u200B')
            return true;

        // Characters of two UTF-16 units, such as most emoji, pass this test on either side, since
        // their second unit also lies above the limit.
        return (rune.Value >= FIRST_EASTERN || before >= FIRST_EASTERN)
            && !"、。，．！？：；）」』】〉》’”ーっゃゅょッャュョ,.!?:;)".Contains(rune.ToString(), StringComparison.Ordinal)
            && !"（「『【〈《‘“(".Contains(before);
    }

    private void AddLine(RichText text, TextStyle style, float size, int start, int end)
    {
        _lineStart = _pieces.Count;
        // Trailing blanks would count as width and shift lines that are centred or aligned to the
        // right.
        while (end > start && char.IsWhiteSpace(text.Shown[end - 1]))
            end--;

        var x = 0f;
        foreach (var stretch in text.Stretches)
        {
            var (from, to) = (Math.Max(start, stretch.Start), Math.Min(end, stretch.End));
            while (from < to)
            {
                // A stretch is split further wherever a missing character needs a substitute font,
                // as a piece is written with one font.
                Rune.DecodeFromUtf16(text.Shown.AsSpan(from), out var first, out _);
                var font = FontOf(style, stretch.Look, first.Value);
                var pieceEnd = from;
                while (pieceEnd < to)
                {
                    Rune.DecodeFromUtf16(text.Shown.AsSpan(pieceEnd), out var rune, out var length);
                    if (FontOf(style, stretch.Look, rune.Value) != font)
                        break;
                    pieceEnd += length;
                }

                var pieceSize = size * stretch.Look.Scale;
                var width = font.Measure(text.Shown.AsSpan(from, pieceEnd - from)) * pieceSize;
                _pieces.Add(new(from, pieceEnd, font, pieceSize, x, 0, width, stretch.Look));
                x += width;
                from = pieceEnd;
            }
        }

        var main = fonts[style.Font];
        var (ascent, height) = (main.Ascent * size, main.LineHeight * size);
        // Heights come from the style's font even for pieces in another one, so substitutes don't
        // move the lines. Larger pieces raise the line, smaller ones never lower it, and an empty
        // line keeps its full height.
        for (var i = _lineStart; i < _pieces.Count; i++)
        {
            ascent = Math.Max(ascent, main.Ascent * _pieces[i].Size);
            height = Math.Max(height, main.LineHeight * _pieces[i].Size);
        }

        // Extra spacing goes between lines only, not above the first: with a height of 36 and a
        // LineHeight of 1.2, two lines take 36 + 7.2 + 36 = 79.2.
        var top = LineCount == 0 ? 0 : Size.Y + (height * (style.LineHeight - 1));
        // The base line is known only after the tallest piece, so Y was 0 until now.
        for (var i = _lineStart; i < _pieces.Count; i++)
            _pieces[i] = _pieces[i] with { Y = top + ascent };
        Size = new(Math.Max(Size.X, x), top + height);
        LineCount++;
    }

    private Font FontOf(TextStyle style, TextLook look, int character)
    {
        var font = fonts[look.Font ?? style.Font];
        // Control characters such as tabs stay in the font even if it lacks them, so they don't
        // split a piece.
        return font.Has(character) || character < ' ' ? font : fonts.Substitute(character) ?? font;
    }
}
