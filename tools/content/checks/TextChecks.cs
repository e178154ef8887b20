using System.Buffers;
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Texts keep to the signs that every font and every reader of files takes.</summary>
internal static class TextChecks
{
    private static readonly SearchValues<char> UNWANTED = SearchValues.Create("‘’“”「」–—|");
    private static readonly SearchValues<char> BRACES = SearchValues.Create("{}");

    /// <summary>Curved quotes and the like are missing in some fonts.</summary>
    public static void CheckSigns(string text, string place, Faults faults)
    {
        if (text.AsSpan().ContainsAny(UNWANTED))
            faults.Add(place, $"\"{text}\" has a curved quote, a long dash or a bar.");
    }

    public static void Run(ContentTables tables, Faults faults)
    {
        foreach (var row in tables.All.SelectMany(table => table.Rows))
        {
            foreach (var cell in row.Cells)
            {
                CheckSigns(cell, row.Place, faults);
                faults.AddIf(cell.AsSpan().ContainsAny(BRACES), row, $"\"{cell}\" has a brace: it would be taken for an argument.");
                faults.AddIf(cell != cell.Trim(), row, $"\"{cell}\" begins or ends with a blank.");
            }
        }
    }
}
