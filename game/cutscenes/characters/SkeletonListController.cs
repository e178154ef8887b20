/*
 * Keeps the skeleton figures that are on the stage in a dictionary by ID, and offers script
 * commands that act on them. OnCreated registers the commands with the dialogue runner.
 * AddSkeletonProp creates a figure and enters it, the other commands find it through
 * GetActiveSkeletonAssetWithID, and RemoveSkeletonProp strikes it off. Names of eases and
 * transitions arrive as strings and are translated by CutsceneControllerTools before they reach
 * the view.
 */
namespace Amberlea.Cutscenes;

/// <summary>Lets scripts place moving figures on the stage, under the names by which they registered them.</summary>
public sealed class SkeletonListController : Component
{
    [Inject] private readonly DialogueRunner _dialogueRunner = null!;
    [Inject] private readonly CutsceneSkeletonAssetView.Factory _skeletonAssetViewFactory = null!;
    [Inject] private readonly CutsceneController _cutsceneController = null!;
    [Inject] private readonly CutsceneControllerTools _cutsceneControllerTools = null!;

    /// <summary>
    /// Holds the figures from their adding until their exit begins. IDs are compared exactly, so
    /// "Fox" and "fox" are two figures.
    /// </summary>
    private readonly Dictionary<string, CutsceneSkeletonAssetView> _activeSkeletonAssetViews = new(StringComparer.Ordinal);

    /// <summary>
    /// Throws on an ID that isn't on the stage, so a misspelt name in a script shows itself at once
    /// instead of doing nothing.
    /// </summary>
    public CutsceneSkeletonAssetView GetActiveSkeletonAssetWithID(string skeletonAssetID) =>
        _activeSkeletonAssetViews.TryGetValue(skeletonAssetID, out var view)
        ? view
        : throw new InvalidOperationException("GetActiveSkeletonAssetWithID: SkeletonAsset with ID doesn't exists: " + skeletonAssetID);

    /// <summary>
    /// The ID names both the cached asset to load and the figure in later commands. It must not be
    /// in use on the stage, because Dictionary.Add throws on a second entry.
    /// </summary>
    [ScriptCommand("AddSkeletonProp")]
    public void AddSkeletonAsset(string skeletonAssetID, string startingAnimationID, bool loop = false)
    {
        var asset = _cutsceneController.GetCachedSkeletonAssetInfoWithID(skeletonAssetID);
        var view = _skeletonAssetViewFactory.Create();
        // The figure comes before animation and skin, which both throw without one.
        view.SetSkeleton(asset.SkeletonDataAsset);
        view.SetAnimation(startingAnimationID, loop);
        // Without a skin name the figure keeps the skin that it has after SetSkeleton.
        if (asset.SkinName is not null)
            view.SetSkin(asset.SkinName);
        _activeSkeletonAssetViews.Add(skeletonAssetID, view);
    }

    [ScriptCommand("RemoveSkeletonProp")]
    public Routine RemoveSkeletonAsset(string skeletonAssetID, string transitionType, float duration = 1, bool waitForCompletion = true)
    {
        var view = GetActiveSkeletonAssetWithID(skeletonAssetID);
        var transition = _cutsceneControllerTools.GetTransitionType(transitionType);
        // Struck off before the exit plays: the ID is free again at once, and later commands can't
        // reach a figure that is leaving.
        _activeSkeletonAssetViews.Remove(skeletonAssetID);
        return view.AnimateAndDestroy(transition, duration, waitForCompletion);
    }

    /// <summary>
    /// A move that takes no time. The routine isn't handed back, so the script goes straight on.
    /// </summary>
    [ScriptCommand("SetSkeletonPropPos")]
    public void SetSkeletonAssetToPosition(string skeletonAssetID, float xPos, float yPos) =>
        MoveSkeletonAssetToPosition(skeletonAssetID, xPos, yPos, 0);

    [ScriptCommand("MoveSkeletonProp")]
    public Routine MoveSkeletonAssetToPosition(
        string skeletonAssetID, float xTarget, float yTarget, float time, string easeType = "Linear", bool waitForCompletion = true) =>
        GetActiveSkeletonAssetWithID(skeletonAssetID).MoveSkeletonAssetToPosition(
            new(xTarget, yTarget), time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("MoveXSkeletonProp")]
    public Routine MoveXSkeletonAsset(string skeletonAssetID, float xTarget, float time, string easeType, bool waitForCompletion = true) =>
        GetActiveSkeletonAssetWithID(skeletonAssetID).MoveXSkeletonAsset(xTarget, time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("MoveYSkeletonProp")]
    public Routine MoveYSkeletonAsset(string skeletonAssetID, float yTarget, float time, string easeType, bool waitForCompletion = true) =>
        GetActiveSkeletonAssetWithID(skeletonAssetID).MoveYSkeletonAsset(yTarget, time, EaseOf(easeType), waitForCompletion);

    [ScriptCommand("ScaleSkeletonProp")]
    public Routine ScaleSkeletonAsset(string skeletonAssetID, float scale, float time, string easeType, bool waitForCompletion = true) =>
        GetActiveSkeletonAssetWithID(skeletonAssetID).ScaleSkeletonAsset(scale, time, EaseOf(easeType), waitForCompletion);

    /// <summary>
    /// Sets the state rather than toggling it: true twice leaves the figure mirrored, and leaving
    /// both out turns it back.
    /// </summary>
    [ScriptCommand("FlipSkeletonProp")]
    public void FlipSkeletonAsset(string skeletonAssetID, bool flipH = false, bool flipV = false) =>
        GetActiveSkeletonAssetWithID(skeletonAssetID).FlipSkeletonAsset(flipH, flipV);

    [ScriptCommand("FadeSkeletonProp")]
    public Routine FadeSkeletonAsset(string skeletonAssetID, float fade, float time, string easeType, bool waitForCompletion = true) =>
        GetActiveSkeletonAssetWithID(skeletonAssetID).FadeSkeletonAsset(fade, time, EaseOf(easeType), waitForCompletion);

    /// <summary>Waits for the first end of the animation, also if it loops.</summary>
    [ScriptCommand("SetAnimationSkeletonProp")]
    public Routine SetAnimationSkeletonAsset(string skeletonAssetID, string animationID, bool loop, bool waitForCompletion = true)
    {
        // The steps run as a routine, so the figure is looked up with the first step and not when
        // the command is read.
        return StartRoutine(Steps());

        IEnumerator<Wait> Steps()
        {
            var entry = GetActiveSkeletonAssetWithID(skeletonAssetID).SetAnimation(animationID, loop);
            // Without waiting, the routine ends right after the start and the animation plays on
            // alone.
            if (waitForCompletion)
                yield return entry.WaitAsync(Destroyed);
        }
    }

    /// <summary>
    /// Scripts can call the commands above only after this.
    /// </summary>
    protected override void OnCreated() => _dialogueRunner.AddCommands(this);

    private Ease EaseOf(string easeType) => _cutsceneControllerTools.GetEaseFromStringID(easeType);
}
