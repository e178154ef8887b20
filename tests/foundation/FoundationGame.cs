using Amberlea.Tests.Engine;
using Quillon.Keystrand.Core;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.Injection;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Foundation;

/// <summary>The foundation alone, started in a game with a few English and French texts.</summary>
internal sealed class FoundationGame : IDisposable
{
    private readonly string _content = Directory.CreateTempSubdirectory("amberlea-texts-").FullName;
    private readonly string _folder = Directory.CreateTempSubdirectory("amberlea-device-").FullName;

    public FoundationGame()
    {
        WriteTable("Core_English", ("HELLO", "Good day"), ("HELLO", "Hello"), ("BOTH", "core"));
        WriteTable("GameCore_English", ("FACT", "Bees hum in F."));
        WriteTable(
            "Game_English",
            ("BOTH", "game"), ("TO", "To [[HELLO]], {0}!"), ("LOOP", "a [[LOOP]] b"), ("ONLY_ENGLISH", "English\\nonly"),
            ("BRACES", "{{x}}"),
            ("MANY", string.Concat(Enumerable.Range(0, 25).Select(i => $"[[HELLO{i}]]"))), ("OPEN", "]] a [[HELLO]] b [["));
        WriteTable("Core_French", ("HELLO", "Bonjour"));
        WriteTable("Game_French", ("BOTH", "jeu"), ("TO", "À [[HELLO]], {0} !"));
        Frames = Start();
    }

    public TestRuntime Frames { get; private set; }

    public Runtime Runtime => Frames.Runtime;

    public ILocalisationProvider Texts => Get<ILocalisationProvider>();

    public FoundationUserData Settings => Get<FoundationUserData>();

    public T Get<T>()
        where T : class => Runtime.Project.Resolve<T>();

    /// <summary>Ends the game and starts it anew on the same device.</summary>
    public void Restart()
    {
        Frames.Dispose();
        Frames = Start();
    }

    /// <summary>Puts a downloaded file on the device.</summary>
    public void Download(string name, string text) => File.WriteAllText(Path.Combine(_folder, name), TestContent.Encrypt(text));

    public void Dispose()
    {
        Frames.Dispose();
        Directory.Delete(_content, true);
        Directory.Delete(_folder, true);
    }

    private TestRuntime Start()
    {
        var game = new TestRuntime(_content, _folder);
        game.Runtime.Scenes.Register(typeof(FoundationCore).Assembly);
        game.Runtime.Install(b => KeystrandGlobalInstaller.InstallBindings(b, new(
            new() { TermsOfService = "https://terms.example" },
            new()
            {
                EnableLocalisation = true,
                SupportedLanguages = [LanguageId.English, LanguageId.French],
                LocalisationSpreadsheets = [new("Texts", "", [new("Core"), new("GameCore"), new("Game")])],
            },
            new(),
            TestContent.KEY)));
        var core = game.Runtime.Project.Resolve<FoundationCore>();
        game.Await(StartAsync());
        Assert.True(core.IsCoreRunning);
        return game;

        async Task StartAsync()
        {
            await core.InitialiseAsync();
            await core.StartGame(default);
        }
    }

    private void WriteTable(string name, params (string Key, string Text)[] texts)
    {
        var folder = Directory.CreateDirectory(Path.Combine(_content, "Localisation")).FullName;
        File.WriteAllText(
            Path.Combine(folder, name + ".json"), Json.Write(new { _dict = texts.Select(t => new { K = t.Key, V = t.Text }) }));
    }
}
