/*
 * Sets up the hive's particle systems in two ways. Pop, Celebrate and Dust hand their settings to
 * Once, which puts each effect on a new child object at the given place. Twinkle and Motes add a
 * looping system to the passed object itself. Ring supplies the widening circle that Pop uses and
 * Celebrate alters. Pictures are looked up through the runtime of the object passed in, so the
 * class keeps no state but a colour.
 */
using System.Numerics;

namespace Amberlea.Hive;

/// <summary>The hive's particles.</summary>
public static class HiveEffects
{
    /// <summary>
    /// Full colour; Motes sets the alpha for each stage of a mote's life.
    /// </summary>
    private static readonly Color GOLD = Palette.HONEY.Light;

    /// <summary>A ring and a few sparkles, where something new has come about.</summary>
    public static void Pop(SceneObject parent, Vector3 place, float size = 1)
    {
        // Order -1 puts the ring behind what has order 0 in the items' layer, while the sparkles
        // go to the default layer for markers. The size scales widths and speeds but not counts or
        // lifetimes: at 2 the ring grows to 4.6, and there are still nine sparkles, flying at 3 to
        // 5.
        Once(parent, place, Ring(parent, 2.3f * size), HiveLayers.ITEMS, order: -1);
        Once(parent, place, new()
        {
            Pictures = [Find(parent, "particle-sparkle")],
            Bursts = [new(0, 9)],
            Seconds = 0.1f,
            Lifetime = new(0.4f, 0.65f),
            Speed = new(1.5f * size, 2.5f * size),
            Drag = 3.6f,
            Size = new(0.2f * size, 0.42f * size),
            SizeOverLife = [0.5f, 1, 0.8f, 0.2f],
            ColorOverLife = [Color.White, Palette.SUN.Base, Palette.SUN.Shade, Palette.SUN.Shade.WithAlpha(0)],
            Spin = new(-160, 160),
        });
    }

    /// <summary>Rays and a shower of stars, for a merge of five or more.</summary>
    public static void Celebrate(SceneObject parent, Vector3 place)
    {
        // Keeps the ring's single burst, standstill and growth, here from 0.33 to 1.1, and swaps
        // picture, colours and lifetime.
        var rays = Ring(parent, 1.1f) with
        {
            Pictures = [Find(parent, "sunburst")],
            Lifetime = 0.9f,
            Spin = 50,
            ColorOverLife = [Palette.SUN.Base, Palette.SUN.Base, Palette.SUN.Base.WithAlpha(0)],
        };
        Once(parent, place, rays, HiveLayers.ITEMS, order: -1);
        // Keeps the ring's lifetime of 0.38, so it is gone while the rays, at 0.9, still turn.
        Once(parent, place, Ring(parent, 4) with { ColorOverLife = [Color.White, Color.White.WithAlpha(0)] }, HiveLayers.ITEMS, order: -1);
        // Sixteen stars in two waves, nine at once and seven at 0.12, which lies within the 0.2 of
        // Seconds. The downward pull bends their flight into a fall.
        Once(parent, place, new()
        {
            Pictures = [Find(parent, "particle-star")],
            Bursts = [new(0, 9), new(0.12f, 7)],
            Seconds = 0.2f,
            Lifetime = new(0.7f, 1.05f),
            Fan = 220,
            Speed = new(2, 3.8f),
            Pull = new(0, -4),
            Drag = 1.8f,
            Size = new(0.25f, 0.55f),
            SizeOverLife = [0.4f, 1, 1, 0.3f],
            ColorOverLife = [Color.White, Color.White, Color.White.WithAlpha(0)],
            Turn = new(0, 360),
            Spin = new(-260, 260),
        });
    }

    /// <summary>The dust of years, when the rubble goes.</summary>
    public static void Dust(SceneObject parent, Vector3 place) => Once(parent, place, new()
    {
        Pictures = [Find(parent, "particle-puff")],
        Bursts = [new(0, 22)],
        Seconds = 0.1f,
        Lifetime = new(0.7f, 1.3f),
        Area = new(3, 2.2f),
        Speed = new(0.6f, 1.8f),
        Drag = 1.5f,
        Size = new(1.4f, 2.6f),
        SizeOverLife = [0.6f, 1, 1.1f],
    });

    /// <summary>Glints that come and go over something that is ready.</summary>
    public static void Twinkle(SceneObject thing, Vector2 area) => thing.Add(new ParticleSystem
    {
        SortingLayer = HiveLayers.MARKERS,
        Settings = new()
        {
            Pictures = [Find(thing, "particle-sparkle")],
            Loops = true,
            Rate = 3,
            Lifetime = new(0.9f, 1.4f),
            Area = area,
            Speed = new(0.02f, 0.1f),
            Size = new(0.35f, 0.6f),
            SizeOverLife = [0, 1, 0],
            ColorOverLife = [Color.White],
            MovesAlong = true,
        },
    });

    /// <summary>Golden motes in the light of the window.</summary>
    public static void Motes(SceneObject thing, Vector2 area) => thing.Add(new ParticleSystem
    {
        SortingLayer = HiveLayers.THINGS,
        OrderInLayer = 3,
        Settings = new()
        {
            Pictures = [Find(thing, "particle-dot")],
            Loops = true,
            Seconds = 10,
            Rate = 5,
            Lifetime = new(5, 9),
            Area = area,
            Speed = new(0.04f, 0.12f),
            Drift = 0.25f,
            Size = new(0.12f, 0.26f),
            ColorOverLife = [GOLD.WithAlpha(0), GOLD.WithAlpha(0.7f), GOLD.WithAlpha(0.5f), GOLD.WithAlpha(0)],
            Glows = true,
        },
    });

    /// <summary>
    /// One particle that stays in place and widens, fast at first and then slower: a size of 2.3
    /// goes through about 0.69, 1.73, 2.14 and 2.3.
    /// </summary>
    private static ParticleSettings Ring(SceneObject parent, float size) => new()
    {
        Pictures = [Find(parent, "particle-ring")],
        Bursts = [new(0, 1)],
        Seconds = 0.1f,
        Lifetime = 0.38f,
        Speed = 0,
        Size = size,
        SizeOverLife = [0.3f, 0.75f, 0.93f, 1],
        ColorOverLife = [Palette.SUN.Shade, Palette.SUN.Base, Palette.SUN.Base.WithAlpha(0)],
    };

    private static void Once(SceneObject parent, Vector3 place, ParticleSettings settings, int layer = HiveLayers.MARKERS, int order = 0)
    {
        var effect = parent.AddChild("Effect");
        // Sets Position and not LocalPosition, so the place is a point in the world and not
        // relative to the parent.
        effect.Transform.Position = place;
        effect.Add(new ParticleSystem { SortingLayer = layer, OrderInLayer = order, Settings = settings });
        effect.Add<ParticleView>();
    }

    private static Picture Find(SceneObject near, string picture) => near.Runtime.Pictures.Find(picture);
}
