namespace Amberlea.Tests.Data;

public sealed class IDTests
{
    [Fact]
    public void Letter_case_does_not_count()
    {
        var nectar = new ID("ITEM_NECTAR");
        Assert.True(nectar == new ID("item_nectar") && nectar == "Item_Nectar" && nectar != (string?)null);
        Assert.Equal(0, nectar.CompareTo(new ID("item_nectar")));
        Assert.Equal(5, new Dictionary<ID, int> { [nectar] = 5 }[new ID("item_nectar")]);
        Assert.False(nectar.Equals((object)"ITEM_NECTAR"));
    }

    [Fact]
    public void It_is_a_bare_text_in_files_also_as_a_key()
    {
        var counts = new Dictionary<ID, ID?> { [new("ITEM_HC")] = new("A"), [new("B")] = null };
        var text = Json.Write(counts);
        Assert.Equal("""{"ITEM_HC":"A","B":null}""", text);
        Assert.Equal(counts, Json.Read<Dictionary<ID, ID?>>(text));
    }
}
