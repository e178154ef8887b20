using System.Text.RegularExpressions;

namespace Quillon.Keystrand.Utilities;

public static partial class RegexUtility
{
    /// <summary>Whether a text has the form of an e-mail address. The part before the "@" may be quoted, and may be missing.</summary>
    public static bool IsValidEmailString(string text) => Email().IsMatch(text);

    [GeneratedRegex(
        """^(?!\.)("([^"\r\\]|\\["\r\\])*"|([-a-z0-9!#$%&'*+/=?^_`{|}~]|(?<!\.)\.)*)(?<!\.)@[a-z0-9][\w\.-]*[a-z0-9]\.[a-z][a-z\.]*[a-z]$""",
        RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Email();
}
