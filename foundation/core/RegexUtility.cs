using System.Text.RegularExpressions;

namespace Quillon.Keystrand.Utilities;

public static partial class RegexUtility
{
    /// <summary>Whether the whole text has the form of an e-mail address.</summary>
    public static bool IsValidEmailString(string text) => Email().IsMatch(text);

    [GeneratedRegex(
        """^("[^"]+"|[a-z0-9!#$%&'*+/=?^_`{|}~-]+(\.[a-z0-9!#$%&'*+/=?^_`{|}~-]+)*)@\w[\w.-]*[a-z0-9]\.[a-z]{2,}\z""",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Email();
}
