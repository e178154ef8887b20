using Amberlea.Tests.Engine;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Injection;

namespace Amberlea.Tests.Foundation.Tables;

public sealed class DatabaseTableTests : IDisposable
{
    private const string KEY = "Database_Flowers";

    private readonly string _content = Directory.CreateTempSubdirectory("amberlea-tables-").FullName;
    private readonly TestRuntime _game;

    public DatabaseTableTests()
    {
        Write(isValid: true, "rose", "lily");
        _game = new(_content);
        _game.Runtime.Install(b => KeystrandGlobalInstaller.InstallBindings(
            b, new(new(), new(), new(), TestContent.KEY, new(new DatabaseConfigurationItem<Flower>("Flowers")))));
    }

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_content, true);
    }

    [Fact]
    public void Requests_share_one_load_and_none_ends_it_for_the_others()
    {
        var table = _game.Runtime.Project.Resolve<IDatabaseTable<Flower>>();
        using var leaving = new CancellationTokenSource();
        var first = table.GetItem("rose", leaving.Token);
        var second = table.GetItem("lily", default);
        var unknown = table.GetItem("Lily", default);
        leaving.Cancel();
        _game.Frame(3);

        Assert.True(first.IsCanceled);
        Assert.Equal(("lily", null), (second.Result!.ID, unknown.Result));
        Assert.Single(_game.Lines, l => l.Text.StartsWith("Loading database", StringComparison.Ordinal));
        Assert.Equal(0, _game.Runtime.Assets.HeldCount);
    }

    [Fact]
    public void An_invalid_table_answers_from_what_it_holds_and_is_loaded_again()
    {
        Write(isValid: false, "weed");
        var table = _game.Runtime.Project.Resolve<IDatabaseTable<Flower>>();
        Assert.Equal(1, Await(table.GetCount(default)));
        Assert.Equal((LogLevel.Error, "Database invalid at " + KEY), (_game.Lines[^1].Level, _game.Lines[^1].Text));

        Write(isValid: true, "rose", "lily");
        Assert.Equal(2, Await(table.GetCount(default)));
    }

    [Fact]
    public void A_table_can_stand_in_a_file_of_its_own_or_in_none()
    {
        var table = new DatabaseTable<Flower>(Path.Combine(_content, KEY + ".json"));
        Assert.Equal("rose, lily", string.Join(", ", table.GetAllItemsSynchronous(false)));
        Assert.Equal(0, new DatabaseTable<Flower>().GetCount(default).Result);
        File.WriteAllText(Path.Combine(_content, "empty.json"), """{"DataValid":true,"_items":null}""");
        Assert.Equal(0, new DatabaseTable<Flower>(Path.Combine(_content, "empty.json")).GetCount(default).Result);

        var nowhere = new DatabaseTable<Flower>(Path.Combine(_content, "nowhere.json"));
        Assert.Equal(0, nowhere.GetCount(default).Result);
        Assert.All(_game.Lines, l => Assert.Equal(LogLevel.Error, l.Level));
        Assert.Equal(2, _game.Lines.Count);
    }

    [Fact]
    public void Single_records_can_be_replaced_for_a_while()
    {
        var table = _game.Runtime.Project.Make<OverridableDatabaseTable<Flower>>(KEY);
        Flower[] overrides = [new() { ID = "rose", Colour = "blue" }, new() { ID = "tulip" }];
        AwaitAll(table.LoadOverrides(overrides, default));
        Assert.Equal("lily, blue rose, tulip", string.Join(", ", table.GetAllItemsSynchronous(false)));
        AwaitAll(table.UnloadOverrides(null, default));
        Assert.Equal(3, table.Count);
        AwaitAll(table.UnloadOverrides(overrides, default));
        Assert.Equal("lily, rose", string.Join(", ", table.GetAllItemsSynchronous(false)));
    }

    [Fact]
    public void A_downloaded_table_takes_the_place_of_the_packaged_one()
    {
        var device = _game.Runtime.Device.DataFolder;
        File.WriteAllText(
            Path.Combine(device, "_manifest.json"), TestContent.Encrypt("""{"Items":[{"file":"Database_Flowers","type":"json"}]}"""));
        _game.Runtime.Project.Resolve<DLCDataManager>().LoadDLCManifest();
        var table = _game.Runtime.Project.Make<DatabaseTable<Flower>>(KEY);
        Assert.Equal(2, table.GetAllItemsSynchronous(immediately: true).Count);

        Download("""{"DataValid":true,"_items":null}""");
        Assert.Equal(2, table.Count);
        Download("""{"DataValid":true,"_items":[{"ID":"orchid"}]}""");
        Assert.Equal("orchid", Await(table.GetItemNumber(0, default))!.ID);

        void Download(string text)
        {
            File.WriteAllText(Path.Combine(device, KEY + ".json"), TestContent.Encrypt(text));
            table.UpdateDatabaseFromDLC();
        }
    }

    private T Await<T>(Task<T> task)
    {
        AwaitAll(task);
        return task.Result;
    }

    private void AwaitAll(Task task)
    {
        _game.Frame(3);
        Assert.True(task.IsCompletedSuccessfully, task.Exception?.ToString());
    }

    private void Write(bool isValid, params string[] flowers) => File.WriteAllText(
        Path.Combine(_content, KEY + ".json"), Json.Write(new { DataValid = isValid, _items = flowers.Select(f => new { ID = f }) }));

    private sealed class Flower : IDatabaseRecord
    {
        public string ID = "";
        public string? Colour;

        string IDatabaseRecord.ID => ID;

        public override string ToString() => $"{Colour} {ID}".Trim();
    }
}
