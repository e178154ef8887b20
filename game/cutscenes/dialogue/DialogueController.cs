/*
 * Shows the dialogue runner's lines in the bubble of ActiveSpeakingCharacter, which a script must
 * set before the first line. RunLine writes the text, fades the bubble in, types the letters, and
 * after a pause shows the continue sign. DismissLine fades the bubble out again. The effects share
 * one stop token: while it can be interrupted, a tap cuts the effect short, and otherwise the tap
 * asks the runner to go on. _currentLine tells whether a line is up, and portraits read that
 * through IsLineShown to set their light.
 */
namespace Amberlea.Cutscenes;

/// <summary>
/// Writes each line into the bubble of whoever speaks, letter by letter. A tap shows the rest at once, the next one goes on.
/// </summary>
public sealed class DialogueController : DialogueViewBase
{
    private const int LETTERS_PER_SOUND = 4;

    [Inject] private readonly DialogueRunner _dialogueRunner = null!;
    [Inject] private readonly CharacterListController _characterListController = null!;
    [Inject] private readonly CutsceneController _cutsceneController = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private readonly InterruptToken _currentStopToken = new();
    private LocalisedLine? _currentLine;
    /// <summary>
    /// Counts on from line to line and is not reset.
    /// </summary>
    private int _typed;

    public event Action? OnCharacterTyped;

    public CutsceneCharacterView? ActiveSpeakingCharacter { get; set; }

    public bool IsLineShown => _currentLine is not null;

    public bool UseFadeEffect { get; init; } = true;

    public float FadeInTime { get; init; } = 0.25f;

    public float FadeOutTime { get; init; } = 0.05f;

    public bool UseTypewriterEffect { get; init; } = true;

    /// <summary>Letters a second.</summary>
    public float TypewriterEffectSpeed { get; init; } = 20;

    /// <summary>Seconds from the end of a line to the sign that the player may go on.</summary>
    public float HoldTime { get; init; } = 1;

    /// <summary>Goes on by itself after that time.</summary>
    public bool AutoAdvance { get; init; }

    /// <summary>In a bubble without a place for the name, keeps it in front of the text.</summary>
    public bool ShowCharacterNameInLineView { get; init; }

    private DialogueView Bubble => ActiveSpeakingCharacter?.DialogueView
        ?? throw new InvalidOperationException("RunLine: A speaking character must be set to display a line of text (currently null) ");

    /// <summary>
    /// Without a sprite ID the character keeps its present picture.
    /// </summary>
    [ScriptCommand("SetSpeakingCharacter")]
    public void SetSpeakingCharacter(string characterID, string? spriteID = null)
    {
        ActiveSpeakingCharacter = _characterListController.GetActiveCharacterWithID(characterID);
        if (spriteID is not null)
            ActiveSpeakingCharacter.SetSprite(spriteID);
    }

    /// <summary>
    /// Offsets add up: two calls with 10 shift the bubble by 20.
    /// </summary>
    [ScriptCommand("SetSpeechBubblePositionOffset")]
    public void SetSpeechBubblePositionOffset(string characterID, float xOffset, float yOffset) =>
        _characterListController.GetActiveCharacterWithID(characterID).DialogueView.SetViewPositionOffset(xOffset, yOffset, 0);

    public override void RunLine(LocalisedLine dialogueLine, Action onDialogueLineFinished)
    {
        // Ends what is left of an earlier line, so that two routines don't write at the same time.
        StopRoutines();
        // Taken once, so the whole line stays in this bubble even if the speaker changes
        // meanwhile. Without a speaker it throws before the line counts as shown.
        var bubble = Bubble;
        _cutsceneController.SetContinueButtonState(CutsceneContinueButton.ButtonState.TappableNotVisible);
        _currentLine = dialogueLine;
        StartRoutine(Steps());

        IEnumerator<Wait> Steps()
        {
            Write(bubble, dialogueLine);
            yield return Wait.For(Present(bubble));
            // The effects are over or cut short, so from here on a tap goes on to the next line,
            // even before the sign appears.
            _currentStopToken.Complete();
            // Needed after a tap, which can leave the bubble half faded and the text half typed.
            ShowWhole(bubble);
            if (HoldTime > 0)
                yield return Wait.Seconds(HoldTime);
            _cutsceneController.SetContinueButtonState(CutsceneContinueButton.ButtonState.TappableAndVisible);
            // Otherwise the routine just ends, and the line stays until the player taps.
            if (AutoAdvance)
                onDialogueLineFinished();
        }
    }

    public override void InterruptLine(LocalisedLine dialogueLine, Action onInterruptLineFinished)
    {
        _currentLine = dialogueLine;
        // The steps of RunLine end here, so they can't type over the whole text or report the line
        // as finished later.
        StopRoutines();
        Write(Bubble, dialogueLine);
        ShowWhole(Bubble);
        onInterruptLineFinished();
    }

    public override void DismissLine(Action onDismissalComplete)
    {
        // Cleared before the fade, so taps during it do nothing and the portraits hold their
        // light.
        _currentLine = null;
        StartRoutine(Dismiss(Bubble, onDismissalComplete));
    }

    public override void DialogueComplete()
    {
        // A line that was already dismissed needs no second fade.
        if (_currentLine is null)
            return;

        _currentLine = null;
        StartRoutine(Dismiss(Bubble, null));
    }

    public override void UserRequestedViewAdvancement()
    {
        if (_currentLine is null)
            return;

        if (_currentStopToken.CanInterrupt)
            _currentStopToken.Interrupt();
        else
            RequestInterrupt?.Invoke();
    }

    protected override void OnCreated()
    {
        _dialogueRunner.AddCommands(this);
        OnCharacterTyped += PlayTypingSound;
    }

    /// <summary>
    /// The highest number stands for all letters, whatever the length, and so also ends IsTyping.
    /// </summary>
    private static void ShowWhole(DialogueView bubble) => (bubble.LineText.VisibleCharacters, bubble.BubbleGroup.Alpha) = (int.MaxValue, 1);

    private void Write(DialogueView bubble, LocalisedLine line)
    {
        // SetDialogueViewPosition switches the bubble off, so each line switches it on again.
        bubble.LineText.Object.Active = bubble.BubbleGroup.Object.Active = true;
        // A line without a speaker empties the label, or the last name would stay.
        if (bubble.CharacterNameText is { } name)
            name.Text = line.CharacterName ?? "";
        bubble.LineText.Text = bubble.CharacterNameText is null && ShowCharacterNameInLineView
            ? line.RawText
            : line.TextWithoutCharacterName;
        // Hidden before the fade begins, so the text doesn't flash up whole before it is typed.
        bubble.LineText.VisibleCharacters = UseTypewriterEffect ? 0 : int.MaxValue;
    }

    private IEnumerator<Wait> Present(DialogueView bubble)
    {
        if (UseFadeEffect)
        {
            yield return Wait.For(DialogueEffects.Fade(bubble.BubbleGroup, 0, 1, FadeInTime, _currentStopToken));
            // One tap during the fade skips the typing too, and RunLine then shows everything.
            if (_currentStopToken.WasInterrupted)
                yield break;
        }

        bubble.BubbleGroup.Alpha = 1;
        if (UseTypewriterEffect)
            yield return Wait.For(
                DialogueEffects.Typewriter(bubble.LineText, TypewriterEffectSpeed, () => OnCharacterTyped?.Invoke(), _currentStopToken));
    }

    private IEnumerator<Wait> Dismiss(DialogueView bubble, Action? onDismissalComplete)
    {
        if (UseFadeEffect)
            yield return Wait.For(DialogueEffects.Fade(bubble.BubbleGroup, 1, 0, FadeOutTime, _currentStopToken));
        _currentStopToken.Complete();
        // Also covers the case without a fade, and one that was cut short.
        bubble.BubbleGroup.Alpha = 0;
        onDismissalComplete?.Invoke();
    }

    private void PlayTypingSound()
    {
        // Sounds on letters 1, 5 and 9. After a first line of ten letters the count stands at 10,
        // so the next line sounds first on its third letter.
        if (_typed++ % LETTERS_PER_SOUND == 0)
            _audioController.FireAndForget("event:/SFX/Other/Dialog_Characters");
    }
}
