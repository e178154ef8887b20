/*
 * Reads a source file of tab-separated text into rows whose cells are fetched by column name.
 * Table splits the file, and TableRow keeps its table and line number so that Wrong can name both
 * in the ContentException it builds for a bad row or cell.
 */
using System.Globalization;

namespace Amberlea.ContentBuild;

/// <summary>A table of tab-separated cells under one line of column names.</summary>
public sealed class Table
{
    public Table(ContentTree content, string source)
    {
        Name = content.NameOf(content.Source(source));
        var lines = File.ReadAllLines(content.Source(source));
        Columns = lines[0].Split('\t');
        Rows = [.. lines.Select((text, i) => (text, line: i + 1)).Skip(1).Where(l => l.text.Length > 0).Select(l => new TableRow(this, l.line, l.text.Split('\t')))];
    }

    public string Name { get; }

    public string[] Columns { get; }

    public IReadOnlyList<TableRow> Rows { get; }
}

/// <summary>One line of a table. Cells are asked for by their column's name.</summary>
public sealed class TableRow
{
    private readonly Table _table;
    private readonly int _line;
    private readonly string[] _cells;

    public TableRow(Table table, int line, string[] cells)
    {
        (_table, _line, _cells) = (table, line, cells);
        if (cells.Length > table.Columns.Length)
            throw Wrong($"has {cells.Length} cells, but there are {table.Columns.Length} columns");
    }

    /// <summary>A cell's text; empty where the line ends before it.</summary>
    public string this[string column]
    {
        get
        {
            var at = Array.IndexOf(_table.Columns, column);
            // With five columns and three cells the last two read as "", while a column the table
            // does not have throws.
            return at < 0 ? throw Wrong($"needs a column \"{column}\"") : at < _cells.Length ? _cells[at] : "";
        }
    }

    public double Number(string column, double whenEmpty = 0) => this[column] is not { Length: > 0 } text
        ? whenEmpty
        : double.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw Wrong($"\"{text}\" in {column} is no number");

    public ContentException Wrong(string reason, Exception? cause = null) => new($"{_table.Name}, line {_line}", reason, cause);
}
