/*
 * Starts the standalone server, or prints the help or writes a backup and ends without starting
 * one. Settings come from the command line and the environment, and Setting reads them for
 * everything below. The application is built first, which also publishes a publication file, then
 * started, and then the process waits for its shutdown. Expected failures on the way are told in
 * one line on the error stream with exit code 1; the other ways out return 0.
 */
using System.Globalization;
using System.Net.Mail;
using System.Net.Sockets;
using Amberlea.Server;
using Engine;
using Microsoft.Data.Sqlite;
using LogLevel = Microsoft.Extensions.Logging.LogLevel;

if (CommandLine.AsksForHelp(args))
{
    Console.WriteLine(CommandLine.Help);
    return 0;
}

IConfiguration configuration;
try
{
    // The prefix is cut off and keys ignore case, so AMBERLEA_DATA and --data share a key and the
    // later source, the command line, wins. AMBERLEA_ADMIN_KEY is kept as "ADMIN_KEY", apart from
    // "admin-key", which Setting tries first. An empty "--admin-key=" therefore switches off the
    // one from the environment.
    configuration = new ConfigurationBuilder().AddEnvironmentVariables("AMBERLEA_").AddInMemoryCollection(CommandLine.Read(args)).Build();
    var folder = Path.GetFullPath(
        Setting("data") ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Amberlea", "server"));
    // Done before the application is created, so a backup neither publishes anything nor takes a
    // port.
    if (Setting("backup") is { } backup)
    {
        DatabaseCopy.Write(backup, Path.Combine(folder, PlatformApplication.DATABASE));
        Console.WriteLine($"{backup} holds all that the server keeps of its players.");
        return 0;
    }

    var address = Setting("address") ?? "http://localhost:5080";
    if (Setting("public-address") is { } players)
        Settings.CheckAddress("public-address", players);
    else if (BindingAddress.Parse(address).Host is "*" or "+" or "0.0.0.0" or "[::]")
        Log.Warning("Without a public-address players can't fetch downloadable content, and sign-in links lead nowhere.");
    await using var app = PlatformApplication.Create(
        new()
        {
            DataFolder = folder,
            PublicAddress = (Setting("public-address") ?? address).TrimEnd('/'),
            OAuthClientId = Setting("oauth-id") ?? "",
            OAuthClientSecret = Setting("oauth-secret") ?? "",
            AdminKey = Setting("admin-key"),
            PublicationFile = Setting("publication"),
            SendMail = Setting("smtp-host") is { } host ? SendBySmtp(host) : WriteToOutbox(Path.Combine(folder, "outbox")),
        },
        builder =>
        {
            builder.WebHost.UseKestrel().UseUrls(address);

            // Below a warning the framework logs whole addresses, with players' mail addresses and sign-in tokens in them.
            // What keeps the server from starting is told below.
            builder.Logging.AddConsole().AddFilter("Microsoft.AspNetCore", LogLevel.Warning)
                .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        });
    try
    {
        // Started apart from the wait, so that a port in use or a bad address can be told from
        // later failures.
        await app.StartAsync();
    }
    catch (Exception exception) when (exception
        is IOException or SocketException or FormatException or ArgumentException or InvalidOperationException)
    {
        // Becomes an IOException because the outer catch lets SocketException, ArgumentException
        // and InvalidOperationException through. Only the first line of the message is kept.
        throw new IOException($"It can't listen on {address}. {exception.Message.Split('\n')[0]}", exception);
    }

    await app.WaitForShutdownAsync();
    return 0;
}
catch (Exception exception) when (exception
    is IOException or UnauthorizedAccessException or SqliteException or JsonReadException or FormatException)
{
    Console.Error.WriteLine($"The server ended: {exception.Message}");
    return 1;
}

// A variable of a shell can't have a dash in its name.
string? Setting(string name) => (configuration[name] ?? configuration[name.Replace('-', '_')]) is { Length: > 0 } value ? value : null;

SendMail SendBySmtp(string host)
{
    // Port and sender are read while the server is being set up, not at the first mail:
    // "--smtp-port=abc" throws a FormatException and ends the start.
    var port = int.Parse(Setting("smtp-port") ?? "25", CultureInfo.InvariantCulture);
    var from = Setting("smtp-from") ?? "game@localhost";
    if (!MailAddress.TryCreate(from, out var sender))
        throw new FormatException($"The smtp-from \"{from}\" is no mail address.");

    return async (recipient, subject, text) =>
    {
        using var client = new SmtpClient(host, port);
        using var mail = new MailMessage(sender, new(recipient)) { Subject = subject, Body = text };

        // Many providers swallow what goes to port 25. The game waits for 20 seconds only.
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(15));
        // After 15 seconds the token cancels the sending, and the caller gets a mail error that
        // names host and port, while the game is still waiting.
        try
        {
            await client.SendMailAsync(mail, patience.Token);
        }
        catch (OperationCanceledException)
        {
            throw new SmtpException($"{host}:{port} doesn't answer.");
        }
    };
}

// Without a mail server the links can be opened from here.
static SendMail WriteToOutbox(string outbox) => (recipient, subject, text) =>
{
    // Does nothing when the folder is there, and brings it back if it was deleted while the server
    // ran.
    Directory.CreateDirectory(outbox);
    // A fresh GUID names each file, so mails to the same recipient don't replace one another.
    SafeFile.Write(
        Path.Combine(outbox, $"{Guid.NewGuid()}.txt"), $"To: {recipient}\nSubject: {subject}\n\n{text}\n", isSecret: true);
    return Task.CompletedTask;
};
