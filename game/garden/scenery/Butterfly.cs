using System.Numerics;

namespace Amberlea.Garden;

/// <summary>A butterfly that dances about its place in the meadow and never quite settles.</summary>
public sealed class Butterfly : Component
{
    private const float HEIGHT = 0.45f;
    private const float SIZE = 0.72f;
    private const double SPEED = 0.8;
    private const float BEATS = 4.5f;

    private static readonly Vector2 REACH = new(1.8f, 0.9f);

    private Transform _body = null!;
    private Vector2 _home;

    public static void Build(Scene scene, string picture, Vector2 home)
    {
        var butterfly = scene.Add("Butterfly", new Vector3(home, 0));
        var shadow = butterfly.AddChild("Shadow");
        shadow.Transform.LocalScale = new(0.2f, 0.2f, 1);
        shadow.Add(new SpriteRenderer { Picture = scene.Runtime.Pictures.Find("shadow"), SortingLayer = GardenLayers.SHADOWS });
        var body = butterfly.AddChild("Body", new Vector3(0, HEIGHT, 0));
        body.Add(new SpriteRenderer { Picture = scene.Runtime.Pictures.Find(picture), SortingLayer = GardenLayers.MARKERS });
        butterfly.Add<Butterfly>();
    }

    protected override void OnStart()
    {
        _body = Object.At("Body")!.Transform;
        _home = new(Transform.Position.X, Transform.Position.Y);
        DanceAsync().Forget();
    }

    protected override void OnFrame(float delta)
    {
        var beat = MathF.Sin((float)(Object.Runtime.Clock.GameSeconds * BEATS % 1 * MathF.Tau) + _home.X);
        _body.LocalScale = new(SIZE * (0.62f + (0.38f * beat)), SIZE, 1);
        _body.LocalPosition = new(0, HEIGHT - (0.05f * beat), 0);
    }

    private async Task DanceAsync()
    {
        var looks = Object.Runtime.Looks;
        while (true)
        {
            var goal = _home + (new Vector2(looks.Range(-1f, 1), looks.Range(-1f, 1)) * REACH);
            _body.LocalRotation = goal.X < Transform.Position.X ? 24 : -24;
            await this.MoveTo(new Vector3(goal, 0), Pace.PerSecond(SPEED), Ease.InOutSine).WaitAsync(Destroyed);
        }
    }
}
