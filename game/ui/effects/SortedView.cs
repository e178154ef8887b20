namespace Amberlea.UI;

/// <summary>A view in the world that stands in front of what is further up and to the right.</summary>
public class SortedView : Component
{
    private const float DEPTH_PER_X = 0.001f;
    private const float DEPTH_PER_Y = 0.002f;

    /// <summary>For grounds on which large things stand beside small ones: only the lower foot is in front.</summary>
    public bool IsByHeightAlone { get; init; }

    /// <summary>Call it whenever the view has been moved.</summary>
    public void UpdateZPosition()
    {
        var position = Transform.Position;
        Transform.Position = position with { Z = (IsByHeightAlone ? 0 : position.X * DEPTH_PER_X) + (position.Y * DEPTH_PER_Y) };
    }

    protected override void OnStart() => UpdateZPosition();
}
