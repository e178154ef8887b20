using System.Numerics;

namespace Amberlea.Overworld;

/// <summary>The smoke and the clouds of the map's places.</summary>
public static class MapEffects
{
    private const float SHRUNK = 0.75f;
    private const float POP_SECONDS = 0.3f;

    /// <summary>Where the smoke of a house comes out, from its foot.</summary>
    private static readonly Dictionary<ID, Vector2> CHIMNEYS = new()
    {
        [new("BUILDING_HOUSE_SMALL_01")] = new(0.41f, 1.64f),
        [new("BUILDING_HOUSE_SMALL_03")] = new(0.3f, 1.44f),
        [new("BUILDING_HOUSE_MEDIUM_03")] = new(0, 1.26f),
        [new("BUILDING_CAFE")] = new(-0.95f, 1),
        [new("FORESTFRIEND_001")] = new(0.39f, 1.18f),
    };

    /// <summary>Lets a house smoke, if it has a chimney.</summary>
    public static SceneObject? AddChimneySmoke(SceneObject house, ID locationID) => CHIMNEYS.TryGetValue(locationID, out var chimney)
        ? Add(house, "Smoke", chimney, Puffs(house) with
        {
            Loops = true,
            Rate = 1.4f,
            Lifetime = new(2.2f, 2.8f),
            Fan = 12,
            Speed = new(0.26f, 0.34f),
            Pull = new(0.07f, 0),
            Drift = 0.04f,
            Size = new(0.24f, 0.32f),
            SizeOverLife = [0.4f, 1, 1.3f],
        }).Object
        : null;

    /// <summary>Lets small puffs rise from the cloud over an undiscovered place.</summary>
    public static void AddWisps(SceneObject cloud) => Add(cloud, "Wisps", new(0, 0.45f), Puffs(cloud) with
    {
        Loops = true,
        Rate = 1.2f,
        Lifetime = new(2, 3),
        Area = new(1.4f, 0.5f),
        Speed = new(0.08f, 0.18f),
        Size = new(0.2f, 0.36f),
    });

    public static void BlowAway(ParticleSystem wisps)
    {
        wisps.Stop();
        wisps.SimulationSpeed = 3;
        wisps.Settings = wisps.Settings! with { Pull = new(0.6f, 0.3f) };
    }

    /// <summary>Hides a place in a cloud of dust for a moment, with sparkles.</summary>
    public static void Burst(SceneObject place)
    {
        var dust = Puffs(place) with
        {
            Seconds = 0.1f,
            Bursts = [new(0, 26)],
            Lifetime = new(0.7f, 1.1f),
            Area = new(1.3f, 1.2f),
            Speed = new(0.6f, 2.2f),
            Drag = 2,
            Size = new(0.7f, 1.3f),
            SizeOverLife = [0.6f, 1, 0.9f, 0.5f],
        };
        Add(place, "Dust", new(0, 0.6f), dust).Object.Add<ParticleView>();
        Add(place, "Sparkles", new(0, 0.8f), dust with
        {
            Pictures = [place.Runtime.Pictures.Find("particle-sparkle"), place.Runtime.Pictures.Find("particle-star")],
            Seconds = 0.4f,
            Bursts = [new(0.3f, 14)],
            Speed = new(2, 4),
            Size = new(0.4f, 0.7f),
            Spin = new(-160, 160),
        }).Object.Add<ParticleView>();
    }

    /// <summary>Lets a place duck into a cloud of dust, changes it there and lets it pop out again.</summary>
    public static async Task TransformAsync(Component place, Action change)
    {
        var waits = place.Object.Runtime.Waits;
        place.ScaleTo(SHRUNK, POP_SECONDS, Ease.InExpo);
        await waits.Seconds(POP_SECONDS / 2, place.Destroyed);
        Burst(place.Object);
        await waits.Seconds(POP_SECONDS, place.Destroyed);
        change();
        await place.ScaleTo(1, POP_SECONDS, Ease.OutBack).WaitAsync(place.Destroyed);
    }

    private static ParticleSettings Puffs(SceneObject owner) => new()
    {
        Pictures = [owner.Runtime.Pictures.Find("map-puff")],
        SizeOverLife = [0.2f, 1, 0.8f],
        ColorOverLife = [Color.White, Color.White, Color.White.WithAlpha(0)],
    };

    private static ParticleSystem Add(SceneObject parent, string name, Vector2 place, ParticleSettings settings) =>
        parent.AddChild(name, new Vector3(place, 0)).Add(new ParticleSystem { Settings = settings, SortingLayer = MapLayers.EFFECTS });
}
