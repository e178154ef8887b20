namespace Amberlea.Cutscenes;

/// <summary>Holds a stage of always the same size and enlarges it until it fills the window, whatever its shape.</summary>
public sealed class StageFit : Component
{
    private SceneObject? _stage;

    public SceneObject Stage => _stage ??= this.AddPanel("Stage", Layout.Centre(Canvas.REFERENCE.X, Canvas.REFERENCE.Y));

    protected override void OnResized()
    {
        var room = ((UiRect)Transform).Size / Canvas.REFERENCE;
        Stage.Transform.LocalScale = new(Math.Max(room.X, room.Y));
    }
}
