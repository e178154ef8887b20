using System.Globalization;

namespace Amberlea.ContentBuild.Tables;

/// <summary>A table that people edit: tabs between the cells, the columns' names in the first line.</summary>
public sealed class Table
{
    private readonly Dictionary<string, Row> _byKey = new(StringComparer.OrdinalIgnoreCase);

    private Table(string file, string[] columns, string[][] rows)
    {
        File = file;
        Columns = columns;
        Rows = [.. rows.Select((cells, i) => new Row(this, i + 2, cells))];
    }

    /// <summary>As an error message names it.</summary>
    public string File { get; }

    public IReadOnlyList<string> Columns { get; }

    public IReadOnlyList<Row> Rows { get; }

    public static Table Read(ContentTree content, string source) => Read(content.Source(source), content.NameOf(content.Source(source)));

    public static Table Read(string path, string name)
    {
        var lines = System.IO.File.ReadAllText(path).TrimEnd('\n').Split('\n').Select(line => line.TrimEnd('\r').Split('\t')).ToArray();
        for (var i = 1; i < lines.Length; i++)
        {
            if (lines[i].Length != lines[0].Length)
                throw new ContentException($"{name} line {i + 1}", $"{lines[i].Length} cells stand under {lines[0].Length} columns.");
        }

        return new Table(name, lines[0], lines[1..]);
    }

    /// <summary>Lets rows be found by what stands in a column; a second row with the same text is a fault.</summary>
    internal void Index(string column, Faults faults)
    {
        foreach (var row in Rows)
        {
            if (!_byKey.TryAdd(row[column], row))
                faults.Add(row, $"{row[column]} stands here a second time.");
        }
    }

    public bool Has(string key) => _byKey.ContainsKey(key);

    public Row? Find(string key) => _byKey.GetValueOrDefault(key);

    public Row this[string key] => _byKey[key];

    internal int IndexOf(string column) => ((string[])Columns).AsSpan().IndexOf(column);
}

/// <summary>One line of a <see cref="Table"/>. Its cells are read by the names of their columns.</summary>
public sealed class Row(Table table, int line, string[] cells)
{
    public Table Table => table;

    /// <summary>Where it stands, as an error message names it.</summary>
    public string Place => $"{table.File} line {line}";

    public string this[string column] => table.IndexOf(column) is >= 0 and var i
        ? cells[i]
        : throw new ContentException(table.File, $"There is no column {column}.");

    public IReadOnlyList<string> Cells => cells;

    public bool Flag(string column) => this[column] == "TRUE";

    public int Whole(string column) =>
        int.TryParse(this[column], CultureInfo.InvariantCulture, out var number) ? number : throw Wrong(column, "is no whole number");

    /// <summary>An empty cell counts as 0.</summary>
    public double Number(string column) =>
        this[column].Length == 0 ? 0
        : double.TryParse(this[column], CultureInfo.InvariantCulture, out var number) ? number
        : throw Wrong(column, "is no number");

    /// <summary>What stands between the semicolons.</summary>
    public string[] List(string column) => this[column].Split(';', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>A cost, a reward or contents: "ITEM_HC:2;ITEM_XP:5".</summary>
    public IReadOnlyList<(string Item, int Amount)> Amounts(string column) => [.. List(column).Select(text =>
        text.Split(':') is [var item, var count] && int.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out var amount)
            && amount > 0
            ? (item, amount)
            : throw Wrong(column, $"holds \"{text}\", which is no amount of an item"))];

    private ContentException Wrong(string column, string what) => new(Place, $"{column} \"{this[column]}\" {what}.");
}
