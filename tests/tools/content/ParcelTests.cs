/*
 * Packs the built content into the data folder of a test game and reads it back through the game's
 * own DLCDataManager, so writer and reader must agree on key, manifest and checksums. The content
 * must have been built before.
 */
using Amberlea.ContentBuild;
using Amberlea.Tests.Foundation;
using Quillon.Keystrand.DLC;

namespace Amberlea.Tests.ContentBuild;

public sealed class ParcelTests : IDisposable
{
    private readonly FoundationGame _game = new();
    private readonly ContentTree _content = new(Path.GetDirectoryName(ContentFolder.Find())!);

    private string Folder => _game.Runtime.Device.DataFolder;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void What_is_packed_takes_the_place_of_what_came_with_the_game()
    {
        var names = Parcel.Write(_content, Folder, TestContent.KEY, []);
        var files = _game.Get<DLCDataManager>();
        Assert.True(files.LoadDLCManifest());
        Assert.False(files.HasRefusedItems);
        Assert.Equal(names, files.DLCManifestItems.Items.Select(i => i.file));
        // The manifest keeps two sums for an item: md5 for its content and md5enc for the file as
        // it is stored.
        Assert.All(
            files.DLCManifestItems.Items,
            i => Assert.Equal((i.md5, i.md5enc), (files.GetContentMD5(i.FullPath), files.GetStoredMD5(i.FullPath))));
        Assert.Equal(File.ReadAllText(Path.Combine(_content.Built, "data", "ItemData.json")), files.LoadAndDecrypt("ItemData.json"));

        _game.Texts.LoadDLCLanguageStrings();
        Assert.Equal(("Hello", "hours"), (_game.Texts.GetString("HELLO"), _game.Texts.GetString("HOURS")));
    }

    [Fact]
    public void Single_files_can_be_packed_and_unknown_ones_are_named()
    {
        // Names stand without their extension: ItemData is the ItemData.json that the test above
        // reads back.
        Assert.Equal(["ItemData"], Parcel.Write(_content, Folder, TestContent.KEY, ["ItemData"]));
        Assert.StartsWith(
            "Bees: ",
            Assert.Throws<ContentException>(() => Parcel.Write(_content, Folder, TestContent.KEY, ["ItemData", "Bees"])).Message,
            StringComparison.Ordinal);
    }
}
