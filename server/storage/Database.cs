using System.Data;
using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Amberlea.Server;

/// <summary>
/// The server's one database. Statements are written as interpolated texts, whose values are always passed as parameters.
/// </summary>
internal sealed class Database : IDisposable
{
    private readonly SqliteConnection _connection;
    private readonly Lock _lock = new();

    public Database(string path)
    {
        _connection = new(new SqliteConnectionStringBuilder { DataSource = path, ForeignKeys = true, Pooling = false }.ToString());
        _connection.Open();
        _connection.CreateFunction<string, string>("hash", Secrets.Hash, isDeterministic: true);
        Run($"PRAGMA journal_mode = WAL");
        Run($"PRAGMA synchronous = NORMAL");
        Migrate();
    }

    /// <summary>Does all of the work or, when it throws, nothing of it. One piece of work at a time.</summary>
    public T InTransaction<T>(Func<T> work)
    {
        lock (_lock)
        {
            using var transaction = _connection.BeginTransaction();
            var result = work();
            transaction.Commit();
            return result;
        }
    }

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

    private void Migrate()
    {
        for (var version = Value<int>($"PRAGMA user_version"); version < Schema.STEPS.Count; version++)
        {
            var step = Schema.STEPS[version] + $"PRAGMA user_version = {version + 1};";
            InTransaction(() => Run(System.Runtime.CompilerServices.FormattableStringFactory.Create(step)));
        }
    }
}
