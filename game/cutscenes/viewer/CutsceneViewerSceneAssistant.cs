/*
 * Fills the list with one button for each scene of the dialogue script. Those buttons and the
 * replay button end in HandleButtonOnClickEvent, which remembers the scene's name and then starts
 * its cutscene. The name and the scroll position are kept in the injected Settings, not in this
 * component, so OnStart can read them back when the list is opened again.
 */
namespace Amberlea.Cutscenes;

/// <summary>Lists all cutscenes and plays the one that is tapped, also for a player who has switched them off.</summary>
public sealed class CutsceneViewerSceneAssistant : Component, ISceneControllerAssistant
{
    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;
    [Inject] private readonly DialogueRunner _dialogueRunner = null!;
    [Inject] private readonly Settings _settings = null!;

    public required ScrollView ScrollView { get; init; }

    public required Button ReplayButton { get; init; }

    public required Label ReplayLabel { get; init; }

    public string PreviousCutscene
    {
        get => _settings.PreviousCutscene;
        set => _settings.PreviousCutscene = value;
    }

    public float LastScrollYPosition
    {
        get => _settings.LastScrollYPosition;
        set => _settings.LastScrollYPosition = value;
    }

    public void HandleButtonOnClickEvent(string cutsceneID)
    {
        PreviousCutscene = cutsceneID;
        // The click doesn't wait for the cutscene.
        _cutsceneSceneController.StartCutsceneAsync(cutsceneID).Forget();
    }

    public void UpdateScrollYPosition() => LastScrollYPosition = ScrollView.NormalisedPosition.Y;

    protected override void OnStart()
    {
        foreach (var scene in _dialogueRunner.Script.Scenes)
            ScrollView.Content.AddButton(scene.Name, scene.Name, ButtonStyle.Secondary, Layout.Centre(0, 0)).OnClicked += () =>
                HandleButtonOnClickEvent(scene.Name);

        // Settings starts with an empty name, so both stay hidden until a first cutscene has been
        // chosen.
        ReplayButton.Object.Active = ReplayLabel.Object.Active = PreviousCutscene.Length > 0;
        ReplayButton.Label!.Text = PreviousCutscene;
        // Reads the name at the click, so it replays the latest choice.
        ReplayButton.OnClicked += () => HandleButtonOnClickEvent(PreviousCutscene);
        _cutsceneSceneController.CutscenesEnabled = true;
        ScrollView.NormalisedPosition = new(0, LastScrollYPosition);
        // Added only after the position is restored, so that this first change doesn't come back
        // through the handler.
        ScrollView.OnMoved += _ => UpdateScrollYPosition();
    }

    /// <summary>What the list remembers while it is closed.</summary>
    public sealed class Settings
    {
        public string PreviousCutscene { get; set; } = "";

        /// <summary>1 is the upper end.</summary>
        public float LastScrollYPosition { get; set; } = 1;
    }
}
