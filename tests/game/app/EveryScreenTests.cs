using System.Reflection;
using Amberlea.Cutscenes;
using Amberlea.Friends;
using Amberlea.Gallery;
using Amberlea.Tests.Engine;
using Quillon.Gatewise.UI;

namespace Amberlea.Tests.App;

public sealed class EveryScreenTests
{
    /// <summary>Overlays that belong to another screen than the garden.</summary>
    private static readonly Dictionary<string, string> SCREEN_BELOW = new()
    {
        ["ItemBundleUI"] = "HiveScene",
        ["MergeGridAbilityHUD"] = "HiveScene",
        ["OverworldStatusHUD"] = "OverworldScene",
    };

    /// <summary>Worlds, and what goes by itself.</summary>
    private static readonly string[] WITHOUT_WAY_BACK =
    [
        "GardenScene", "HiveScene", "OverworldScene", "CutsceneViewerScene", "SceneTransitionScene", "NewFlowerDiscoveredScene",
        "ItemBundleUI",
    ];

    private readonly HashSet<string> _seen = [];
    private readonly List<string> _complaints = [];

    /// <summary>What has to be told what to show, such as a dialog, needs a sample in the gallery.</summary>
    [Fact]
    public void Every_page_of_the_gallery_and_every_scene_of_the_game_opens_without_a_warning_and_the_back_key_leads_out()
    {
        var keys = typeof(GalleryPage).Assembly.GetTypes().Select(type => type.GetCustomAttribute<SceneAttribute>()?.Key).OfType<string>();
        foreach (var page in keys.Where(key => key.StartsWith($"{GalleryPage.KEY}/", StringComparison.Ordinal)))
            OpenPage(page);

        List<string> scenes;
        using (var game = HeadlessGame.AtLevel(4))
        {
            game.Get<QuipSceneController>().OpenSceneAsync(new("PORTRAIT_FORESTFRIEND_001", "OKAY")).Forget();
            Note("QuipScene", game.Play().Runtime, game.Lines);
            scenes = [.. game.Container.All<SceneController>().Select(controller => controller.SceneAssetID)];
        }

        foreach (var scene in scenes.Where(scene => !_seen.Contains(scene)))
            OpenScene(scene);
        Assert.True(_complaints.Count == 0, string.Join('\n', _complaints));
    }

    private void OpenPage(string page)
    {
        using var game = new TestRuntime();
        game.Runtime.Scenes.Register(typeof(LoginView).Assembly);
        game.Runtime.Scenes.Register(typeof(GalleryPage).Assembly);
        game.Runtime.Scenes.Load(page).Loaded.Forget();
        game.Frame(20, seconds: 0.1);
        Note(page, game.Runtime, game.Lines);
        if (game.Runtime.Scenes.Find<ModalDialogView>() is not { } dialog)
            return;

        game.Frame(40, seconds: 0.1);
        game.Runtime.Input.PressKey(Key.Escape);
        game.Runtime.Input.ReleaseKey(Key.Escape);
        game.Frame(20, seconds: 0.1);
        if (dialog.Exists())
            _complaints.Add($"{page}: the back key doesn't close it");
    }

    private void OpenScene(string scene)
    {
        using var game = HeadlessGame.AtLevel(4).Expect("");
        foreach (var friend in game.Get<DataStore>().Get<ForestFriendData>().Items)
            game.Get<ForestFriend.Factory>().Create(friend.ID).FriendshipLevel = 1;
        if (SCREEN_BELOW.TryGetValue(scene, out var below))
            game.Open(below);
        below = game.Screens;

        if (game.Container.All<SceneController>().Single(controller => controller.SceneAssetID == scene)
            is CutsceneSceneController cutscenes)
            cutscenes.StartCutsceneAsync("CUTSCENE_HIVE_INTRO").Forget();
        else
            game.Open(scene);
        Note(scene, game.Play(0.5).Runtime, game.Lines);
        if (!WITHOUT_WAY_BACK.Contains(scene) && game.Play().PressBack().Play(3).Screens != below)
            _complaints.Add($"{scene}: the back key leads from there to {game.Screens}");
    }

    private void Note(string opened, Runtime runtime, IEnumerable<LogLine> lines)
    {
        runtime.Drawing.Draw();
        _seen.UnionWith(runtime.Scenes.Loaded.Select(scene => scene.Name));
        _complaints.AddRange(
            lines.Where(l => l.Level is LogLevel.Warning or LogLevel.Error or LogLevel.Exception).Select(l => $"{opened}: {l.Text}"));
    }
}
