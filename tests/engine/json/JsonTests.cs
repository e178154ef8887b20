using System.ComponentModel;
using System.Globalization;

namespace Amberlea.Tests;

public class JsonTests
{
    private enum Season { Spring, Summer }

    [Flags]
    private enum Tools { None = 0, Smoker = 1, Veil = 2 }

    [SavedObject]
    private class Keeper(string name)
    {
        [Saved("Name")] private readonly string _name = name;
        public string Unmarked = "not saved";
        public string Name => _name;
    }

    [SavedObject]
    private sealed class Hive() : Keeper("Ada")
    {
        [Saved] private int _frames = 3;
        [Saved] public Season Season = Season.Summer;
        [Saved(AsText = true)] public Tools Tools = Tools.Smoker | Tools.Veil;
        [Saved(SkipDefault = true)] public string? Note;
        [Saved(Reuse = true)] public Stores Stores { get; } = new();
        [Saved] public Dictionary<string, int> Jars { get; set; } = new(StringComparer.OrdinalIgnoreCase) { ["Clover"] = 1 };
        [Saved] public DateTime Opened { get; set; } = new(2024, 3, 7, 8, 30, 0, DateTimeKind.Utc);
        [Saved] public float Warmth { get; set; } = 34.5f;
        public int Frames => _frames;
    }

    [SavedObject]
    private sealed class Stores
    {
        [Saved] public int Wax = 1;
        [Saved] public List<int> Cells = [1, 2];
    }

    private const string HIVE = """{"Name":"Ada","_frames":3,"Season":1,"Tools":"Smoker, Veil","Stores":{"Wax":1,"Cells":[1,2]},"Jars":{"Clover":1},"Opened":"2024-03-07T08:30:00Z","Warmth":34.5}""";

    [Fact]
    public void Only_marked_members_are_written_whatever_the_culture()
    {
        var before = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        try
        {
            Assert.Equal(HIVE, Json.Write(new Hive()));
            Assert.Equal(HIVE, Json.Write(Json.Read<Hive>(HIVE)));
        }
        finally
        {
            CultureInfo.CurrentCulture = before;
        }
    }

    [Fact]
    public void Filling_keeps_what_the_text_lacks_and_the_objects_that_others_hold()
    {
        var hive = new Hive { Note = "queen seen" };
        var (stores, cells, jars) = (hive.Stores, hive.Stores.Cells, hive.Jars);

        Json.Fill(hive, """{"_frames":5,"Stores":{"Cells":[7]},"Jars":{"heather":2},"Weather":"unknown member"}""");

        Assert.Equal((5, Season.Summer, "Ada"), (hive.Frames, hive.Season, hive.Name));
        Assert.Null(hive.Note); // an empty note isn't written, so its absence means empty
        Assert.Same(stores, hive.Stores);
        Assert.Equal(1, stores.Wax);
        Assert.Equal([7], stores.Cells);
        Assert.Equal([1, 2], cells);
        Assert.NotSame(jars, hive.Jars);
        Assert.Equal(2, hive.Jars["HEATHER"]);
        Assert.Single(hive.Jars);

        Json.Fill(hive, """{"Stores":null}""");
        Assert.Same(stores, hive.Stores);
    }

    [Fact]
    public void A_member_that_cannot_be_read_is_skipped_and_reported()
    {
        var (hive, errors) = (new Hive(), new List<string>());
        var options = new JsonOptions { OnError = errors.Add };

        Json.Fill(hive, """{"_frames":"many","Stores":{"Wax":{},"Cells":[4,"x",6]},"Jars":{"a":1,"b":[]},"Warmth":20}""", options);

        Assert.Equal((3, 1, 20f), (hive.Frames, hive.Stores.Wax, hive.Warmth));
        Assert.Equal([4, 6], hive.Stores.Cells);
        Assert.Equal(["a"], hive.Jars.Keys);
        Assert.Equal(4, errors.Count);
        Assert.Contains("_frames", errors[0]);

        Assert.Throws<InvalidJsonException>(() => Json.Fill(hive, """{"Warmth":21,"Season":""", options));
        Assert.Equal(20f, hive.Warmth);
    }

    [Theory]
    [InlineData("""{"_frames":"many"}""", false)]
    [InlineData("""{"_frames":99999999999999999999}""", false)]
    [InlineData("[1]", false)]
    [InlineData("""{"_frames":1""", true)]
    [InlineData("""{"_frames":1} x""", true)]
    [InlineData("<html>", true)]
    public void A_text_that_does_not_fit_is_told_from_one_that_is_no_json(string text, bool isBroken)
    {
        Assert.Equal(isBroken, Assert.ThrowsAny<JsonReadException>(() => Json.Read<Hive>(text)) is InvalidJsonException);
        Assert.Equal(isBroken, Assert.ThrowsAny<JsonReadException>(() => Json.Fill(new Hive(), text)) is InvalidJsonException);
    }

    private sealed record Flower(string ID, Season Season, int? Petals, IReadOnlyList<string> Colours, float Height = 5);

    [Fact]
    public void Records_are_built_by_their_constructor()
    {
        Assert.Equal(
            new Flower("ROSE", Season.Summer, null, null!, 0), Json.Read<Flower>("""{"id":"ROSE","SEASON":"Summer","Thorns":true}"""));

        var flower = Json.Read<Flower>("""{"ID":"2024-03-07T08:30:00Z","Petals":4,"Colours":["red"],"Height":1.5}""")!;
        Assert.Equal(("2024-03-07T08:30:00Z", 4, 1.5f), (flower.ID, flower.Petals, flower.Height));
        Assert.Equal(["red"], flower.Colours);
        Assert.Equal(
            """{"ID":"ROSE","Colours":[]}""", Json.Write(new Flower("ROSE", Season.Spring, null, [], 0), new() { SkipDefaults = true }));
    }

    [TypeConverter(typeof(CellConverter))]
    private readonly record struct Cell(int X, int Y);

    private sealed class CellConverter : TypeConverter
    {
        public override bool CanConvertFrom(ITypeDescriptorContext? context, Type sourceType) => sourceType == typeof(string);

        public override object ConvertFrom(ITypeDescriptorContext? context, CultureInfo? culture, object value)
        {
            var parts = ((string)value).Split(',');
            return new Cell(int.Parse(parts[0], culture), int.Parse(parts[1], culture));
        }

        public override object ConvertTo(ITypeDescriptorContext? context, CultureInfo? culture, object? value, Type destinationType) =>
            $"{((Cell)value!).X},{((Cell)value).Y}";
    }

    [Fact]
    public void Types_with_a_text_conversion_are_keys_and_values_as_that_text()
    {
        var cells = new Dictionary<Cell, Cell> { [new(3, -2)] = new(0, 1) };
        Assert.Equal("""{"3,-2":"0,1"}""", Json.Write(cells));
        Assert.Equal(cells, Json.Read<Dictionary<Cell, Cell>>("""{"3,-2":"0,1"}"""));
    }

    private sealed class Table : IJsonCallbacks
    {
        public string Title = "herbs";
        [Saved(Formerly = "Rows")] private List<int> _rows = [1];
        private int _reads;

        public int Property { get; set; } = 9;
        public string State => $"{Title} {string.Join('+', _rows)} {Property} {_reads}";

        public void BeforeWrite() => _rows.Add(0);
        public void AfterRead() => _reads++;
    }

    [Fact]
    public void The_plain_form_takes_fields_and_only_objects()
    {
        var table = new Table();
        Assert.Equal("""{"Title":"herbs","_rows":[1,0]}""", PlainJson.Write(table));

        PlainJson.Fill(table, """{"Rows":[5,6],"Property":1,"Other":{}}""");
        Assert.Equal("herbs 5+6 9 1", table.State);
        Assert.Equal("trees 1 9 1", PlainJson.Read<Table>("""{"Title":"trees"}""")!.State);
        Assert.Null(PlainJson.Read<Table>(""));

        Assert.Throws<ArgumentException>(() => PlainJson.Write(new List<int>()));
        Assert.Throws<JsonReadException>(() => PlainJson.Read<int[]>("[1]"));
        Assert.Throws<InvalidJsonException>(() => PlainJson.Fill(table, "{Title"));
    }
}
