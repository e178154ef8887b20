using System.Security.Cryptography;
using Amberlea.Tests.Engine;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Utilities;

namespace Amberlea.Tests.Foundation.Data;

public sealed class ContentFilesTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly JsonDataUtility _files;
    private readonly DLCDataManager _content;

    public ContentFilesTests()
    {
        _files = new(_game.Runtime.Device, _game.Runtime.Assets);
        _content = new(_files, new(TestContent.KEY));
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_manifest_says_which_files_are_there_whatever_their_endings()
    {
        Assert.False(_content.LoadDLCManifest());
        Assert.False(_content.ManifestContains("ItemData"));

        _files.SaveToPersistentDataPath(
            DLCDataManager.MANIFEST_ASSET_NAME,
            TestContent.Encrypt("""{"Items":[{"file":"ItemData","type":"json"},{"file":"../Bad","type":"json"}]}"""));
        Assert.True(_content.LoadDLCManifest());
        Assert.True(
            _content.ManifestContains("ItemData") && _content.ManifestContains("ItemData.json")
                && _content.ManifestContains("ItemData.a.b"));
        Assert.False(_content.ManifestContains("itemdata") || _content.ManifestContains("../Bad"));
    }

    [Fact]
    public void What_others_packed_with_the_same_key_can_be_read()
    {
        var encryption = new EncryptionProvider(TestContent.KEY);
        Assert.Equal("Bienenwachs für Ada", encryption.Decrypt("-fedcba9876543210-x9UzXw5CR19tDxb/9oAyLEeMtrb3UBoQ9np7nI+OJEY="));
        Assert.Equal("Bienenwachs für Ada", encryption.Decrypt("?fedcba9876543210?x9UzXw5CR19tDxb/9oAyLEeMtrb3UBoQ9np7nI+OJEY="));
        Assert.NotEqual(encryption.Encrypt("Ada"), encryption.Encrypt("Ada"));
    }

    [Theory]
    [InlineData("too short")]
    [InlineData("-fedcba9876543210-")]
    [InlineData("-fedcba9876543210-no Base64")]
    [InlineData("-fedcba9876543210-AAAAAAAAAAAAAAAAAAAAAA==")]
    public void A_damaged_file_counts_as_missing(string text)
    {
        var encryption = new EncryptionProvider(TestContent.KEY);
        var failure = Record.Exception(() => encryption.Decrypt(text));
        Assert.True(failure is ArgumentOutOfRangeException or FormatException or CryptographicException, $"{failure}");

        _files.SaveToPersistentDataPath("ItemData.json", text);
        Assert.Null(_content.LoadAndDecrypt("ItemData.json"));
        Assert.Empty(_content.LoadAndDecryptToBytes("ItemData.json"));
        Assert.Equal(LogLevel.Warning, _game.Lines[^1].Level);
    }

    [Theory]
    [InlineData("ItemData", "json", true)]
    [InlineData("../ItemData", "json", false)]
    [InlineData("localsavedata", "json", false)]
    [InlineData("USER", "save", false)]
    [InlineData("cache", "key", false)]
    [InlineData("preferences", "json", false)]
    [InlineData("", "json", false)]
    [InlineData(null, "json", false)]
    public void Content_names_stay_in_their_folder_and_off_the_games_own_files(string? file, string type, bool isSafe) =>
        Assert.Equal(isSafe, ManifestItemData.IsSafeName(file, type));

    [Fact]
    public void Small_files_are_read_as_what_was_written_and_missing_ones_as_nothing()
    {
        Assert.True(_files.SaveToPersistentDataPath("note.json", new Note { Text = "Ada" }));
        Assert.Equal("Ada", _files.LoadFromPersistentDataPath<Note>("note.json")!.Text);
        Assert.Null(_files.LoadFromPersistentDataPathAsList<Note>("note.json"));
        Assert.True(_files.SaveToPersistentDataPath("note.json", """{"Items":[{"Text":"Pim"},{}]}"""));
        Assert.Equal(["Pim", ""], _files.LoadFromPersistentDataPathAsList<Note>("note.json")!.Select(n => n.Text));

        Assert.Null(_files.LoadFromPersistentDataPath<Note>("nowhere.json"));
        Assert.Equal($"File does not exist at {Path.Combine(_game.Runtime.Device.DataFolder, "nowhere.json")}", _game.Lines[^1].Text);
        Assert.False(_files.SaveToPersistentDataPath("no folder/note.json", "{}"));
    }

    private sealed class Note
    {
        public string Text = "";
    }
}
