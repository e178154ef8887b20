using System.Numerics;

namespace Amberlea.Overworld;

/// <summary>The map's sorting layers, the hindmost first.</summary>
public static class MapLayers
{
    public const int GROUND = 0;
    public const int SHADOWS = 1;

    /// <summary>Houses, trees and the fog between them, sorted by <see cref="Standing"/>.</summary>
    public const int THINGS = 2;
    public const int EFFECTS = 3;
    public const int LIGHT = 4;
    public const int ROUTES = 5;
    public const int MARKERS = 6;
    public const int BEES = 7;

    /// <summary>The depth of what hangs on a thing, so that it is just in front of it.</summary>
    public const float ATTACHED = -0.00001f;

    private const float DEPTH_PER_Y = 0.002f;

    /// <summary>A place on the ground with its depth: what stands lower is in front.</summary>
    public static Vector3 Standing(Vector2 place) => new(place, place.Y * DEPTH_PER_Y);

    /// <summary>Adds a child that shows a picture.</summary>
    /// <param name="picture">None while code has yet to choose one.</param>
    public static SpriteRenderer AddSprite(this IPlaced parent, string name, string? picture, Vector3 place = default, int layer = THINGS)
    {
        var thing = parent.Transform.Object.AddChild(name, place);
        return thing.Add(
            new SpriteRenderer { Picture = picture is null ? null : thing.Runtime.Pictures.Find(picture), SortingLayer = layer });
    }
}
