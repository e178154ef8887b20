using System.Numerics;

namespace Amberlea.Garden;

/// <summary>The particle effects of tended entities. Those that happen once take themselves away; the others are their owner's.</summary>
public static class GardenEffects
{
    /// <summary>Leaves and crumbs of soil, as a seedling springs up.</summary>
    public static void PlaySeedGrowing(SceneObject parent, Vector2 place) => Add(parent, "Sprouting", place, new()
    {
        Pictures = Find(parent, "particle-leaf", "particle-dirt", "particle-leaf"),
        Seconds = 0.1f,
        Bursts = [new(0, 8)],
        Lifetime = new(0.5f, 0.8f),
        Area = new(0.25f, 0.05f),
        Fan = 130,
        Speed = new(1.1f, 1.8f),
        Pull = new(0, -3.4f),
        Size = new(0.2f, 0.34f),
        ColorOverLife = Fading(Color.White),
        Turn = new(0, 360),
        Spin = new(-240, 240),
    }).Add<ParticleView>();

    /// <summary>A small burst of stars, as a bee is sent.</summary>
    public static void PlayInteraction(SceneObject parent, Vector2 place) => Add(parent, "Visit", place, new()
    {
        Pictures = Find(parent, "particle-star", "particle-sparkle"),
        Seconds = 0.1f,
        Bursts = [new(0, 8)],
        Lifetime = new(0.5f, 0.75f),
        Speed = new(1.2f, 1.9f),
        Drag = 3.5f,
        Size = new(0.25f, 0.42f),
        SizeOverLife = [0.3f, 1, 0.9f, 0.4f],
        ColorOverLife = Fading(Color.White),
        Spin = new(-160, 160),
    }).Add<ParticleView>();

    /// <summary>Petals and stars, as the first plant of a kind opens.</summary>
    public static void PlayBloom(SceneObject parent, Vector2 place) => Add(parent, "Bloom", place, new()
    {
        Pictures = Find(parent, "particle-petal", "particle-star", "particle-petal", "particle-sparkle"),
        Seconds = 0.3f,
        Bursts = [new(0.1f, 14), new(0.25f, 10)],
        Lifetime = new(1, 1.6f),
        Speed = new(1.8f, 3.2f),
        Pull = new(0, -0.9f),
        Drag = 2.6f,
        Size = new(0.25f, 0.48f),
        SizeOverLife = [0.3f, 1, 1, 0.7f],
        ColorOverLife = Fading(Color.White),
        Turn = new(0, 360),
        Spin = new(-200, 200),
    }).Add<ParticleView>();

    /// <summary>Golden motes and soft rays about a plant that the player has never seen in bloom.</summary>
    public static SceneObject AddUndiscovered(SceneObject parent)
    {
        var motes = Add(parent, "Undiscovered", new(0, 0.2f), new()
        {
            Pictures = Find(parent, "particle-sparkle", "particle-dot"),
            Loops = true,
            Rate = 3,
            Lifetime = new(1.4f, 2.2f),
            Area = new(0.7f, 0.3f),
            Fan = 20,
            Speed = new(0.18f, 0.34f),
            Size = new(0.14f, 0.3f),
            SizeOverLife = [0.2f, 1, 0.8f, 0.2f],
            ColorOverLife = Passing(Palette.HONEY.Light),
        });
        Add(motes, "Rays", Vector2.Zero, Rays(parent, size: 0.42f, Palette.HONEY.Light.WithAlpha(0.55f)), isBehind: true);
        return motes;
    }

    /// <summary>A slow twinkle about a plant that rests.</summary>
    public static SceneObject AddCooldownSparkle(SceneObject parent) => Add(parent, "Resting", Vector2.Zero, new()
    {
        Pictures = Find(parent, "particle-sparkle"),
        Loops = true,
        Rate = 2,
        Lifetime = new(0.9f, 1.4f),
        Area = new(0.65f, 0.5f),
        Fan = 0,
        Speed = 0.08f,
        Size = new(0.22f, 0.38f),
        SizeOverLife = [0, 1, 0],
        ColorOverLife = [Palette.SKY.Light],
        Spin = new(-40, 40),
    });

    /// <summary>The Z that rises from a tired flower.</summary>
    public static SceneObject AddSleep(SceneObject parent, Vector2 place) => Add(parent, "Zzz", place, new()
    {
        Pictures = Find(parent, "particle-zzz"),
        Loops = true,
        Seconds = 1.8f,
        Bursts = [new(0, 1)],
        Lifetime = 2.6f,
        Direction = 65,
        Fan = 16,
        Speed = 0.2f,
        Drift = 0.04f,
        Size = 0.6f,
        SizeOverLife = [0.4f, 0.9f, 1.1f],
        ColorOverLife = Passing(Color.White),
    });

    /// <summary>Wheels of rays that turn slowly and fade into each other.</summary>
    private static ParticleSettings Rays(SceneObject parent, float size, Color color) => new()
    {
        Pictures = Find(parent, "sunburst"),
        Loops = true,
        Seconds = 2,
        Bursts = [new(0, 1)],
        Lifetime = 4,
        Speed = 0,
        Size = size,
        SizeOverLife = [0.85f, 1.1f],
        ColorOverLife = [color.WithAlpha(0), color, color.WithAlpha(0)],
        Turn = new(0, 30),
        Spin = 9,
        MovesAlong = true,
    };

    private static SceneObject Add(SceneObject parent, string name, Vector2 place, ParticleSettings settings, bool isBehind = false) =>
        parent
        .AddChild(name, new Vector3(place, isBehind ? -GardenLayers.OVERLAY_DEPTH : 0))
        .Add(new ParticleSystem { Settings = settings, SortingLayer = isBehind ? GardenLayers.THINGS : GardenLayers.EFFECTS })
        .Object;

    private static Picture[] Find(SceneObject parent, params string[] keys) => [.. keys.Select(parent.Runtime.Pictures.Find)];

    private static Color[] Fading(Color color) => [color, color, color.WithAlpha(0)];

    private static Color[] Passing(Color color) => [color.WithAlpha(0), color, color, color.WithAlpha(0)];
}
