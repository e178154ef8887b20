using Microsoft.Data.Sqlite;

namespace Amberlea.Server;

/// <summary>
/// A copy of the database as it was at the last start, for a server that nobody looks after. It brings the accounts back with their
/// numbers; the newer save on the player's device then wins by its own.
/// </summary>
internal static class DatabaseCopy
{
    /// <summary>Opens the database, or its copy if it is missing, empty or damaged, and makes a new copy.</summary>
    public static Database Open(string path)
    {
        var copy = path + ".copy";
        if (!IsSound(path))
        {
            foreach (var file in new[] { path, path + "-wal", path + "-shm" }.Where(File.Exists))
                File.Move(file, file + ".damaged", overwrite: true);
            if (IsSound(copy))
                File.Copy(copy, path);
        }

        var data = new Database(path);
        try
        {
            var unfinished = copy + ".new";
            File.Delete(unfinished);
            data.Run($"VACUUM INTO {unfinished}");
            File.Move(unfinished, copy, overwrite: true);
        }
        catch (Exception exception) when (exception is SqliteException or IOException)
        {
            Engine.Log.Warning($"The database can't be copied, so its older copy stays. {exception.Message}");
        }

        return data;
    }

    private static bool IsSound(string path)
    {
        const int CORRUPT = 11, NOT_A_DATABASE = 26;
        if (!File.Exists(path))
            return false;

        try
        {
            var source = new SqliteConnectionStringBuilder { DataSource = path, Pooling = false };
            using var connection = new SqliteConnection(source.ToString());
            connection.Open();
            using var check = connection.CreateCommand();
            check.CommandText = "SELECT quick_check = 'ok' AND user_version > 0 FROM pragma_quick_check, pragma_user_version";
            return check.ExecuteScalar() is 1L;
        }
        catch (SqliteException exception) when (exception.SqliteErrorCode is CORRUPT or NOT_A_DATABASE)
        {
            return false;
        }
    }
}
