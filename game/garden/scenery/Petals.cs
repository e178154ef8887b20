/*
 * Makes a plant answer to touch. Pressing and releasing are passed on to the camera handler, so a
 * drag can start on a plant, while a tap plays a sound, squashes the picture and throws petals.
 * Init must have supplied the camera and audio, and OnStart the body, before these events come.
 */
using System.Numerics;
using Amberlea.Audio;
using Amberlea.CameraControl;
using Amberlea.VFX;
using Engine;

namespace Amberlea.Garden;

/// <summary>A plant that likes to be tapped: it wobbles about its foot and lets some petals go.</summary>
public sealed class Petals : Component
{
    private SceneObject _body = null!;
    private CameraInputHandler _camera = null!;
    private AudioController _audio = null!;

    [Inject]
    public void Init(CameraInputHandler camera, AudioController audio) => (_camera, _audio) = (camera, audio);

    /// <summary>A drag that begins on a plant is meant for the garden.</summary>
    protected override void OnPointerDown(Pointer pointer) => _camera.GrabInProgressDrag(pointer);

    protected override void OnPointerUp(Pointer pointer) => _camera.DragEnded(pointer);

    protected override void OnStart()
    {
        // The object needs a child "Picture" with a sprite renderer, whose bounds give the shape
        // its size. Only this child is scaled, so the shape and the petals keep theirs.
        _body = Object.At("Picture")!;
        Object.Add<BoxShape>().Fit(_body.Get<SpriteRenderer>()!.LocalBounds);
    }

    protected override void OnTapped()
    {
        _audio.FireAndForget("event:/SFX/GardenScene/Plant_Interact");
        // A second tap during the 0.32 second wobble would otherwise start from a half-squashed
        // scale and compete with the running tweens.
        Tweens.Kill(_body);
        _body.Transform.LocalScale = Vector3.One;
        Tweens.Sequence(_body)
            .Append(_body.ScaleTo(new Vector2(1.08f, 0.92f), 0.08, Ease.OutQuad))
            .Append(_body.ScaleTo(new Vector2(0.96f, 1.05f), 0.1, Ease.InOutQuad))
            .Append(_body.ScaleTo(1, 0.14, Ease.InOutSine));

        var pictures = Object.Runtime.Pictures;
        // A new child per tap, so a quick second tap leaves the earlier petals alone.
        var petals = Object.AddChild("Petals", new Vector3(0, 0.55f, 0));
        petals.Add(new ParticleSystem
        {
            SortingLayer = GardenLayers.MARKERS,
            Settings = new()
            {
                Pictures = [pictures.Find("particle-petal")],
                Bursts = [new(0, 6)],
                Seconds = 0.1f,
                Lifetime = new(0.7f, 1.1f),
                Area = new(0.5f, 0.3f),
                Fan = 200,
                Speed = new(0.8f, 1.6f),
                Pull = new(0, -1.6f),
                Drag = 1.2f,
                Size = new(0.5f, 0.8f),
                Turn = new(0, 360),
                Spin = new(-200, 200),
            },
        });
        petals.Add<ParticleView>();
    }
}
