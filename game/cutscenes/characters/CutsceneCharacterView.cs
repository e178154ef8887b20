using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>
/// Somebody who speaks. The holder carries size and place; in it the picture's frame is what turns to the other side, with
/// speech bubble and emotes, so that a bubble always points towards the middle.
/// </summary>
public abstract class CutsceneCharacterView : StageView
{
    [Inject] private readonly CutsceneController _cutsceneController = null!;

    public CutsceneCharacterData CharacterData { get; set; } = null!;

    public DialogueView DialogueView { get; private set; } = null!;

    protected UiRect CharacterHolder { get; private set; } = null!;

    protected Image CharacterImage { get; private set; } = null!;

    protected UiRect CharacterImageRectangle { get; private set; } = null!;

    protected SkeletonImage EmoteGraphic { get; private set; } = null!;

    [Inject]
    public void Init(CutsceneCharacterData characterData) => CharacterData = characterData;

    /// <returns>Nothing if there is nothing to wait for.</returns>
    public virtual Routine? MoveCharacterToPosition(
        StagePositions stagePosition, ViewTransitionTypes viewTransition, float duration, bool waitForCompletion) => null;

    /// <summary>Shows a moving figure in place of the picture, where the kind can.</summary>
    public virtual void SetAnimation(SkeletonAssetData skeletonAssetData, string animationName, bool shouldLoop)
    {
    }

    public virtual void SetCharacterScale(float scale)
    {
    }

    public virtual void SetCharacterOffset(Vector2 offset)
    {
    }

    public abstract Routine AnimateAndDestroy(ViewTransitionTypes transitionType, float duration, bool waitForCompletion);

    /// <summary>Shows the picture that is named after the character, its kind and this ID, such as Pim_Half_Happy.</summary>
    public virtual void SetSprite(string spriteID)
    {
        CharacterImage.Picture = _cutsceneController.GetCachedSpriteWithID(
            $"{CharacterData.CharacterID}_{CharacterData.CharacterType}_{spriteID}");
        CharacterImage.Object.Active = true;
    }

    public void PlayEmote(string emoteID)
    {
        var emotes = EmoteGraphic.Skeleton!;
        if (emotes.Data.Find(emoteID) is null)
            Log.Error("FireEmote: animation not found " + emoteID);
        emotes.StopAll();
        emotes.FlipX = EmoteGraphic.Transform.WorldScale.X < 0;
        emotes.Play(emoteID);
    }

    /// <summary>Turns the character round. What it says stays readable.</summary>
    public void FlipCharacter()
    {
        CharacterImageRectangle.LocalScale = new(CharacterImageRectangle.LocalScale.X < 0 ? 1 : -1, 1, 1);
        DialogueView.TurnTextToReader();
    }

    /// <summary>Puts the parts that all kinds have on a new view.</summary>
    /// <param name="holder">The place of the character in its view.</param>
    /// <param name="emote">Where emotes rise, in shares of the picture.</param>
    protected void Furnish(Layout holder, Vector2 emote, Func<SceneObject, DialogueView> addBubble)
    {
        var frame = this.AddPanel("Holder", holder);
        CharacterHolder = (UiRect)frame.Transform;
        var turning = frame.AddPanel("Frame", Layout.Fill());
        CharacterImageRectangle = (UiRect)turning.Transform;
        CharacterImage = turning.AddPanel("Picture", Layout.Fill().About(0.5f, 0)).Add(new Image { TakesTaps = false, KeepsShape = true });
        AddFigure(turning);
        EmoteGraphic = turning.AddPanel("Emote", Layout.At(emote.X, emote.Y, 0, 0)).Add<SkeletonImage>();
        EmoteGraphic.Show(Object.Runtime.Skeletons.Find("emote"));
        DialogueView = addBubble(turning);
    }

    /// <summary>Adds what a kind has between picture and emotes.</summary>
    protected virtual void AddFigure(SceneObject frame)
    {
    }
}
