/*
 * Moves the backdrop against the wanted camera position, so that the view seems to travel over the
 * stage. OnCreated registers the commands with the DialogueRunner; each of them negates its target
 * and sets or animates the local position of BackdropParentContainer, and what hangs elsewhere on
 * the canvas stays put.
 */
using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>
/// Lets scripts look around on the stage, by moving it the other way. Who speaks from the edge of the screen stays there.
/// </summary>
public sealed class CutsceneCameraController : StageView
{
    [Inject] private readonly DialogueRunner _dialogueRunner = null!;
    [Inject] private readonly CutsceneControllerTools _cutsceneControllerTools = null!;

    /// <summary>What the camera sees move.</summary>
    public required SceneObject BackdropParentContainer { get; init; }

    /// <summary>
    /// Jumps there at once: a camera at (30, -20) puts the backdrop at (-30, 20).
    /// </summary>
    [ScriptCommand("SetCameraPos")]
    public void SetCameraPos(float xPos, float yPos) => BackdropParentContainer.Transform.LocalPosition = new(-xPos, -yPos, 0);

    /// <summary>
    /// The target is a position and not a distance, so repeating the same move changes nothing. The
    /// ease has no default here and must be given.
    /// </summary>
    [ScriptCommand("MoveCamera")]
    public Routine MoveCamera(float xTarget, float yTarget, float time, string easeType, bool waitForCompletion = true)
    {
        var ease = _cutsceneControllerTools.GetEaseFromStringID(easeType);
        return Animate(() => BackdropParentContainer.MoveLocalTo(new Vector3(-xTarget, -yTarget, 0), time, ease), waitForCompletion);
    }

    /// <summary>
    /// Leaves y as it is, as MoveYCamera does with x.
    /// </summary>
    [ScriptCommand("MoveXCamera")]
    public Routine MoveXCamera(float xTarget, float time, string easeType, bool waitForCompletion = true)
    {
        var ease = _cutsceneControllerTools.GetEaseFromStringID(easeType);
        return Animate(() => BackdropParentContainer.MoveLocalXTo(-xTarget, time, ease), waitForCompletion);
    }

    [ScriptCommand("MoveYCamera")]
    public Routine MoveYCamera(float yTarget, float time, string easeType, bool waitForCompletion = true)
    {
        var ease = _cutsceneControllerTools.GetEaseFromStringID(easeType);
        return Animate(() => BackdropParentContainer.MoveLocalYTo(-yTarget, time, ease), waitForCompletion);
    }

    protected override void OnCreated() => _dialogueRunner.AddCommands(this);
}
