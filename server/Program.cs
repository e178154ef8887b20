using System.Net.Mail;
using Amberlea.Server;

// A variable's name can't hold a dash.
var variables = new ConfigurationBuilder().AddEnvironmentVariables("AMBERLEA_").Build().AsEnumerable();
var configuration = new ConfigurationBuilder()
    .AddInMemoryCollection(variables.Select(v => KeyValuePair.Create(v.Key.Replace('_', '-'), v.Value))).AddCommandLine(args).Build();
var address = configuration["address"] ?? "http://localhost:5080";
var folder = configuration["data"]
    ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Amberlea", "server");

await using var app = PlatformApplication.Create(
    new()
    {
        DataFolder = folder,
        PublicAddress = (configuration["public-address"] ?? address).TrimEnd('/'),
        OAuthClientId = configuration["oauth-id"] ?? "",
        OAuthClientSecret = configuration["oauth-secret"] ?? "",
        AdminKey = configuration["admin-key"],
        PublicationFile = configuration["publication"],
        SendMail = configuration["smtp-host"] is { } smtp ? SendBySmtp(smtp) : WriteToOutbox(Path.Combine(folder, "outbox")),
    },
    builder =>
    {
        builder.WebHost.UseKestrel().UseUrls(address);

        // Below a warning the framework logs whole addresses, with players' mail addresses and sign-in tokens in them.
        builder.Logging.AddConsole().AddFilter("Microsoft.AspNetCore", LogLevel.Warning);
    });
await app.RunAsync();

SendMail SendBySmtp(string host) => async (recipient, subject, text) =>
{
    using var client =
        new SmtpClient(host, int.Parse(configuration["smtp-port"] ?? "25", System.Globalization.CultureInfo.InvariantCulture));
    using var mail = new MailMessage(configuration["smtp-from"] ?? "game@localhost", recipient, subject, text);
    await client.SendMailAsync(mail);
};

// Without a mail server the links can be opened from here.
static SendMail WriteToOutbox(string outbox) => (recipient, subject, text) =>
{
    Directory.CreateDirectory(outbox);
    return File.WriteAllTextAsync(Path.Combine(outbox, $"{Guid.NewGuid()}.txt"), $"To: {recipient}\nSubject: {subject}\n\n{text}\n");
};
