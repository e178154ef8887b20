using System.Numerics;

namespace Amberlea.UI;

/// <summary>Lets something in the world shine and hum while a power item that can help it is held over it.</summary>
public sealed class PowerItemGlow : Component
{
    private const float RAYS_SCALE = 0.8f;

    [Inject] private readonly AudioController _audioController = null!;
    private SceneObject? _effects;
    private string? _hum;

    /// <summary>The layer of the thing itself: the rays stand just behind it, the sparkles one layer in front.</summary>
    public required int SortingLayer { get; init; }

    public bool IsShown => _effects is not null;

    /// <summary>Showing it again changes nothing.</summary>
    /// <param name="centre">Of the rays, from the object's place.</param>
    public void SetShown(bool shouldShow, Vector2 centre)
    {
        if (!shouldShow)
            Hide();
        else if (!IsShown)
            Show(centre);
    }

    protected override void OnDestroyed() => Hide();

    private void Show(Vector2 centre)
    {
        var pictures = Object.Runtime.Pictures;
        _hum = _audioController.NewAudioEventBuilder("event:/SFX/GardenScene/PowerItem_Rays").FireAndRetain();
        _effects = Object.AddChild("Glow", new Vector3(centre, 0.0002f));

        var rays = _effects.AddChild("Rays", new Transform { LocalScale = new(0, 0, 1) });
        rays.Add(new SpriteRenderer { Picture = pictures.Find("sunburst"), SortingLayer = SortingLayer });
        rays.ScaleTo(RAYS_SCALE, 0.2, Ease.OutBack);
        rays.TurnBy(-360, 12, Ease.Linear).RepeatForever();

        _effects.AddChild("Sparkles").Add(new ParticleSystem
        {
            SortingLayer = SortingLayer + 1,
            Settings = new()
            {
                Pictures = [pictures.Find("particle-sparkle")],
                Loops = true,
                Rate = 12,
                Area = new(1, 0.8f),
                Fan = 40,
                Speed = new(0.2f, 0.5f),
                Lifetime = new(0.5f, 0.9f),
                Size = new(0.25f, 0.5f),
                SizeOverLife = [0, 1, 0],
                ColorOverLife = [Color.White, Palette.SUN.Light],
            },
        });
    }

    private void Hide()
    {
        if (_hum is not null)
            _audioController.StopEvent(_hum);
        _effects?.Destroy();
        (_effects, _hum) = (null, null);
    }
}
