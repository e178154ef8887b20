/*
 * Spoils one cell or line in a private copy of the design tables and checks that planning the
 * content step names the fault. xUnit makes a new instance for each case, so the constructor
 * copies the tables afresh into a temporary folder and no case sees another's edit. A test first
 * changes files, through Edit or directly, and only then calls Build, which plans over that folder
 * and turns the content exceptions into an array of messages, empty if nothing is wrong.
 */
using Amberlea.ContentBuild;
using Amberlea.ContentBuild.Tables;

namespace Amberlea.Tests.ContentBuild;

public sealed class DesignTablesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("amberlea-tables-").FullName;

    public DesignTablesTests()
    {
        Directory.CreateDirectory(Path.Combine(_folder, ContentTables.FOLDER));
        // The cases name rows and columns of the real tables and depend on their content: if a row
        // such as ITEM_101 goes, its cases must change with it.
        foreach (var table in Directory.EnumerateFiles(Path.Combine(ContentFolder.Find(), "..", ContentTables.FOLDER)))
            File.Copy(table, PathOf(Path.GetFileNameWithoutExtension(table)));
    }

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>
    /// The row is the start of a line up to a tab and may itself span two cells, as in the settings
    /// case. A {0} in the reason becomes the line number that Edit returns.
    /// </summary>
    [Theory]
    [InlineData("items", "ITEM_101", "Rarity", "Shiny", "Shiny")]
    [InlineData("items", "ITEM_101", "Name", "", "content/data/items.tsv line {0}: Name is empty.")]
    [InlineData("items", "ITEM_101", "StoreCost", "ITEM_HC:0", "<= 0")]
    [InlineData("items", "ITEM_101", "SourceIDs", "FLOWER_999", "FLOWER_999, which does not exist")]
    [InlineData("items", "ITEM_101", "ID", "ITEM_102", "second time")]
    [InlineData("items", "ITEM_101", "ID", "FLOWER_001", "shares one set of IDs")]
    [InlineData("items", "ITEM_101", "Name", "The “best” carrot", "curved quote")]
    [InlineData("items", "ITEM_101", "HCCost", "0", "needs a value and a price")]
    [InlineData("items", "ITEM_002d", "MergeResultID", "ITEM_002b", "runs in a circle")]
    [InlineData("recipes", "RECIPE_ITEM_301", "RequiredItems", "ITEM_002b:1", "leaves the inventory for the merge table")]
    [InlineData("recipes", "RECIPE_ITEM_301", "RequiredItems", "ITEM_023:1;ITEM_023:1", "holds one thing twice")]
    [InlineData("recipes", "RECIPE_ITEM_301", "Group", "RECIPEGROUP_KILN01", "stands on: RECIPEGROUP_CARPENTRY01")]
    [InlineData("bee_chores", "BEE_GARDENER_01", "ChoreID", "MERGE_ITEM", "can't do MERGE_ITEM")]
    [InlineData("garden_cells", "8", "Entity", "MINE_ROCK_02", "does not fit here")]
    [InlineData("merge_cells", "-2", "X", "40", "falls apart")]
    [InlineData("stories", "C001_E003", "RewardItems", "ITEM_XP:1", "No player ever gets to")]
    [InlineData("sections", "S02", "Campaigns", "", "No player ever gets to")]
    [InlineData("stories", "C001_E002", "RewardItems", "FLOWER_004:1;RECIPE_ITEM_411:1", "may come before C013_E001, which opens its page")]
    [InlineData("campaigns", "C016", "CampaignFinalReward", "BEE_CRAFTER_04", "comes before the end")]
    [InlineData("levels", "LEVEL_003", "XPToLevelUp", "40", "17 star dust at most")]
    [InlineData("friend_levels", "FORESTFRIEND_001", "PostCutsceneStorylineRequest", "", "needs a wish")]
    [InlineData("items", "ITEM_023", "ItemTraits", "LOVED_BY_RICK", "its question mark in the book would stay")]
    [InlineData("friends", "FORESTFRIEND_010", "LegalItemTypes", "DISH;BAKERY;DRINK;POTTERY", "loves nothing of the kind POTTERY")]
    [InlineData("shipments", "MARKET", "RowIndex", "4", "higher than the number of initial rows")]
    [InlineData("settings", "Event calendar\tShipmentLength", "Value", "15", "must end before the next begins")]
    [InlineData("shop_packs", "amberlea_starter_01", "OfferDuration", "", "needs a duration")]
    public void A_wrong_cell_stops_the_build_and_is_named(string table, string row, string column, string cell, string reason)
    {
        var line = Edit(table, row, column, cell);
        var faults = Build();
        // One wrong cell can break several rules, so the reason needs to stand in only one of the
        // messages, but each of them must begin with the content's data folder.
        Assert.Contains(faults, fault => fault.Contains(reason.Replace("{0}", $"{line}")));
        Assert.All(faults, fault => Assert.StartsWith("content/data/", fault));
    }

    [Fact]
    public void A_row_with_a_missing_cell_is_named()
    {
        // The new row becomes a line of its own only because the copied table ends with a line
        // break. The count of lines is then its number.
        File.AppendAllText(PathOf("levels"), "LEVEL_021\t5\n");
        var last = File.ReadLines(PathOf("levels")).Count();
        Assert.Equal([$"content/data/levels.tsv line {last}: 2 cells stand under 5 columns."], Build());
    }

    [Fact]
    public void Texts_whose_first_line_does_not_name_the_columns_are_refused_and_not_lost()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "texts"));
        // This line is a text, not a row of column names; taken for a header it would vanish
        // without a word.
        File.WriteAllText(Path.Combine(_folder, "texts", "Shed.tsv"), "SHED_TITLE\tThe shed\n");
        Assert.StartsWith("content/texts/Shed.tsv: Its first line must name the columns", Assert.Single(Build(new TextsStep())));
    }

    /// <summary>Changes a cell in the first row that begins with the key.</summary>
    /// <returns>The number of its line.</returns>
    private int Edit(string table, string key, string column, string cell)
    {
        var lines = File.ReadAllLines(PathOf(table));
        // The tab keeps a key from matching a longer one: 8 does not find a row 80. A missing key
        // gives -1, and the next line then throws instead of leaving the table as it was.
        var i = Array.FindIndex(lines, line => line.StartsWith(key + "\t", StringComparison.Ordinal));
        var cells = lines[i].Split('\t');
        cells[Array.IndexOf(lines[0].Split('\t'), column)] = cell;
        lines[i] = string.Join('\t', cells);
        File.WriteAllText(PathOf(table), string.Join('\n', lines) + "\n");
        return i + 1;
    }

    private string PathOf(string table) => Path.Combine(_folder, ContentTables.FOLDER, table + ".tsv");

    private string[] Build(IContentStep? step = null)
    {
        try
        {
            // Counting draws out the plan, so checks inside a lazily produced sequence run too.
            // Exceptions other than the two kinds caught below go through and fail the test.
            _ = (step ?? new DesignDataStep()).Plan(new ContentTree(_folder)).Count();
            return [];
        }
        catch (ContentException fault)
        {
            return [fault.Message];
        }
        catch (AggregateException faults)
        {
            return [.. faults.InnerExceptions.Select(f => f.Message)];
        }
    }
}
