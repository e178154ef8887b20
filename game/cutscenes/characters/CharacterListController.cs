/*
 * Carries out the script commands that deal with characters. OnCreated hands this object to the
 * dialogue runner; AddCharacter makes a view through the factory of its kind and lists it by ID,
 * and the other commands find it there and pass the work on. What a command does therefore depends
 * on the kind of view: captions, for instance, ignore scale and offset.
 */
namespace Amberlea.Cutscenes;

/// <summary>Lets scripts bring characters on, have them act, and see them off.</summary>
public sealed class CharacterListController : Component
{
    [Inject] private readonly DialogueRunner _dialogueRunner = null!;
    [Inject] private readonly CutsceneHalfCharacterView.Factory _halfCharacterViewFactory = null!;
    [Inject] private readonly CutsceneFullCharacterView.Factory _fullCharacterViewFactory = null!;
    [Inject] private readonly CutsceneBottomCaptionCharacterView.Factory _bottomCaptionCharacterViewFactory = null!;
    [Inject] private readonly CutsceneTopCaptionCharacterView.Factory _topCaptionCharacterViewFactory = null!;
    [Inject] private readonly DialogueController _dialogueController = null!;
    [Inject] private readonly CutsceneControllerTools _cutsceneControllerTools = null!;
    [Inject] private readonly CutsceneController _cutsceneController = null!;

    /// <summary>
    /// Holds the characters that commands can reach. IDs are compared exactly, so "Pim" and "pim"
    /// are two characters.
    /// </summary>
    private readonly Dictionary<string, CutsceneCharacterView> _activeCharacterViews = new(StringComparer.Ordinal);

    public CutsceneCharacterView GetActiveCharacterWithID(string characterID) =>
        _activeCharacterViews.TryGetValue(characterID, out var character)
        ? character
        : throw new InvalidOperationException("GetActiveCharacterWithID: Character with ID doesn't exists: " + characterID);

    /// <summary>Brings a character into being, in the middle until it gets its place.</summary>
    [ScriptCommand("AddCharacter")]
    public void AddCharacter(string characterID, string characterType, string spriteID)
    {
        // Checked before a factory is called, so a duplicate ID leaves no unlisted view behind.
        if (_activeCharacterViews.ContainsKey(characterID))
            throw new InvalidOperationException(
                $"AddCharacter: Character with ID '{characterID}'. Character cannot be created as a character with the same ID already exists in the scene");

        CutsceneCharacterView character = characterType switch
        {
            "Half" => _halfCharacterViewFactory.Create(new(characterID, CutsceneCharacterTypes.Half)),
            "Full" => _fullCharacterViewFactory.Create(new(characterID, CutsceneCharacterTypes.Full)),
            "TopCap" => _topCaptionCharacterViewFactory.Create(new(characterID, CutsceneCharacterTypes.TopCap)),
            "BottomCap" => _bottomCaptionCharacterViewFactory.Create(new(characterID, CutsceneCharacterTypes.BottomCap)),
            _ => throw new InvalidOperationException(
                $"AddCharacter: Character with ID '{characterID}'And Type '{characterType}' cannot be created! Character types must be in the form of 'Half', 'Full', 'TopCap' or 'BottomCap'"),
        };
        character.Transform.LocalPosition = default;
        _activeCharacterViews.Add(characterID, character);
        // Sprite and scale look the view up by its ID, so it must be in the list by now.
        SetCharacterSprite(characterID, spriteID);
        SetCharacterScale(characterID, 1);
    }

    [ScriptCommand("RemoveCharacter")]
    public Routine RemoveCharacter(string characterID, string transitionType, float duration = 0.5f, bool waitForCompletion = true)
    {
        var character = GetActiveCharacterWithID(characterID);
        // Otherwise the dialogue controller would still hold a speaker that is about to be
        // destroyed.
        if (_dialogueController.ActiveSpeakingCharacter == character)
            _dialogueController.ActiveSpeakingCharacter = null;
        // Taken off the list before the exit is played: the ID is free at once, and later commands
        // can't reach the leaving view.
        _activeCharacterViews.Remove(characterID);
        return character.AnimateAndDestroy(_cutsceneControllerTools.GetTransitionType(transitionType), duration, waitForCompletion);
    }

    [ScriptCommand("SetCharacterStagePosition")]
    public Routine? SetCharacterStagePosition(
        string characterID, string stagePosition, string transitionType, float duration = 0.5f, bool waitForCompletion = true)
    {
        var character = GetActiveCharacterWithID(characterID);
        var position = _cutsceneControllerTools.GetStagePosition(stagePosition);
        character.DialogueView.SetDialogueViewPosition(position);
        // Null means that there is nothing to wait for, as with a caption or an instant move.
        var movement = character.MoveCharacterToPosition(
            position, _cutsceneControllerTools.GetTransitionType(transitionType), duration, waitForCompletion);
        // Comes after the move because that may mirror the character, and the text with it. The
        // new facing is set at once, not at the end of the animation, so there is no need to wait.
        character.DialogueView.TurnTextToReader();
        return movement;
    }

    [ScriptCommand("PlayEmote")]
    public void PlayEmote(string characterID, string emoteID) => GetActiveCharacterWithID(characterID).PlayEmote(emoteID);

    [ScriptCommand("SetCharacterSprite")]
    public void SetCharacterSprite(string characterID, string spriteID) => GetActiveCharacterWithID(characterID).SetSprite(spriteID);

    /// <summary>
    /// Takes effect only where the view overrides SetAnimation. A full character does; a caption
    /// keeps the empty base method.
    /// </summary>
    [ScriptCommand("SetCharacterSkeleton")]
    public void SetCharacterSkeleton(string characterID, string skeletonPropID, string animationID, bool shouldLoop = false) =>
        GetActiveCharacterWithID(characterID).SetAnimation(
            _cutsceneController.GetCachedSkeletonAssetInfoWithID(skeletonPropID), animationID, shouldLoop);

    [ScriptCommand("SetCharacterScale")]
    public void SetCharacterScale(string characterID, float scale) => GetActiveCharacterWithID(characterID).SetCharacterScale(scale);

    /// <summary>
    /// For a full character the offset counts from its default place, not from the last offset: 10
    /// and then 20 ends at 20.
    /// </summary>
    [ScriptCommand("SetCharacterOffset")]
    public void SetCharacterOffset(string characterID, float xOffset, float yOffset) =>
        GetActiveCharacterWithID(characterID).SetCharacterOffset(new(xOffset, yOffset));

    /// <summary>
    /// Turns the picture's frame, while a stage position turns the holder around it. A flip
    /// therefore outlasts a change of place.
    /// </summary>
    [ScriptCommand("FlipCharacter")]
    public void FlipCharacter(string characterID) => GetActiveCharacterWithID(characterID).FlipCharacter();

    protected override void OnCreated() => _dialogueRunner.AddCommands(this);
}
