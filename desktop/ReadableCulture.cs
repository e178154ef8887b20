using System.Globalization;

namespace Amberlea.Desktop;

/// <summary>How numbers and dates are written: as the player's system does it, unless the game's fonts lack its signs.</summary>
internal static class ReadableCulture
{
    private const char LAST_LATIN_LETTER = '\u024F';
    private const char MINUS = '\u2212';

    public static CultureInfo Of(CultureInfo system)
    {
        var evening = new DateTime(2026, 12, 31, 20, 0, 0);
        var sample = string.Create(system, $"{-1234.5:N} {evening:g} {evening:h tt}");
        return sample.All(sign => sign is <= LAST_LATIN_LETTER or MINUS || char.IsWhiteSpace(sign)) ? system : CultureInfo.InvariantCulture;
    }
}
