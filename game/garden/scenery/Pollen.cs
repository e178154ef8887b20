/*
 * Adds one looping particle system around the given place, whose faint, slowly drifting dots need
 * no further control once Build returns.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Golden dust that floats over the flowers on a warm day.</summary>
public static class Pollen
{
    /// <summary>
    /// Only its alpha varies over a dot's life, from 0 through 0.9 and 0.7 back to 0, so dots
    /// neither pop up nor vanish suddenly.
    /// </summary>
    private static readonly Color GOLD = Color.Hex("#FFE9A0");

    public static void Build(Scene scene, Vector2 place)
    {
        var pollen = scene.Add("Pollen", new Vector3(place, 0));
        pollen.Add(new ParticleSystem
        {
            SortingLayer = GardenLayers.MARKERS,
            Settings = new()
            {
                Pictures = [scene.Runtime.Pictures.Find("particle-dot")],
                Loops = true,
                Seconds = 10,
                Rate = 5,
                Lifetime = new(5, 9),
                Area = new(11, 5),
                Speed = new(0.04f, 0.14f),
                Drift = 0.3f,
                Size = new(0.12f, 0.24f),
                ColorOverLife = [GOLD.WithAlpha(0), GOLD.WithAlpha(0.9f), GOLD.WithAlpha(0.7f), GOLD.WithAlpha(0)],
                Glows = true,
            },
        });
    }
}
