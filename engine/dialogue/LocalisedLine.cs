using System.Buffers;

namespace Engine;

/// <summary>A spoken line in the player's language.</summary>
/// <param name="RawText">"Speaker: text", or the text alone.</param>
public sealed record LocalisedLine(string LineID, string RawText)
{
    private const int LONGEST_NAME = 40;

    private static readonly SearchValues<char> NOT_IN_NAMES = SearchValues.Create(".,!?<\"");

    private readonly int _colon = FindColon(RawText);

    /// <summary>Who speaks; nothing if the text names nobody.</summary>
    public string? CharacterName => _colon > 0 ? RawText[.._colon].Trim() : null;

    public string TextWithoutCharacterName => _colon > 0 ? RawText[(_colon + 1)..].TrimStart() : RawText;

    private static int FindColon(string text)
    {
        var colon = text.AsSpan().IndexOfAny(':', '：');
        return colon is > 0 and <= LONGEST_NAME && text.AsSpan(0, colon).IndexOfAny(NOT_IN_NAMES) < 0 ? colon : -1;
    }
}

/// <summary>Gives the lines of a script in the player's language.</summary>
public abstract class LineProvider : Component
{
    public abstract string LocaleCode { get; }

    public abstract LocalisedLine GetLocalizedLine(DialogueSpeech line);
}
