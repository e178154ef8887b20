using System.Net;
using Amberlea.Desktop;

namespace Amberlea.Tests.Desktop;

public sealed class LocalServerTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("amberlea");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public async Task What_the_game_s_own_server_throws_is_a_failed_call_that_tells_a_full_disk_apart()
    {
        var server = new LocalServer(new() { DataFolder = _folder.FullName, Clock = new BrokenClock() });
        Assert.Equal(HttpStatusCode.InternalServerError, await AskAsync(server));
        await server.StopAsync();

        var file = Path.Combine(_folder.FullName, "file");
        File.WriteAllText(file, "");
        var blocked = new LocalServer(new() { DataFolder = file });
        Assert.Equal(HttpStatusCode.InsufficientStorage, await AskAsync(blocked));
        File.Delete(file);
        Assert.Equal(HttpStatusCode.OK, await AskAsync(blocked));
        await blocked.StopAsync();
    }

    [Fact]
    public async Task A_start_waits_for_files_that_another_program_holds()
    {
        var path = Path.Combine(_folder.FullName, "platform.db");
        LocalServer server;
        Task<HttpStatusCode> answer;
        using (new FileStream(path, FileMode.CreateNew, FileAccess.ReadWrite, FileShare.None))
        {
            server = new(new() { DataFolder = _folder.FullName, IsGamesOwn = true });
            answer = AskAsync(server);
            Assert.NotSame(answer, await Task.WhenAny(answer, Task.Delay(TimeSpan.FromSeconds(1), TimeProvider.System)));
        }

        Assert.Equal(HttpStatusCode.OK, await answer);
        await server.StopAsync();
    }

    private static async Task<HttpStatusCode> AskAsync(LocalServer server)
    {
        using var http = new HttpClient(server, disposeHandler: false);
        using var answer = await http.GetAsync(new Uri("http://platform.localhost/amberlea/api/settings"));
        return answer.StatusCode;
    }

    private sealed class BrokenClock : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => throw new InvalidOperationException("The clock has stopped.");
    }
}
