using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Cutscenes;

/// <summary>Plays one cutscene from its first line to its end, or until the player skips it.</summary>
public sealed class CutsceneSceneAssistant : Component, ISceneControllerAssistant
{
    /// <summary>Whoever presses the back key twice to close a dialog hasn't seen yet that a cutscene came after it.</summary>
    private const float NOTICING_SECONDS = 1;
    private const float FADE_DURATION = 0.25f;
    private const string MUSIC = "event:/Music/Cutscene";

    [Inject] private readonly DialogueRunner _dialogueRunner = null!;
    [Inject] private readonly CutsceneController _cutsceneController = null!;
    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;
    [Inject] private readonly ModalDialogController _modalDialogController = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private string _sceneID = "";
    private string _musicBefore = "";
    private float _seconds;
    private bool _isOver;

    public Button SkipButton { get; set; } = null!;

    public void PlayCutscene(string sceneID, bool displayAsOverlay)
    {
        _audioController.FireAndForget("event:/Stings/Launch_Cutscene");
        PlayMusicAsync().Forget();
        _sceneID = sceneID;
        LogEvent("CutsceneStarted");
        _cutsceneController.DisplayCutsceneAsOverlay = displayAsOverlay;
        _cutsceneController.UpdateCutsceneAsOverlayImage();
        Observe(h => _dialogueRunner.OnDialogueComplete += h, h => _dialogueRunner.OnDialogueComplete -= h, CloseCutscene);
        _dialogueRunner.StartDialogue(sceneID);
    }

    /// <summary>The script has come to its end.</summary>
    public void CloseCutscene()
    {
        if (_isOver)
            return;

        _isOver = true;
        _audioController.FireAndForget("event:/Stings/Finish_Cutscene");
        LogEvent("CutsceneFinished");
        _cutsceneSceneController.CloseCutsceneAsync().Forget();
    }

    public void SkipButtonClicked()
    {
        if (_isOver)
            return;

        _isOver = true;
        _dialogueRunner.Stop();
        LogEvent("CutsceneSkipped");
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Hurry");
        _cutsceneSceneController.CloseCutsceneAsync().Forget();
    }

    /// <summary>Uncovers the screen below.</summary>
    public Task FadeOutAsync() => Await(Object.Add<Group>().FadeTo(0, FADE_DURATION));

    protected override void OnCreated()
    {
        Own(_modalDialogController.CreateDialogStashScope(this));
        Object.Add<BackNavigationBlocker>();
    }

    protected override void OnFrame(float delta)
    {
        _seconds += delta;
        if (_seconds > NOTICING_SECONDS && Object.Runtime.Input.WentUp(Key.Escape))
            SkipButton.Press();
    }

    protected override void OnDestroyed()
    {
        // A screen that has come meanwhile brought its own.
        if (_audioController.MusicTrack == MUSIC)
            _audioController.PlayMusicEvent(_musicBefore);
    }

    /// <summary>The first scene of a new game begins before the garden's music, which must come first here too.</summary>
    private async Task PlayMusicAsync()
    {
        await Await(_audioController.InitialiseAsync());
        _musicBefore = _audioController.MusicTrack;
        _audioController.PlayMusicEvent(MUSIC);
    }

    private void LogEvent(string name) => _analyticsManager.LogEvent(name, [new("CutsceneID", _sceneID)]);
}
