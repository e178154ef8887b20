/*
 * Builds the platform server but doesn't start it: the caller passes in how it is reached, Kestrel
 * for the standalone program or a test server for LocalPlatform, and then starts the result.
 * Create makes the data folder, registers the shared services, and maps the game's calls, the
 * maker accounts and the downloadable content. Administration is mapped only with a key. A
 * publication file is published last, still before the caller can start listening, so a file that
 * can't be read as JSON makes Create throw.
 */
using System.Text;
using Engine;
using Microsoft.Extensions.FileProviders;

namespace Amberlea.Server;

/// <summary>The platform server as an application: the same one over HTTP and inside the game's own process.</summary>
public static class PlatformApplication
{
    internal const string CONTENT_PATH = "/content";
    /// <summary>
    /// The backup in the program's start uses this name too, so that it copies the same file that
    /// the server opens.
    /// </summary>
    internal const string DATABASE = "platform.db";

    /// <param name="host">Sets up how it is reached, and where it logs.</param>
    public static WebApplication Create(PlatformOptions options, Action<WebApplicationBuilder> host)
    {
        // Comes before the database is opened, as its file lies in this folder.
        MakeFolder(options.DataFolder);

        // It watches no files and reads no surroundings: many may run beside games in one process.
        var builder = WebApplication.CreateEmptyBuilder(new());
        // An empty builder brings no routing, and the Map calls below need it.
        builder.Services.AddRouting();
        builder.Services.AddSingleton(options);
        var database = Path.Combine(options.DataFolder, DATABASE);
        // The factory runs when the database is first asked for, at the latest further down in
        // this method, so trouble with opening it surfaces from Create and not from a player's
        // request.
        builder.Services.AddSingleton(_ => options.IsGamesOwn ? DatabaseCopy.Open(database) : new Database(database));
        builder.Services.AddSingleton<GameCalls>();
        builder.Services.AddSingleton<MakerAccounts>();
        builder.Services.AddSingleton<ServerFaults>();
        builder.Services.AddSingleton<RequestLog>();
        // An empty builder has no web server either; the host has to add one or the application
        // can't start.
        host(builder);

        var app = builder.Build();
        if (options.IsUnderTest)
        {
            // Middleware runs in the order in which it is added: Spoil gets a request before Keep
            // does, and gets control back after it.
            app.Use(app.Services.GetRequiredService<ServerFaults>().Spoil);
            app.Use(app.Services.GetRequiredService<RequestLog>().Keep);
        }

        // The game asks here whether anybody is there.
        app.MapGet("/", () => "The platform server is running.");
        app.Services.GetRequiredService<GameCalls>().Map(app);
        app.Services.GetRequiredService<MakerAccounts>().Map(app);
        MapContent(app, options);

        var data = app.Services.GetRequiredService<Database>();
        // An empty key counts as none. Then the routes below "/admin" don't exist, instead of
        // existing with a key that is empty.
        if (options.AdminKey is { Length: > 0 } key)
            MapAdministration(app, options, data, key);
        if (options.PublicationFile is { } file)
            PublishFile(file, data, options);
        return app;
    }

    private static void PublishFile(string path, Database data, PlatformOptions options)
    {
        try
        {
            Publication.Publish(File.ReadAllText(path), data, options.Clock.GetUtcNow().ToUnixTimeSeconds(), isRepeated: true);
        }
        catch (JsonReadException exception)
        {
            // Adds the path for the keeper and keeps the exception's type, which the program's
            // start catches to end with a message.
            throw new JsonReadException($"{path} can't be published. {exception.Message}", exception);
        }
    }

    /// <summary>What is in it concerns nobody but the server's own user. One that is there already may hold other things too.</summary>
    private static void MakeFolder(string path)
    {
        // The overload with a file mode isn't supported on Windows. Elsewhere a new folder is open
        // to its owner alone (700).
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    private static void MapContent(WebApplication app, PlatformOptions options)
    {
        var folder = Path.Combine(options.DataFolder, "content");
        // The file provider below throws when its folder is missing.
        MakeFolder(folder);
        // "content/7/a.bin" in the data folder is served as "/content/7/a.bin". Files with an
        // extension unknown to the framework would get a 404 without ServeUnknownFileTypes.
        app.UseStaticFiles(new StaticFileOptions
        {
            RequestPath = CONTENT_PATH,
            FileProvider = new PhysicalFileProvider(folder),
            ServeUnknownFileTypes = true
        });
    }

    private static void MapAdministration(WebApplication app, PlatformOptions options, Database data, string key)
    {
        // The filter runs ahead of each handler in this group, so a route added to "admin" is
        // covered too, while one added to "app" isn't. A missing header is compared as empty text.
        var admin = app.MapGroup("/admin").AddEndpointFilter(async (context, next) =>
            Secrets.Equal(
                Encoding.UTF8.GetBytes(context.HttpContext.Request.Headers["X-Admin-Key"].ToString()), Encoding.UTF8.GetBytes(key))
                ? await next(context)
                : Results.Text("The X-Admin-Key is wrong.\n", statusCode: StatusCodes.Status401Unauthorized));
        admin.MapGet("/tickets", () => Results.Text(SupportDesk.Unanswered(data), "application/json"));
        // An empty body, or none from the reader, gives 400; a reply that the support desk doesn't
        // take gives 404.
        admin.MapPost("/tickets/{ticket:long}", async (long ticket, HttpRequest request) =>
            await request.ReadBodyAsync(options.MaxBodyBytes) is not { Length: > 0 } text ? Results.BadRequest()
            : SupportDesk.Reply(data, ticket, text) ? Results.Ok()
            : Results.NotFound());
        admin.MapPost("/publish", async (HttpRequest request) =>
        {
            try
            {
                // A body that comes back as null is reported through the same exception as
                // unreadable JSON, so both end as a 400 with their message.
                Publication.Publish(
                    await request.ReadBodyAsync(options.MaxBodyBytes) ?? throw new JsonReadException("It is too long."),
                    data,
                    options.Clock.GetUtcNow().ToUnixTimeSeconds());
                return Results.Text("Published.\n");
            }
            catch (JsonReadException exception)
            {
                return Results.Text(exception.Message + "\n", statusCode: StatusCodes.Status400BadRequest);
            }
        });
    }
}
