/*
 * Turns script commands into pictures and subtitles on the cutscene stage. Initialize hands the
 * object to the DialogueRunner, so that scripts can reach the methods marked ScriptCommand. Adding
 * creates a view through an injected factory and files it in a dictionary under the script's name.
 * Later commands look the view up there, have names of eases, transitions and colours translated
 * by the cutscene controllers, and leave the animation to the view. The background is filed among
 * the props, but has a factory and commands of its own, and AddBackgroundProp must run before
 * those can work.
 */
using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>Lets scripts set the background and place pictures and subtitles on the stage, each under a name of their own.</summary>
public sealed class PropListController : IInitialisable
{
    [Inject] private readonly DialogueRunner _dialogueRunner = null!;
    /// <summary>
    /// Both prop factories have the same type, so only the Named ids tell them apart. They must
    /// match the ids given where the factories are bound, or backgrounds and props would land under
    /// the wrong parent.
    /// </summary>
    [Inject, Named("BackgroundProp")] private readonly CutscenePropView.Factory _cutscenePropViewFactoryBackground = null!;
    [Inject, Named("AssetContainer")] private readonly CutscenePropView.Factory _cutscenePropViewFactoryAssets = null!;
    [Inject, Named("AssetContainer")] private readonly CutsceneSubtitleView.Factory _cutsceneSubtitleViewFactoryAssets = null!;
    [Inject] private readonly CutsceneController _cutsceneController = null!;
    [Inject] private readonly CutsceneControllerTools _cutsceneControllerTools = null!;

    /// <summary>
    /// Names are compared by exact case, so "Tree" and "tree" are two props. The background sits in
    /// here too, which lets commands such as ScaleProp work on "Background", and makes AddProp
    /// throw for that name once it is taken.
    /// </summary>
    private readonly Dictionary<string, CutscenePropView> _activePropViews = new(StringComparer.Ordinal);
    /// <summary>
    /// Kept apart from the props, so a subtitle and a prop may bear the same name.
    /// </summary>
    private readonly Dictionary<string, CutsceneSubtitleView> _activeSubtitleViews = new(StringComparer.Ordinal);
    /// <summary>
    /// Null until AddBackgroundProp has run; SetBackgroundSprite takes null as the sign that there
    /// is no background yet.
    /// </summary>
    private string? _backgroundPropID;

    public void Initialize() => _dialogueRunner.AddCommands(this);

    /// <summary>
    /// Throws for an unknown name instead of returning null, so the commands below can use the
    /// result unchecked, and a misspelt name in a script shows up at the command that has it.
    /// </summary>
    public CutscenePropView GetActivePropWithID(string propID) => _activePropViews.TryGetValue(propID, out var prop)
        ? prop
        : throw new InvalidOperationException("GetActivePropWithID: Prop with ID doesn't exists: " + propID);

    public CutsceneSubtitleView GetActiveSubtitleWithID(string subtitlePropID) =>
        _activeSubtitleViews.TryGetValue(subtitlePropID, out var subtitle)
        ? subtitle
        : throw new InvalidOperationException("GetActiveSubtitleWithID: Subtitle with ID doesn't exists: " + subtitlePropID);

    /// <summary>The background is a prop like all others, under the name "Background".</summary>
    [ScriptCommand("AddBackgroundProp")]
    public void AddBackgroundProp(string spriteID, bool fitToScreen = true)
    {
        // Must be set before CreateBackgroundProp, which reads it to name the new object.
        _backgroundPropID = "Background";
        var background = CreateBackgroundProp(spriteID, Color.White);
        background.FitViewToScreen = fitToScreen;
        if (fitToScreen)
            background.ExpandViewSizeToWidthOfScreen();
        // Add throws if the name is taken, so a script can add the background only once unless it
        // removes the prop "Background" in between.
        _activePropViews.Add(_backgroundPropID, background);
        // The backdrop now covers the screen below, so the dimming laid over that screen is faded
        // out.
        _cutsceneController.LightScreenBelow();
    }

    /// <summary>Shows another background. One that fades in is there at once, and the old one fades away over it.</summary>
    [ScriptCommand("SetBackgroundSprite")]
    public Routine? SetBackgroundSprite(
        string spriteID, string transitionType = "Instant", float duration = 1, bool waitForCompletion = false)
    {
        if (_backgroundPropID is null)
            throw new InvalidOperationException(
                "SetBackgroundSprite: Background has not been initialised. 'AddBackgroundProp' must be run at the beginning of a script.");

        var transition = _cutsceneControllerTools.GetTransitionType(transitionType);
        var background = GetActivePropWithID(_backgroundPropID);
        // Only a fade needs a second view. Any other transition swaps the picture in place at
        // once, and duration and waitForCompletion then have no effect; null tells the caller that
        // there is nothing to wait for.
        if (transition != ViewTransitionTypes.Fade)
        {
            UpdateBackgroundPropSprite(background, spriteID, Color.White);
            return null;
        }

        // The copy takes over the old picture and its present tint, so both must be read before
        // the update below overwrites them. It isn't filed under any name: scripts keep reaching
        // the lasting view, and the copy is gone when AnimateAndDestroy has finished.
        var outgoing = CreateBackgroundProp(background.PropSprite!.Key, background.PropImage.Color);
        if (background.FitViewToScreen)
            outgoing.ExpandViewSizeToWidthOfScreen();
        // The lasting view gets the new picture while the copy still hides it, so the change isn't
        // seen until the copy begins to fade.
        UpdateBackgroundPropSprite(background, spriteID, Color.White);
        return outgoing.AnimateAndDestroy(ViewTransitionTypes.Fade, duration, waitForCompletion);
    }

    /// <summary>
    /// The same as ColourProp on the name "Background", and so it needs AddBackgroundProp first.
    /// </summary>
    [ScriptCommand("ColourBackgroundProp")]
    public Routine ColourBackgroundProp(string colorID, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        ColourProp(_backgroundPropID!, colorID, time, easeType, waitForCompletion);

    /// <summary>
    /// Without a spriteID the prop starts with no picture and its pivot is left alone;
    /// SetPropSprite can give it one later, but doesn't ask for the picture's pivot as this method
    /// does.
    /// </summary>
    [ScriptCommand("AddProp")]
    public void AddProp(string propID, string? spriteID = null)
    {
        var prop = _cutscenePropViewFactoryAssets.Create();
        // Throws if the name is in use; RemoveProp must free it first.
        _activePropViews.Add(propID, prop);
        if (spriteID is null)
            return;

        prop.SetSprite(spriteID);
        // Comes after SetSprite because the pivot is read from the picture just set.
        prop.TakePivotOfPicture();
    }

    [ScriptCommand("RemoveProp")]
    public Routine RemoveProp(string propID, string transitionType, float duration = 1, bool waitForCompletion = true)
    {
        var prop = GetActivePropWithID(propID);
        var transition = _cutsceneControllerTools.GetTransitionType(transitionType);
        // The name is freed before the animation starts. From here on commands for it throw, but a
        // script that doesn't wait can already add a new prop under it while the old view is still
        // on its way out.
        _activePropViews.Remove(propID);
        return prop.AnimateAndDestroy(transition, duration, waitForCompletion);
    }

    [ScriptCommand("SetPropSprite")]
    public void SetPropSprite(string propID, string spriteID) => GetActivePropWithID(propID).SetSprite(spriteID);

    /// <summary>
    /// A move that takes no time. The Routine it yields is dropped, so the script has nothing to
    /// wait for; SetPropRotation and SetSubtitlePos work the same way.
    /// </summary>
    [ScriptCommand("SetPropPos")]
    public void SetPropToPosition(string propID, float xPos, float yPos) => MovePropToPosition(propID, xPos, yPos, 0);

    [ScriptCommand("MoveProp")]
    public Routine MovePropToPosition(
        string propID, float xTarget, float yTarget, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActivePropWithID(propID).MovePropToPosition(new(xTarget, yTarget), time, EaseOf(easeType), waitForCompletion);

    /// <summary>
    /// Gives the view a target for x only, so it can be paired with MoveYProp to use another time
    /// or ease for each axis. For both to run together the first needs waitForCompletion set to
    /// false.
    /// </summary>
    [ScriptCommand("MoveXProp")]
    public Routine MoveXProp(string propID, float xTarget, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActivePropWithID(propID).MovePropToXPosition(xTarget, time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("MoveYProp")]
    public Routine MoveYProp(string propID, float yTarget, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActivePropWithID(propID).MovePropToYPosition(yTarget, time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("SetPropRotation")]
    public void SetPropToRotation(string propID, float rotationDegrees) => RotatePropToAngle(propID, rotationDegrees, 0);

    [ScriptCommand("RotateProp")]
    public Routine RotatePropToAngle(
        string propID, float angleTarget, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActivePropWithID(propID).RotateProp(angleTarget, time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("SetPropPivotPoint")]
    public void SetPropPivotPoint(string propID, float xPivot, float yPivot) =>
        GetActivePropWithID(propID).SetPropPivotPoint(new(xPivot, yPivot));

    /// <summary>
    /// Time defaults to 0 here, unlike in the move and rotate commands: ScaleProp with 2 and 2
    /// alone doubles the size at once.
    /// </summary>
    [ScriptCommand("ScaleProp")]
    public Routine ScaleProp(
        string propID, float scaleX, float scaleY, float time = 0, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActivePropWithID(propID).ScaleProp(new(scaleX, scaleY), time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("FadeProp")]
    public Routine FadeProp(string propID, float fade, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActivePropWithID(propID).FadeProp(fade, time, EaseOf(easeType), waitForCompletion);

    /// <summary>
    /// The colour must be known to the CutsceneController, either as one of its presets such as
    /// "Red" or through RegisterColour; an unknown one throws.
    /// </summary>
    [ScriptCommand("ColourProp")]
    public Routine ColourProp(string propID, string colorID, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActivePropWithID(propID).ColorProp(_cutsceneController.GetCachedColorWithID(colorID), time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("AddSubtitle")]
    public void AddSubtitle(string subtitlePropID, string text, float x = 0, float y = 0)
    {
        var subtitle = _cutsceneSubtitleViewFactoryAssets.Create();
        // Filed before it is placed, since SetSubtitleToPosition finds the subtitle by its name.
        _activeSubtitleViews.Add(subtitlePropID, subtitle);
        subtitle.SetText(text);
        SetSubtitleToPosition(subtitlePropID, x, y);
    }

    [ScriptCommand("RemoveSubtitle")]
    public Routine RemoveSubtitle(string subtitlePropID, string transitionType, float duration = 1, bool waitForCompletion = true)
    {
        var subtitle = GetActiveSubtitleWithID(subtitlePropID);
        var transition = _cutsceneControllerTools.GetTransitionType(transitionType);
        // As with props, the name is free again before the view has finished going.
        _activeSubtitleViews.Remove(subtitlePropID);
        return subtitle.AnimateAndDestroy(transition, duration, waitForCompletion);
    }

    [ScriptCommand("SetSubtitleText")]
    public void SetSubtitleText(string subtitlePropID, string text) => GetActiveSubtitleWithID(subtitlePropID).SetText(text);

    [ScriptCommand("SetSubtitlePos")]
    public void SetSubtitleToPosition(string subtitlePropID, float xPos, float yPos) =>
        MoveSubtitleToPosition(subtitlePropID, xPos, yPos, 0);

    [ScriptCommand("MoveSubtitle")]
    public Routine MoveSubtitleToPosition(
        string subtitlePropID, float xTarget, float yTarget, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActiveSubtitleWithID(subtitlePropID).MoveSubtitleToPosition(new(xTarget, yTarget), time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("ScaleSubtitle")]
    public Routine ScaleSubtitle(
        string subtitlePropID, float scaleX, float scaleY, float time = 0, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActiveSubtitleWithID(subtitlePropID).ScaleSubtitle(new(scaleX, scaleY), time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("FadeSubtitle")]
    public Routine FadeSubtitle(string subtitlePropID, float fade, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActiveSubtitleWithID(subtitlePropID).FadeSubtitle(fade, time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("ColourSubtitle")]
    public Routine ColourSubtitle(
        string subtitlePropID, string colorID, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActiveSubtitleWithID(subtitlePropID).ColorSubtitle(
            _cutsceneController.GetCachedColorWithID(colorID), time, EaseOf(easeType), waitForCompletion);

    private Ease EaseOf(string easeType) => _cutsceneControllerTools.GetEaseFromStringID(easeType);

    /// <summary>
    /// Only builds the view. Filing it, or destroying it, is left to the caller, since
    /// SetBackgroundSprite also uses this for its short-lived copy. Needs _backgroundPropID to be
    /// set.
    /// </summary>
    private CutscenePropView CreateBackgroundProp(string sprite, Color colour)
    {
        var background = _cutscenePropViewFactoryBackground.Create();
        background.Object.Name = _backgroundPropID!;
        UpdateBackgroundPropSprite(background, sprite, colour);
        return background;
    }

    /// <summary>
    /// Also sets tint and scale, both in no time, so that a colour or size an earlier command gave
    /// the old picture doesn't carry over to the new one.
    /// </summary>
    private static void UpdateBackgroundPropSprite(CutscenePropView backgroundView, string sprite, Color colour)
    {
        backgroundView.SetSprite(sprite);
        backgroundView.PropImage.TintTo(colour, 0, Ease.Linear);
        backgroundView.ScaleTo(Vector2.One, 0);
    }
}
