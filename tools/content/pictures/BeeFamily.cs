using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>The bees, one to a line of <c>bees.tsv</c>: the whole bee, its portraits, and the parts that its skeleton moves.</summary>
public static class BeeFamily
{
    private static readonly string[] PARTS = ["Girth", "Fur", "Head", "Hat", "Cloth", "Ramp", "Tool", "Eyes", "Extra"];

    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps, SketchBook sketches)
    {
        foreach (var row in Table.Read(content, "art/bees.tsv").Rows)
        {
            var key = row["Key"];
            var options = Options(row);
            Drawing Picture(string name, string part, Canvas canvas, string page, string at = "") =>
                Drawing.Of(row, name, "bees", canvas, page, ramps, art => sketches.Use(art, part, at, options));

            yield return Picture(key, "bee", Canvas.KINDS["bee"], "bee-icons") with { PartsPage = "bees" };
            yield return Picture("PORTRAIT_" + key, "bee-bust", Canvas.KINDS["item"], "portraits", "translate(0 59) scale(.92)");
            yield return Picture($"PORTRAIT_{key}_SMALL", "bee-bust", Canvas.KINDS["icon"], "portraits", "translate(0 29.5) scale(.46)");
        }
    }

    /// <summary>What the part <c>bee</c> needs to become this one.</summary>
    public static Dictionary<string, string> Options(Row row) => PARTS.ToDictionary(p => p.ToLowerInvariant(), p => row[p]);
}
