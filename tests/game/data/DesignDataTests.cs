/*
 * Loads design data through the real data store and checks both good content and the ways in which
 * a load can fail. Install builds a container by way of DesignData and returns its DataStore,
 * which has to be initialised, with a few frames played, before it can be read. Broken files are
 * fed in through OneFileLoader, and the last tests use the JSON helpers without a store.
 */
using Amberlea.App;
using Amberlea.Bees;
using Amberlea.Hive;
using Amberlea.Tests.Engine;
using Amberlea.Tests.Foundation;

namespace Amberlea.Tests.Data;

public sealed class DesignDataTests
{
    [Fact]
    public void The_packaged_content_loads_as_a_whole()
    {
        using var game = new TestRuntime();
        var store = Install<MellixDataStoreLoader>(game);
        Assert.Throws<DataStoreUninitialisedException>(store.Get<ItemData>);

        var start = store.InitialiseAsync();
        // Asked for while the first load is running; both tasks must complete.
        var second = store.InitialiseAsync();
        game.Frame(5);
        Assert.True(start.IsCompletedSuccessfully, start.Exception?.ToString());
        Assert.True(second.IsCompletedSuccessfully && store.InitialisationAwaiter.IsCompletedSuccessfully);

        // The ID is written in small letters on purpose, as lookups ignore case.
        Assert.Equal("ITEM_HC_PLURAL", store.Get<ItemData>().Get(new ID("item_hc")).Plural);
        Assert.Equal(5, store.Get<BeeData>().Get(new ID("BEE_GARDENER_01")).Levels.Count);
        var table = store.Get<MergeGridData>().Get(new ID("HiveMergeTable"));
        // A cell that is missing from the expansion groups, or one that is in two of them, would
        // upset this sum.
        Assert.Equal(table.AllCellPositions.Count, table.ExpansionGroups.Values.Sum(cells => cells.Count));
        Assert.Equal("LEVEL_000", store.Get<LevelUpRewardData>().Items.First().ID);
    }

    [Fact]
    public void A_downloaded_file_replaces_its_packaged_one_and_no_other()
    {
        using var game = new TestRuntime();
        // The manifest names two files but only ItemData is written, so ItemTypeTagData fails the
        // load while the new ItemData can still be read.
        Download("_manifest", """{"Items":[{"file":"ItemData","type":"json"},{"file":"ItemTypeTagData","type":"json"}]}""");
        Download("ItemData", """{"Items":[{"ID":"ITEM_NEW"}]}""");

        // Has to follow the downloads, because Install reads the manifest.
        var store = Install<MellixDataStoreLoader>(game);
        var start = store.InitialiseAsync();
        game.Frame(5);
        Assert.Equal(["ITEM_NEW"], store.Get<ItemData>().AllItemIDs.Select(id => id.Value));
        Assert.NotEmpty(store.Get<BeeData>().Items);
        Assert.Equal("Unable to load DLC text file from provided file address ItemTypeTagData", start.Exception?.InnerException?.Message);

        void Download(string name, string text) =>
            File.WriteAllText(Path.Combine(game.Runtime.Device.DataFolder, name + ".json"), TestContent.Encrypt(text));
    }

    [Theory]
    [InlineData("""{"Items":[{"ID":"A","StoreCost":"ITEM_HC:0"}]}""",
        "Serialised ItemAmount cannot have an amount <= 0. Data provided: ITEM_HC:0")]
    [InlineData("""{"Items":[{"ID":"A","StoreCost":"ITEM_HC"}]}""", "Data provided: \"ITEM_HC\"")]
    [InlineData("""{"Items":[{"ID":"A"},{"ID":"a"}]}""", "same key")]
    [InlineData("""{"Items":[{"Name":"A"}]}""", "Items were added containing an item with an invalid ID.")]
    [InlineData("""{"Items":[]}""", "Failed to deserialise data of type (ItemData)\nReturned Wrapper's Items is empty!")]
    [InlineData("""{}""", "Returned Wrapper's Items is null!")]
    [InlineData("null", "Returned Wrapper is null!")]
    [InlineData("""{"Items":[{"ID":"A"}""", "An item in ItemData has an invalid ID.")]
    public void A_broken_file_fails_the_load_and_lets_nobody_wait(string file, string reason)
    {
        using var game = new TestRuntime();
        var store = Install<OneFileLoader>(game);
        // Answers any address with the text of the case, so no packaged file is read.
        game.Runtime.Assets.AddLoader(_ => Task.FromResult<TextAsset?>(new("ItemData", file)));

        var start = store.InitialiseAsync();
        game.Frame(3);
        // Searches the whole exception text, since the reason may stand in an inner exception.
        Assert.Contains(reason, start.Exception?.ToString());
        // Whoever awaits the data is cancelled rather than left waiting for a load that has
        // failed.
        Assert.True(store.InitialisationAwaiter.IsCanceled);
    }

    [Fact]
    public void Records_read_any_letter_case_and_lack_what_the_file_lacks()
    {
        var item = Assert.Single(
            JsonHelper.FromJson<ItemData>("""{"items":[{"id":"ITEM_001","RARITY":"Epic","storecost":"ITEM_HC: 3","New":1}]}"""));
        Assert.Equal((RarityType.Epic, new ItemAmount(new ID("ITEM_HC"), 3), 0f), (item.Rarity, item.StoreCost, item.HCValue));
        // A list that the file lacks is null, not empty, so readers must check for it.
        Assert.Null(item.ItemTypes);
        Assert.Null(item.MergeResultID);
        // Writing and reading back must give an equal record.
        Assert.Equal(item, Assert.Single(JsonHelper.FromJson<ItemData>(JsonHelper.ToJson([item]))));
    }

    [Fact]
    public void A_colour_is_written_with_its_opacity_and_none_is_white()
    {
        var options = new JsonOptions { Converters = [new ColorJsonConverter()] };
        // The last two digits, 80, are the opacity and must not be lost in writing.
        Assert.Equal("\"#B9E06A80\"", Json.Write(Color.Hex("#b9e06a80"), options));
        Assert.Equal([Color.Hex("#B9E06A"), Color.White], Json.Read<Color[]>("""["#B9E06A",null]""", options)!);
    }

    private static DataStore Install<TLoader>(TestRuntime game)
        where TLoader : DataStoreLoader => DesignData.Install<TLoader>(game).Resolve<DataStore>();

    private sealed class OneFileLoader : DataStoreLoader
    {
        /// <summary>
        /// One file only, so a failure can come from nothing but the text under test.
        /// </summary>
        protected override void LoadAllData() => LoadDataFile<ItemData>();

        /// <summary>
        /// Parses the text as it stands, without decryption, so the cases can be written as plain
        /// JSON.
        /// </summary>
        protected override DataLoader<TData> GetDataLoader<TData>() => JsonHelper.FromJson<TData>;
    }
}
