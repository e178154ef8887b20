/*
 * Turns the server's arguments into a dictionary of settings and writes the help text, both from
 * one table of known names. The start of the program asks for help first, and otherwise lays the
 * result of Read over the environment's variables. A name outside the table is refused, so a new
 * setting has to be entered there before it can be given.
 */
namespace Amberlea.Server;

/// <summary>The settings that a keeper can give: "--name value" or "--name=value".</summary>
internal static class CommandLine
{
    /// <summary>
    /// Names stand in lower case with dashes, as Read compares them in that form.
    /// </summary>
    private static readonly (string Name, string Meaning)[] SETTINGS =
    [
        ("address", "where it listens, http://localhost:5080 without it"),
        ("public-address", "where players reach it, if that differs"),
        ("data", "folder of the database, the outbox and the downloadable content"),
        ("backup", "the file for a backup, in place of a start"),
        ("oauth-id", "the game's identity for sign-in with a maker account"),
        ("oauth-secret", "the secret that belongs to it"),
        ("admin-key", "opens /admin/... to whoever sends it as X-Admin-Key"),
        ("publication", "a JSON file to publish at each start"),
        ("smtp-host", "the mail server for sign-in links"),
        ("smtp-port", "its port, 25 without it"),
        ("smtp-from", "the sender of those mails"),
    ];

    public static string Help =>
        $"""
         dotnet run --project server -- [settings]

         {string.Join('\n', SETTINGS.Select(setting => $"  --{setting.Name,-16}{setting.Meaning}"))}

         They can also come from the environment, such as AMBERLEA_ADMIN_KEY for --admin-key.
         """;

    public static bool AsksForHelp(string[] arguments) => arguments.Any(argument => argument is "--help" or "-h");

    /// <exception cref="FormatException">There is no such setting, or it has no value.</exception>
    public static Dictionary<string, string?> Read(string[] arguments)
    {
        Dictionary<string, string?> settings = [];
        for (var i = 0; i < arguments.Length; i++)
        {
            // Only the first "=" divides, so "--oauth-secret=a=b" gives the value "a=b".
            var (argument, value) = arguments[i].Split('=', 2) is [var left, var right] ? (left, right) : (arguments[i], null);

            // "/name value" and "name=value" are usual elsewhere.
            var name = argument.StartsWith("--", StringComparison.Ordinal) ? argument[2..]
                : argument.StartsWith('/') ? argument[1..]
                : value is null ? ""
                : argument;
            // "--Public_Address" becomes "public-address". A bare word without "=" has become an
            // empty name here and matches nothing.
            name = name.Replace('_', '-').ToLowerInvariant();
            if (!SETTINGS.Any(setting => setting.Name == name))
                throw new FormatException($"There is no setting \"{argument}\". --help lists them.");
            // Without "=" the next argument is the value, and the increment also keeps the loop
            // from reading it as a name.
            if (value is null && ++i == arguments.Length)
                throw new FormatException($"{argument} needs a value.");

            // Of a setting given twice the last value stays.
            settings[name] = value ?? arguments[i];
        }

        return settings;
    }
}
