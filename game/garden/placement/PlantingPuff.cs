/*
 * Throws up a short burst of dirt, puff and leaf particles at one garden cell, as a new scene
 * object with a particle system and a view to draw it.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>The crumbs of earth that fly when something is set down.</summary>
public static class PlantingPuff
{
    /// <summary>
    /// Covers a single cell, so a caller that sets down something larger plays it once for each
    /// cell.
    /// </summary>
    public static void Play(GridView grid, Vector2Int cell)
    {
        var pictures = grid.Object.Runtime.Pictures;
        // Stands in the scene by itself, at the cell's world position, so it does not depend on
        // the plant that caused it.
        var puff = grid.Object.Scene.Add("Puff", new Vector3(grid.ConvertCellPositionToWorldPosition(cell), 0));
        puff.Add(new ParticleSystem
        {
            SortingLayer = GardenLayers.MARKERS,
            Settings = new()
            {
                Pictures = [pictures.Find("particle-dirt"), pictures.Find("particle-puff"), pictures.Find("particle-leaf")],
                Bursts = [new(0, 10)],
                Seconds = 0.1f,
                Lifetime = new(0.4f, 0.7f),
                Area = new(0.5f, 0.15f),
                Fan = 150,
                Speed = new(1, 2),
                Pull = new(0, -4),
                Drag = 1.5f,
                Size = new(0.3f, 0.55f),
                SizeOverLife = [0.4f, 1, 0.7f],
                ColorOverLife = [Color.White, Color.White, Color.White.WithAlpha(0)],
                Turn = new(0, 360),
                Spin = new(-180, 180),
            },
        });
        puff.Add<ParticleView>();
    }
}
