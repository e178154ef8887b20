using System.Runtime.CompilerServices;
using System.Security.Cryptography;
using Engine;
using Microsoft.Data.Sqlite;

namespace Amberlea.Server;

/// <summary>
/// A copy of the database as it was at the last start, for a server that nobody looks after. It brings the accounts back with their
/// numbers; the newer save on the player's device then wins by its own.
/// </summary>
internal static class DatabaseCopy
{
    /// <summary>All columns, and what they refer to, as one text.</summary>
    private const string COLUMNS =
        """
        SELECT group_concat(part) FROM (
            SELECT concat_ws(' ', t.name, c.name, c.type, c."notnull", c.dflt_value, c.pk) AS part
            FROM sqlite_schema AS t JOIN pragma_table_info(t.name) AS c WHERE t.type = 'table' AND t.name NOT LIKE 'sqlite%'
            UNION ALL
            SELECT concat_ws(' ', t.name, k."table", k."from", k.on_delete)
            FROM sqlite_schema AS t JOIN pragma_foreign_key_list(t.name) AS k WHERE t.type = 'table'
            ORDER BY part)
        """;

    /// <summary>Opens the database, or its copy if it is missing, empty, damaged or locked away, and makes a new copy.</summary>
    public static Database Open(string path)
    {
        var copy = path + ".copy";
        var isRestored = false;
        Array.ForEach(Database.FilesOf(path), SafeFile.Unlock);
        if (!Database.FilesOf(path).All(IsOpen) || !IsSound(path))
        {
            Array.ForEach(Database.FilesOf(path), SafeFile.PutAside);
            isRestored = IsSound(copy);
            if (isRestored)
                File.Copy(copy, path);
        }

        var data = new Database(path);
        if (isRestored)
            SkipLostNumbers(data);
        // Nobody maintains this server: if it keeps its player out, a wrong bit does.
        data.Run($"UPDATE players SET maintenance = 0 WHERE maintenance <> 0");
        data.Run($"UPDATE games SET maintenance = 0, reset = 0 WHERE maintenance <> 0 OR reset <> 0");
        data.OnErased += () => Renew(copy, path, [copy, .. Database.FilesOf(path).Select(SafeFile.Aside)]);
        Renew(copy, path, []);
        return data;
    }

    /// <summary>Copies a database while it may be in use. An older copy gives way only to one that is whole.</summary>
    public static void Write(string copy, string path)
    {
        if (!File.Exists(path) || Path.GetFullPath(copy) == Path.GetFullPath(path))
            throw new IOException($"{path} can't be copied to {copy}.");

        using var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = path, Mode = SqliteOpenMode.ReadWrite, Pooling = false }.ToString());
        connection.Open();
        var unfinished = copy + ".new";
        SafeFile.Write(unfinished, [], isSecret: true);
        using var command = connection.CreateCommand();
        command.CommandText = "VACUUM INTO $copy";
        command.Parameters.AddWithValue("$copy", unfinished);
        command.ExecuteNonQuery();
        SafeFile.Replace(copy, unfinished);
    }

    /// <param name="outdated">Files that must go in any case.</param>
    private static void Renew(string copy, string path, string[] outdated)
    {
        try
        {
            Array.ForEach(outdated, SafeFile.Delete);
            Write(copy, path);
        }
        catch (Exception exception) when (exception is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The database can't be copied, so its older copy stays. {exception.Message}");
        }
    }

    /// <summary>
    /// The copy knows nothing of the players and mails that came after it. Their numbers still stand on devices, so nobody else may get
    /// them.
    /// </summary>
    private static void SkipLostNumbers(Database data)
    {
        const int MOST_LOST = 1000;
        data.Run(
            $"""
             INSERT INTO sqlite_sequence (name, seq) SELECT name, 0 FROM sqlite_schema
             WHERE sql LIKE '%AUTOINCREMENT%' AND name NOT IN (SELECT name FROM sqlite_sequence)
             """);
        data.Run($"UPDATE sqlite_sequence SET seq = seq + {RandomNumberGenerator.GetInt32(MOST_LOST, 100 * MOST_LOST)}");
    }

    /// <summary>Whether the game may read and write there. Another user, or a folder in the file's place, can be in the way.</summary>
    private static bool IsOpen(string path)
    {
        try
        {
            if (Path.Exists(path))
                File.OpenHandle(path, access: FileAccess.ReadWrite, share: FileShare.ReadWrite).Dispose();
            return true;
        }
        catch (UnauthorizedAccessException)
        {
            return false;
        }
    }

    private static bool IsSound(string path)
    {
        const int UNKNOWN_WORD = 1, CORRUPT = 11, NOT_A_DATABASE = 26;
        if (!File.Exists(path))
            return false;

        try
        {
            var source = new SqliteConnectionStringBuilder { DataSource = path, Pooling = false };
            using var connection = new SqliteConnection(source.ToString());
            connection.Open();
            using var check = connection.CreateCommand();
            check.CommandText = "SELECT user_version FROM pragma_integrity_check, pragma_user_version WHERE integrity_check = 'ok'";
            if (check.ExecuteScalar() is not (long version and > 0))
                return false;

            // The check above doesn't read the names in the schema. What a newer build has added can't be judged.
            check.CommandText = COLUMNS;
            if (version > Schema.STEPS.Count)
                return true;

            using var sample = new Database(Database.IN_MEMORY, (int)version);
            return check.ExecuteScalar() as string == sample.Value<string>(FormattableStringFactory.Create(COLUMNS));
        }
        catch (SqliteException exception) when (exception.SqliteErrorCode is UNKNOWN_WORD or CORRUPT or NOT_A_DATABASE)
        {
            return false;
        }
    }
}
