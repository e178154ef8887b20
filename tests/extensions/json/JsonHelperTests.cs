/*
 * Reads and writes a list wrapped in an object under Items: unknown members are skipped, missing
 * ones keep the field's initial value, an empty list stays empty and an absent one reads as null.
 */
using JsonHelper = Quillon.Extensions.JsonHelper;

namespace Amberlea.Tests.Extensions;

public class JsonHelperTests
{
    private sealed class Entry
    {
        public string Name = "nobody";
        public int Age;
    }

    [Fact]
    public void Lists_travel_inside_an_object()
    {
        var entries = JsonHelper.FromJson<Entry>("""{"Items":[{"Age":3,"Size":1},{"Name":"Ada"}],"Version":2}""")!;
        Assert.Equal([("nobody", 3), ("Ada", 0)], entries.Select(entry => (entry.Name, entry.Age)));
        Assert.Equal("""{"Items":[{"Name":"nobody","Age":3}]}""", JsonHelper.ToJson([new Entry { Age = 3 }]));
        Assert.Empty(JsonHelper.FromJson<Entry>("""{"Items":[]}""")!);
        Assert.Null(JsonHelper.FromJson<Entry>("{}"));
    }
}
