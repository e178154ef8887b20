using System.Text;
using Engine;
using Microsoft.Extensions.FileProviders;
using LogLevel = Microsoft.Extensions.Logging.LogLevel;

namespace Amberlea.Server;

/// <summary>The platform server as an application: the same one over HTTP and inside the game's own process.</summary>
public static partial class PlatformApplication
{
    internal const string CONTENT_PATH = "/content";

    /// <param name="host">Sets up how it is reached, and where it logs.</param>
    public static WebApplication Create(PlatformOptions options, Action<WebApplicationBuilder> host)
    {
        MakeFolder(options.DataFolder);

        // It watches no files and reads no surroundings: many may run beside games in one process.
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.Services.AddRouting();
        builder.Services.AddSingleton(options);
        var database = Path.Combine(options.DataFolder, "platform.db");
        builder.Services.AddSingleton(_ => options.KeepsCopy ? DatabaseCopy.Open(database) : new Database(database));
        builder.Services.AddSingleton<GameCalls>();
        builder.Services.AddSingleton<MakerAccounts>();
        builder.Services.AddSingleton<ServerFaults>();
        builder.Services.AddSingleton<RequestLog>();
        host(builder);

        var app = builder.Build();
        if (options.IsUnderTest)
        {
            app.Use(app.Services.GetRequiredService<ServerFaults>().Spoil);
            app.Use(app.Services.GetRequiredService<RequestLog>().Keep);
        }

        // The game asks here whether anybody is there.
        app.MapGet("/", () => "The platform server is running.");
        app.Services.GetRequiredService<GameCalls>().Map(app);
        app.Services.GetRequiredService<MakerAccounts>().Map(app);
        MapContent(app, options);

        var data = app.Services.GetRequiredService<Database>();
        if (options.AdminKey is { Length: > 0 } key)
            MapAdministration(app, options, data, key);
        if (options.PublicationFile is { } file)
            PublishFile(file, app, data, options);
        return app;
    }

    /// <summary>A faulty file keeps nobody from playing: what was published before stays.</summary>
    private static void PublishFile(string path, WebApplication app, Database data, PlatformOptions options)
    {
        try
        {
            Publish(File.ReadAllText(path), data, options);
        }
        catch (JsonReadException exception)
        {
            LogUnpublished(app.Logger, path, exception);
        }
    }

    [LoggerMessage(LogLevel.Error, "{Path} can't be published.")]
    private static partial void LogUnpublished(ILogger logger, string path, Exception exception);

    /// <summary>What is in it concerns nobody but the server's own user.</summary>
    private static void MakeFolder(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Lock(path);
    }

    [System.Runtime.Versioning.UnsupportedOSPlatform("windows")]
    private static void Lock(string path)
    {
        const UnixFileMode OWN = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        var folder = Directory.CreateDirectory(path, OWN);
        try
        {
            if (folder.UnixFileMode != OWN)
                folder.UnixFileMode = OWN;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Another user's folder, or a medium that knows no rights.
            Log.Warning($"Others may be able to read {path}. {exception.Message}");
        }
    }

    private static void MapContent(WebApplication app, PlatformOptions options)
    {
        var folder = Path.Combine(options.DataFolder, "content");
        MakeFolder(folder);
        app.UseStaticFiles(new StaticFileOptions
        {
            RequestPath = CONTENT_PATH,
            FileProvider = new PhysicalFileProvider(folder),
            ServeUnknownFileTypes = true
        });
    }

    private static void MapAdministration(WebApplication app, PlatformOptions options, Database data, string key)
    {
        var admin = app.MapGroup("/admin").AddEndpointFilter(async (context, next) =>
            Secrets.Equal(
                Encoding.UTF8.GetBytes(context.HttpContext.Request.Headers["X-Admin-Key"].ToString()), Encoding.UTF8.GetBytes(key))
                ? await next(context)
                : Results.Unauthorized());
        admin.MapGet("/tickets", () => Results.Text(SupportDesk.Unanswered(data), "application/json"));
        admin.MapPost("/tickets/{ticket:long}", async (long ticket, HttpRequest request) =>
            await request.ReadBodyAsync(options.MaxBodyBytes) is not { Length: > 0 } text ? Results.BadRequest()
            : SupportDesk.Reply(data, ticket, text) ? Results.Ok()
            : Results.NotFound());
        admin.MapPost("/publish", async (HttpRequest request) =>
        {
            try
            {
                Publish(await request.ReadBodyAsync(options.MaxBodyBytes) ?? "", data, options);
                return Results.Ok();
            }
            catch (JsonReadException exception)
            {
                return Results.BadRequest(exception.Message);
            }
        });
    }

    private static void Publish(string document, Database data, PlatformOptions options) =>
        Json.Read<Publication>(document)?.Publish(data, options.Clock.GetUtcNow().ToUnixTimeSeconds());
}
