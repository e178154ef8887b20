using System.Data;
using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Amberlea.Server;

/// <summary>
/// The server's one database. Statements are written as interpolated texts, whose values are always passed as parameters.
/// </summary>
internal sealed class Database : IDisposable
{
    /// <summary>A path for one that is gone when it is closed.</summary>
    public const string IN_MEMORY = ":memory:";

    private readonly SqliteConnection _connection;
    private readonly Lock _lock = new();
    private bool _mustForget;

    /// <param name="steps">How many steps of the schema to take; all without it.</param>
    public Database(string path, int? steps = null)
    {
        if (path != IN_MEMORY)
            MakePrivate(path);
        _connection = new(new SqliteConnectionStringBuilder { DataSource = path, ForeignKeys = true, Pooling = false }.ToString());
        _connection.Open();
        _connection.CreateFunction<string, string>("hash", Secrets.Hash, isDeterministic: true);
        Run($"PRAGMA journal_mode = WAL");
        Run($"PRAGMA synchronous = NORMAL");
        Run($"PRAGMA secure_delete = ON");
        Migrate(steps ?? Schema.STEPS.Count);
    }

    /// <summary>Something was erased, and can still be read in what was written before.</summary>
    public event Action? OnErased;

    /// <summary>The database with all that stands beside it while it is open.</summary>
    public static string[] FilesOf(string path) => [path, path + "-wal", path + "-shm", path + "-journal"];

    /// <summary>Does all of the work or, when it throws, nothing of it. One piece of work at a time.</summary>
    public T InTransaction<T>(Func<T> work)
    {
        lock (_lock)
        {
            using var transaction = _connection.BeginTransaction();
            var result = work();
            transaction.Commit();
            if (_mustForget)
                Forget();
            return result;
        }
    }

    /// <summary>Has the end of this transaction also clear away what is deleted in it, down to the last byte.</summary>
    public void ForgetDeleted() => _mustForget = true;

    /// <returns>The number of rows that changed.</returns>
    public int Run(FormattableString sql)
    {
        using var command = Command(sql);
        return command.ExecuteNonQuery();
    }

    /// <summary>Adds a row and returns its number.</summary>
    public long Insert(FormattableString sql)
    {
        Run(sql);
        return Value<long>($"SELECT last_insert_rowid()");
    }

    public List<T> List<T>(FormattableString sql, Func<IDataRecord, T> read)
    {
        using var command = Command(sql);
        using var reader = command.ExecuteReader();
        List<T> rows = [];
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    /// <returns>The first column of the first row, or the type's empty value.</returns>
    public T? Value<T>(FormattableString sql)
    {
        using var command = Command(sql);
        return command.ExecuteScalar() is { } value and not DBNull
            ? (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture)
            : default;
    }

    /// <summary>Lets the work that runs come to its end.</summary>
    public void Dispose()
    {
        lock (_lock)
            _connection.Dispose();
    }

    /// <summary>The files that are made beside the database take over its rights.</summary>
    private static void MakePrivate(string path)
    {
        if (!File.Exists(path))
            Engine.SafeFile.Write(path, [], isSecret: true);
        Array.ForEach(FilesOf(path), Engine.SafeFile.MakePrivate);
    }

    private SqliteCommand Command(FormattableString sql)
    {
        var command = _connection.CreateCommand();
        var names = new object[sql.ArgumentCount];
        for (var i = 0; i < names.Length; i++)
        {
            names[i] = $"@p{i}";
            command.Parameters.AddWithValue($"@p{i}", sql.GetArgument(i) ?? DBNull.Value);
        }

        // Only names of parameters are put into the text.
#pragma warning disable CA2100
        command.CommandText = string.Format(CultureInfo.InvariantCulture, sql.Format, names);
#pragma warning restore CA2100
        return command;
    }

    private void Forget()
    {
        _mustForget = false;
        Run($"PRAGMA wal_checkpoint(TRUNCATE)");
        OnErased?.Invoke();
    }

    private void Migrate(int steps)
    {
        var first = Value<int>($"PRAGMA user_version");
        for (var version = first; version < steps; version++)
        {
            var step = Schema.STEPS[version] + $"PRAGMA user_version = {version + 1};";
            InTransaction(() => Run(System.Runtime.CompilerServices.FormattableStringFactory.Create(step)));
        }

        if (first > 0 && first < steps)
            ForgetLongDeleted();
    }

    /// <summary>Older versions left in the file whatever they deleted.</summary>
    private void ForgetLongDeleted()
    {
        try
        {
            Run($"VACUUM");
        }
        catch (SqliteException exception)
        {
            Engine.Log.Warning($"The database can't be written anew. {exception.Message}");
        }
    }
}
