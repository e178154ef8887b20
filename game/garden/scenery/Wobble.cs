/*
 * Makes a scenery object answer a tap with a sound, a short squash and stretch, and a burst of
 * particles. OnStart measures the child named "Picture" once and fits the tap area to it; OnTapped
 * then works from those stored measures. Pointer presses go on to the camera, so a drag can start
 * on the object.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Something that likes to be tapped: it wobbles about its foot and lets some petals or the like go.</summary>
public sealed class Wobble : Component
{
    [Inject] private readonly CameraInputHandler _camera = null!;
    [Inject] private readonly AudioController _audio = null!;

    private SceneObject _body = null!;
    /// <summary>
    /// The picture's scale at rest, read before any wobble. Each wobble starts from it and ends on
    /// it.
    /// </summary>
    private Vector2 _size;
    private Vector2 _middle;
    private Vector2 _extent;

    public event Action? OnWobbled;

    /// <summary>What flies off.</summary>
    public string Particle { get; init; } = "particle-petal";

    public Color Tint { get; init; } = Color.White;

    public string Sound { get; init; } = "event:/SFX/GardenScene/Plant_Interact";

    /// <summary>A drag that begins on a thing is meant for the garden.</summary>
    protected override void OnPointerDown(Pointer pointer) => _camera.GrabInProgressDrag(pointer);

    protected override void OnPointerUp(Pointer pointer) => _camera.DragEnded(pointer);

    protected override void OnStart()
    {
        _body = Object.At("Picture")!;
        _size = new(_body.Transform.LocalScale.X, _body.Transform.LocalScale.Y);
        var place = _body.Transform.LocalPosition;
        var bounds = _body.Get<SpriteRenderer>()!.LocalBounds;
        // Bounds are in the picture's own units, so they are scaled before its place is added.
        // With place (0, 0), centre (0, 0.5) and scale 2, the middle is (0, 1).
        _middle = new Vector2(place.X, place.Y) + (bounds.Centre * _size);
        _extent = bounds.Size * _size;
        Object.Add<BoxShape>().Fit(new(_middle - (_extent / 2), _extent));
    }

    protected override void OnTapped()
    {
        _audio.FireAndForget(Sound);
        OnWobbled?.Invoke();
        // A tap during a wobble would otherwise start from a squashed picture and leave two
        // sequences pulling at the scale. The full wobble takes 0.08 + 0.1 + 0.14 = 0.32 seconds.
        Tweens.Kill(_body);
        _body.Transform.LocalScale = new(_size, 1);
        Tweens.Sequence(_body)
            .Append(_body.ScaleTo(_size * new Vector2(1.08f, 0.92f), 0.08, Ease.OutQuad))
            .Append(_body.ScaleTo(_size * new Vector2(0.96f, 1.05f), 0.1, Ease.InOutQuad))
            .Append(_body.ScaleTo(_size, 0.14, Ease.InOutSine));

        var pictures = Object.Runtime.Pictures;
        // The crumbs start a fifth of the height above the middle, and hang on the object, not on
        // the picture, so the wobble doesn't scale them.
        var crumbs = Object.AddChild("Crumbs", new Vector3(_middle + (_extent * new Vector2(0, 0.2f)), 0));
        crumbs.Add(new ParticleSystem
        {
            SortingLayer = GardenLayers.MARKERS,
            Settings = new()
            {
                Pictures = [pictures.Find(Particle)],
                Bursts = [new(0, 6)],
                Seconds = 0.1f,
                Lifetime = new(0.8f, 1.2f),
                Area = _extent * new Vector2(0.6f, 0.3f),
                Fan = 150,
                Speed = new(1.6f, 2.6f),
                Pull = new(0, -2.4f),
                Drag = 1.2f,
                Size = new(0.35f, 0.6f),
                SizeOverLife = [0.3f, 1, 1, 0.8f],
                ColorOverLife = [Tint, Tint, Tint.WithAlpha(0)],
                Turn = new(0, 360),
                Spin = new(-200, 200),
            },
        });
        crumbs.Add<ParticleView>();
    }
}
