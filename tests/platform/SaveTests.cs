using System.Net;
using Hubline;
using Hubline.ServerCommands;
using static Hubline.Constants.errors;

namespace Amberlea.Tests.Platform;

public sealed class SaveTests : IDisposable
{
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void A_save_carries_the_next_number_and_is_on_the_device_before_it_leaves()
    {
        using var game = _platform.Start();
        game.Play(honey: 5);
        game.Document.userGame!.save_seq = 7;
        var command = new SaveUser<TestSave, TestProfile>(
            game.Document.user, game.Document.userGame, game.Save.ToJson(), 0, null, null, game.Client, game.Commands);

        _platform.Server.Faults.CutsAnswers = true;
        command.Execute();
        Assert.Contains("\"save_seq\":8", game.Caches.Read(CacheFile.USER_DATA));
        game.Frames.Frame(2);
        _platform.Server.Faults.CutsAnswers = false;
        game.Frames.Frame(10);

        Assert.Equal(ServerCommandStatus.Success, command.Status);
        Assert.Equal(["n 8 y n", "n 9 y y"], _platform.Server.Log.To("user").Where(r => r.Method == "POST")
            .Select(r => $"{r.Headers["is-diff"]} {r.Headers["save-seq"]} {r.Headers["new-save"]} {r.Headers["retry"]}"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_never_reached_the_server_is_there_again_at_the_next_start(bool isOnline)
    {
        using (var game = _platform.Start())
        {
            game.Play(honey: 5).Store();
            game.Save.Honey = 9;
            _platform.Server.Faults.Status = 500;
            Assert.False(game.Store().IsSuccessStatusCode);
            _platform.Server.Faults.Status = null;
        }

        using var next = _platform.Start();
        next.Device.HasNetwork = isOnline;
        next.LogIn();
        next.Load();
        Assert.Equal(9, next.Save.Honey);
        Assert.Equal(2u, next.Document.userGame!.save_seq);

        next.Device.HasNetwork = true;
        next.Store();
        Assert.DoesNotContain(_platform.Server.Log.To("user"), r => r.Body.Contains("\"Honey\":0"));
    }

    [Fact]
    public void Whoever_plays_offline_hears_that_the_disk_takes_no_save()
    {
        using var game = _platform.Start();
        game.Play(honey: 5).Store();
        game.Device.HasNetwork = false;
        Assert.True(game.Store().IsSuccessStatusCode);

        // Nothing can be written where a folder is in the way.
        foreach (var file in Directory.GetFiles(game.Device.DataFolder, "*.save"))
            Directory.CreateDirectory(file + ".new");
        Assert.Equal(HttpStatusCode.InsufficientStorage, game.Store().StatusCode);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(64)]
    public void A_wrong_bit_in_the_server_s_save_gives_way_to_the_same_save_on_the_device(byte bit)
    {
        using (var game = _platform.Start())
        {
            game.Play(honey: 5);
            game.Save.Flowers.Add("Clover");
            game.Store();
        }

        _platform.RestartServer(path =>
        {
            var bytes = File.ReadAllBytes(path);
            bytes[bytes.AsSpan().IndexOf("Clover"u8)] ^= bit;
            File.WriteAllBytes(path, bytes);
        });
        using var next = _platform.Start();
        next.LogIn();
        Assert.False(next.Load().HasErrors());
        Assert.Equal("Clover", Assert.Single(next.Save.Flowers));
        Assert.False(next.Store().HasErrors());
    }

    [Fact]
    public void A_wrong_bit_that_means_maintenance_keeps_nobody_from_the_game_s_own_server()
    {
        using (var game = _platform.Start())
            game.Play(honey: 5).Store();

        _platform.RestartServer(path => Assert.Equal(
            2, TestPlatform.Execute(path, "UPDATE players SET maintenance = 1; UPDATE games SET maintenance = 1, reset = 1")));
        using var next = _platform.Start();
        next.LogIn().Load();
        Assert.False(next.Document.user!.maintenance || next.Document.userGame!.maintenance || next.Document.userGame.reset);
    }

    [Fact]
    public void A_failed_load_gives_what_the_device_has_and_otherwise_touches_nothing()
    {
        using var game = _platform.Start();
        game.LogIn();
        game.Save.Honey = 3;
        _platform.Server.Faults.Status = 500;
        Assert.True(game.Load().HasErrors());
        Assert.Equal(3, game.Save.Honey);

        _platform.Server.Faults.Status = null;
        game.Load();
        Assert.Equal(0, game.Save.Honey);
        game.Save.Honey = 4;
        game.Save.Flowers.Add("clover");
        game.Store();
        _platform.Server.Faults.Status = 500;
        game.Load();
        Assert.False(game.Document.HasErrors());
        Assert.Equal((4, 1), (game.Save.Honey, game.Save.Flowers.Count));
    }

    [Fact]
    public void A_network_that_answers_in_the_server_s_place_hides_no_save_of_another_device()
    {
        using (var home = _platform.Start("home"))
            home.Play(honey: 5).Store();
        using (var away = _platform.Start("away"))
            Assert.False(away.Play(honey: 6).Store().HasErrors());

        using var next = _platform.Start("home");
        next.LogIn();
        _platform.Server.Faults.Answer = "<html>Welcome to our hotel</html>";
        next.Load();
        for (var tries = 0; tries < 3; tries++)
            Assert.True(next.Store().HasErrors());
        _platform.Server.Faults.Answer = null;
        Assert.Equal([(int)ERROR_RELOAD], next.Store().errors);
    }

    [Fact]
    public void An_answer_without_a_game_in_it_wipes_none()
    {
        using var game = _platform.Start();
        game.Play(honey: 4).Store();
        var id = game.Document.userGame!.id;
        _platform.Server.Faults.Answer = $$"""{ "userGame": { "id": {{id}}, "save_seq": 9 }, "userGameBucket": {} }""";
        Assert.False(game.Load().HasErrors());
        Assert.Equal((4, 9u), (game.Save.Honey, game.Document.userGame.save_seq));
    }

    [Fact]
    public void Cache_files_hold_only_digits_and_a_damaged_one_is_no_hindrance()
    {
        using (var game = _platform.Start())
            game.Play(honey: 5).Store();

        var folder = new DirectoryInfo(_platform.FolderOf("device"));
        var files = folder.GetFiles("*.save");
        Assert.NotEmpty(files);
        Assert.All(files, file =>
        {
            Assert.Matches("^[0-9a-f]{32}(_copy)?\\.save$", file.Name);
            Assert.Matches("^([0-9]{3})+$", File.ReadAllText(file.FullName));
        });

        foreach (var file in files)
            File.WriteAllText(file.FullName, File.ReadAllText(file.FullName)[1..]);
        using var next = _platform.Start();
        next.Play(honey: 6);
        Assert.False(next.Store().HasErrors());
    }

    [Fact]
    public void A_backup_takes_the_place_of_a_wiped_save_once_and_keeps_the_servers_number()
    {
        using var game = _platform.Start();
        game.Play(honey: 50).Store();
        game.Document.userGame!.@public = new() { Level = 12 };
        game.Client.SaveUserBackup(game.Document.user, game.Document.userGame, game.Save.ToJson());
        game.Document.userGame.@public = new() { Level = 1 };
        game.Save.Honey = 0;
        game.Store();

        game.Constants.FORCE_LOAD_LOCAL = true;
        game.Load();
        Assert.Equal((50, 12u, 2u), (game.Save.Honey, game.Document.userGame!.Level, game.Document.userGame.save_seq));

        game.Load();
        Assert.Equal(0, game.Save.Honey);

        game.Caches.DeleteCacheFile(CacheFile.BACKUP_SAVE);
        game.Constants.FORCE_LOAD_LOCAL = true;
        Assert.Equal((false, false), (game.Load().HasErrors(), game.Constants.FORCE_LOAD_LOCAL));
    }

    [Fact]
    public void All_saves_of_one_time_offline_carry_one_number()
    {
        using var game = _platform.Start();
        game.Play(honey: 1).Store();
        game.Device.HasNetwork = false;
        Assert.Equal([(int)OFFLINE_OK], game.Store().errors);
        game.Store();
        Assert.Equal(2u, game.Document.userGame!.save_seq);

        game.Device.HasNetwork = true;
        game.Frames.Frame(seconds: 16);
        Assert.Equal(3u, game.Store().userGame!.save_seq);
    }

    [Theory]
    [InlineData("", ERROR_DESERIALISING_ON_RESUME)]
    [InlineData("{", ERROR_DESERIALISING_ON_RESUME)]
    [InlineData("{\"errors\":[25]}", ERROR_RELOAD)]
    public void An_answer_to_a_save_tells_what_is_wrong(string answer, Hubline.Constants.errors code)
    {
        using var game = _platform.Start();
        game.Play(honey: 1);
        _platform.Server.Faults.Answer = answer;
        Assert.Equal([(int)code], game.Store().errors);
    }

    [Fact]
    public void A_game_without_an_id_is_never_saved()
    {
        using var game = _platform.Start();
        game.LogIn();
        var refused = Assert.Throws<PlayerIDInvalidException>(() => game.Client.SaveUser(null, new(), "{}", _ => { }));
        Assert.Equal("userGame id is 0", refused.Message);
        Assert.Empty(_platform.Server.Log.To("user"));
    }
}
