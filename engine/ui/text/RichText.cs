/*
 * Turns marked-up text into the characters to show and a list of stretches with one look each. Add
 * copies text and hands what stands between brackets to TryTag, which opens or closes a look; Turn
 * ends the running stretch before the look changes. Read and Plain must call EndStretch once more
 * at the end, or the last stretch would be missing. Stretches lie in order and without gaps, and
 * they count positions in Shown, not in the source; TextFlow relies on both.
 */
using System.Text;

namespace Engine;

/// <summary>How a stretch of text differs from its label's style.</summary>
internal readonly record struct TextLook(
    Color? Color = null, bool IsStruck = false, bool IsUnderlined = false, string? Font = null, string? Link = null, float Scale = 1)
{
    /// <summary>
    /// The scale has to be passed: new() without arguments would give a zeroed struct, with a Scale
    /// of 0.
    /// </summary>
    public static TextLook Plain { get; } = new(Scale: 1);
}

/// <summary>A stretch of text with one look.</summary>
internal readonly record struct TextStretch(int Start, int End, TextLook Look);

/// <summary>
/// Text with markup in it: color, s, u, b, font, size (in percent), link, style and br. What is no such tag stays as text.
/// </summary>
internal sealed class RichText
{
    private readonly StringBuilder _shown = new();
    private readonly List<TextStretch> _stretches = [];
    /// <summary>
    /// Tags not yet closed, the innermost last, each with the look that held before it, so closing
    /// one simply brings that look back.
    /// </summary>
    private readonly List<(string Name, TextLook Before)> _open = [];
    private readonly StyleSheet? _sheet;
    private TextLook _look = TextLook.Plain;
    private int _start;

    private RichText(StyleSheet? sheet) => _sheet = sheet;

    /// <summary>What is left when the markup is taken away.</summary>
    public string Shown { get; private set; } = "";

    public IReadOnlyList<TextStretch> Stretches => _stretches;

    public static RichText Read(string source, StyleSheet? sheet)
    {
        var text = new RichText(sheet);
        text.Add(source);
        text.EndStretch();
        text.Shown = text._shown.ToString();
        return text;
    }

    public static RichText Plain(string source)
    {
        var text = new RichText(null);
        text.Append(source);
        text.EndStretch();
        text.Shown = text._shown.ToString();
        return text;
    }

    private void Add(ReadOnlySpan<char> source)
    {
        while (source.Length > 0)
        {
            var begin = source.IndexOf('<');
            var end = begin < 0 ? -1 : source[begin..].IndexOf('>');
            // With no closing bracket ahead nothing more can be a tag, so the rest is text.
            if (end < 0)
            {
                Append(source);
                return;
            }

            Append(source[..begin]);
            if (!TryTag(source[(begin + 1)..(begin + end)]))
            {
                // A lone bracket: the tag may begin at a later one.
                Append("<");
                source = source[(begin + 1)..];
                continue;
            }

            source = source[(begin + end + 1)..];
        }
    }

    private void Append(ReadOnlySpan<char> text)
    {
        foreach (var character in text)
        {
            // Leaves only \n of a \r\n pair, as that alone ends a line in TextFlow.
            if (character != '\r')
                _shown.Append(character);
        }
    }

    /// <summary>
    /// Returns false for what is no tag, such as size=120 without its percent sign, and Add then
    /// shows it. A new look builds on the current one, but a size replaces the outer size: 150%
    /// within 200% gives 1.5, not 3.
    /// </summary>
    private bool TryTag(ReadOnlySpan<char> tag)
    {
        if (tag is "br" or "br/" or "br /")
        {
            _shown.Append('\n');
            return true;
        }

        if (tag is ['/', .. var ended])
            return TryEnd(ended.ToString());

        var split = tag.IndexOf('=');
        var name = split < 0 ? tag : tag[..split];
        var value = split < 0 ? [] : tag[(split + 1)..].Trim('"');
        var look = _look;
        switch (name)
        {
            case "color" when TryColor(value, out var color): look = look with { Color = color }; break;
            case "s" when split < 0: look = look with { IsStruck = true }; break;
            case "u" when split < 0: look = look with { IsUnderlined = true }; break;
            case "b" when split < 0: look = look with { Font = "Fredoka-Bold" }; break;
            case "font" when value.Length > 0: look = look with { Font = value.ToString() }; break;
            case "link" when value.Length > 0: look = look with { Link = value.ToString() }; break;
            case "size" when value is [.. var percent, '%'] && int.TryParse(percent, out var size):
                look = look with { Scale = size / 100f };
                break;
            case "style" when _sheet?.Find(value.ToString()) is { } markup:
                // The markup is read as if it stood here. Tags it leaves open are then dropped
                // from the list while their look stays, so a single closing style tag finds this
                // entry and restores the look from before.
                _open.Add(("style", _look));
                var depth = _open.Count;
                Add(markup);
                _open.RemoveRange(depth, _open.Count - depth);
                return true;
            default: return false;
        }

        _open.Add((name.ToString(), _look));
        Turn(look);
        return true;
    }

    private bool TryEnd(string name)
    {
        // Closing a tag also closes those opened after it: after b and u, a closing b ends both. A
        // closing u that follows finds nothing open but is still swallowed, as its name is known.
        var index = _open.FindLastIndex(o => o.Name == name);
        if (index < 0)
            return name is "color" or "s" or "u" or "b" or "font" or "link" or "size" or "style";

        Turn(_open[index].Before);
        _open.RemoveRange(index, _open.Count - index);
        return true;
    }

    private void Turn(TextLook look)
    {
        if (look == _look)
            return;

        EndStretch();
        _look = look;
    }

    private void EndStretch()
    {
        // Tags without text between them leave no empty stretch.
        if (_shown.Length > _start)
            _stretches.Add(new(_start, _shown.Length, _look));
        _start = _shown.Length;
    }

    private static bool TryColor(ReadOnlySpan<char> value, out Color color)
    {
        string? hex = value switch
        {
            "red" => "#FF0000",
            "green" => "#008000",
            "blue" => "#0000FF",
            "white" => "#FFFFFF",
            "black" => "#000000",
            "yellow" => "#FFEB04",
            "orange" => "#FF8000",
            "purple" => "#A020F0",
            "grey" => "#808080",
            _ => null,
        };
        // Color names match in lower case only. Anything else must be readable as hex, or the tag
        // stays as text.
        return Color.TryHex(hex ?? value, out color);
    }
}
