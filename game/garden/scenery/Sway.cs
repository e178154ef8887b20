namespace Amberlea.Garden;

/// <summary>Lets a plant move in the wind about its foot, each a little later than its neighbour to the left.</summary>
public sealed class Sway : Component
{
    private const float DEGREES = 1.5f;
    private const double SECONDS = 3;
    private const float DELAY = 0.22f;

    private double _start;

    protected override void OnStart()
    {
        var position = Transform.Position;
        _start = DELAY * (position.X - position.Y);
    }

    protected override void OnFrame(float delta) =>
        Transform.LocalRotation = DEGREES * MathF.Sin((float)((Object.Runtime.Clock.GameSeconds - _start) % SECONDS / SECONDS) * MathF.Tau);
}
