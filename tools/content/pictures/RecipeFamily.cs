/*
 * Draws one icon for each row of the recipe table: a sheet, and on it the sketch of what the
 * recipe makes, reduced to .58. The sheet has to be drawn first, or it would cover the result.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Recipes and plans as things that can be found: a sheet that shows what it makes.</summary>
public static class RecipeFamily
{
    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps, SketchBook sketches)
    {
        var canvas = Canvas.KINDS["item"] with { Scale = 1 };
        // A result may be an upgrade token, which is shown by the sketch its icon names; any other
        // result is looked up under its own ID.
        var upgrades = Table.Read(content, "data/upgrade_tokens.tsv").Rows.ToDictionary(r => r["ID"], r => r["SpecialIconAddressable"]);
        foreach (var row in Table.Read(content, "data/recipes.tsv").Rows)
        {
            var result = upgrades.GetValueOrDefault(row["ResultID"], row["ResultID"]);
            if (!sketches.Has(result))
                throw new ContentException(row.Place, $"there is no sketch of {result}, which the picture of {row["ID"]} shows");

            var art = new Art(ramps);
            sketches.Use(
                art, "recipe-sheet", "", new Dictionary<string, string>
                {
                    ["ramp"] = row["ID"].StartsWith("RESEARCH", StringComparison.Ordinal) ? "violet" : "coral",
                });
            sketches.Use(art, result, Art.Place(-1, -2, 0, .58));
            yield return new Drawing(row["ID"], "recipes", canvas, art.ToSvg(canvas));
        }
    }
}
