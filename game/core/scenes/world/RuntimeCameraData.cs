using System.Numerics;

namespace Amberlea.Core;

/// <summary>How the player last saw a world.</summary>
public sealed class RuntimeCameraData(Vector2 position, float zoom)
{
    public Vector2 Position { get; private set; } = position;

    public float Zoom { get; private set; } = zoom;

    public void Update(Vector2 position, float zoom) => (Position, Zoom) = (position, zoom);
}

/// <summary>Remembers its world's view until the game is closed or restarted.</summary>
public interface ICameraDataSaveTarget : IUnloadableScene
{
    Vector2 Position => Known.Position;

    float Zoom => Known.Zoom;

    /// <summary>Nothing before the first visit.</summary>
    RuntimeCameraData? CameraData { get; set; }

    private RuntimeCameraData Known => CameraData ?? throw new InvalidOperationException("CameraData is null!");
}
