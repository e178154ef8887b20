using Amberlea.Tests.Platform;
using Hubline;
using static Hubline.Constants;

namespace Amberlea.Tests.Login;

public sealed class AccountTests : IDisposable
{
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void A_guest_is_known_at_the_next_start_and_saves_under_the_id_that_the_server_gave()
    {
        string? account;
        using (var game = _platform.Start())
        {
            Assert.False(game.Accounts.LoadLocalSave());
            game.Accounts.CreateNewGuestAccount();
            account = game.Accounts.GetLocalSaveAccountID();
            Assert.Equal(account, game.KeyChain.Values["user"]);
            game.LogIn(account!);
            game.Accounts.GenerateDefaultState();
            game.Accounts.LoadUserData(game.Load());
            Assert.False(game.Save.DataCleared);

            game.Save.Honey = 4;
            uint saved = 0;
            game.Factory.SaveUserInAccountProvider(0, (_, id) => saved = id, _ => { }).Execute();
            game.Frames.Frame();
            Assert.Equal((game.Document.userGame!.id, 1u), (saved, game.Accounts.GetLocalSaveSequence()));
        }

        using var next = _platform.Start();
        Assert.True(next.Accounts.LoadLocalSave());
        Assert.Equal((account, (int)AccountTypes.GUEST), (next.Accounts.GetLocalSaveAccountID(), next.Accounts.GetAccountType()));
        Assert.NotEqual(0u, next.Accounts.GetLocalSaveUserGameID());
    }

    [Fact]
    public void Tokens_come_back_but_stand_in_no_file()
    {
        using (var game = _platform.Start())
            game.Accounts.LoginQuillonPlatform("ann@example.org", "Bearer", "secret-access", "secret-refresh", 99);

        Assert.All(
            Directory.GetFiles(_platform.FolderOf("device"), "*", SearchOption.AllDirectories),
            file => Assert.DoesNotContain("secret-", File.ReadAllText(file)));

        using var next = _platform.Start();
        Assert.True(next.Accounts.LoadLocalSave());
        Assert.Equal(
            ("secret-access", "secret-refresh", 99L),
            (next.Accounts.AccessToken, next.Accounts.RefreshToken, next.Accounts.TokenExpireTimestamp));
    }

    [Fact]
    public void Other_users_of_the_machine_can_t_read_what_a_login_needs_even_if_they_once_could()
    {
        if (OperatingSystem.IsWindows())
            return;

        string[] files = ["localSaveData.json", "device.id", "device.id.copy", "cache.key", "cache.key.copy"];
        using (var game = _platform.Start())
            game.LogIn().Accounts.CreateNewGuestAccount();
        foreach (var file in files)
            File.SetUnixFileMode(Path.Combine(_platform.FolderOf("device"), file), (UnixFileMode)0b110_100_100);
        using (var game = _platform.Start())
        {
            game.Accounts.LoadLocalSave();
            game.Accounts.SetLocalSaveUserID(game.Device.UniqueId);
        }

        foreach (var file in files)
            Assert.Equal((UnixFileMode)0b110_000_000, File.GetUnixFileMode(Path.Combine(_platform.FolderOf("device"), file)));
    }

    [Fact]
    public void A_broken_account_file_is_put_aside_and_the_key_chain_takes_over()
    {
        using var game = _platform.Start();
        var file = Path.Combine(game.Device.DataFolder, "localSaveData.json");
        File.WriteAllText(file, "{\"user");
        game.KeyChain.Values["user"] = "a guest";
        Assert.True(game.Accounts.LoadLocalSave());
        Assert.Equal("a guest", game.Accounts.GetLocalSaveAccountID());
        Assert.False(File.Exists(file));
        Assert.Equal("{\"user", File.ReadAllText(file + ".damaged"));
    }

    [Fact]
    public void What_can_t_be_written_for_a_moment_is_written_with_the_next_change()
    {
        using (var game = _platform.Start())
        {
            var inTheWay = Directory.CreateDirectory(Path.Combine(game.Device.DataFolder, "localSaveData.json.new"));
            game.Accounts.CreateNewGuestAccount();
            game.Accounts.SetLocalSaveUserID("7");
            game.Frames.Frame();
            inTheWay.Delete();
            game.Accounts.SetGDPRConsent(true);
        }

        using var next = _platform.Start();
        Assert.True(next.Accounts.LoadLocalSave());
        Assert.Equal("7", next.Accounts.GetLocalSaveUserID());
    }

    [Fact]
    public void A_readable_save_that_a_developer_lays_into_the_folder_fills_the_game()
    {
        using var game = _platform.Start();
        game.Accounts.CreateNewGuestAccount();
        Assert.False(game.Accounts.LoadGameDataOffline());
        File.WriteAllText(Path.Combine(game.Device.DataFolder, "WorldInstance.json"), """{"Honey":9}""");
        Assert.Equal((true, 9), (game.Accounts.LoadGameDataOffline(), game.Save.Honey));
    }

    [Fact]
    public void Forgetting_the_account_forgets_all_that_the_device_keeps_of_it()
    {
        using var game = _platform.Start();
        game.Accounts.CreateNewGuestAccount();
        game.Play(honey: 3).Store();
        game.Accounts.Invalidate();
        Assert.DoesNotContain(Enum.GetValues<CacheFile>(), game.Caches.IsFilePresent);
        Assert.Empty(game.KeyChain.Values);
        Assert.False(game.Accounts.LoadLocalSave());
        Assert.False(game.Accounts.GetAccount());
    }

    [Fact]
    public void An_answer_without_a_game_leaves_the_record_and_allows_no_save()
    {
        using var game = _platform.Start();
        game.Accounts.CreateNewGuestAccount();
        game.Accounts.SetLocalSaveUserGameID(7);
        game.Accounts.GenerateDefaultState();
        game.Accounts.LoadUserData(new ReturnedUserData<TestSave, TestProfile>());
        Assert.Equal((7u, true), (game.Accounts.GetLocalSaveUserGameID(), game.Save.DataCleared));
    }
}
