using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Stands pictures on the ground, each with the one shadow under its foot.</summary>
public static class GardenThings
{
    /// <summary>Adds something to the wood and meadow around the garden, behind the veil.</summary>
    /// <param name="size">Against the size in which it was drawn.</param>
    /// <param name="foot">How wide it stands on the ground, in cells.</param>
    public static void AddSurrounding(this Scene scene, string picture, Vector2 place, float size, float foot, bool flip)
    {
        var thing = scene.Add(picture, new Vector3(place, 0));
        thing.AddShadow(foot).SortingLayer = GardenLayers.WOOD_SHADOWS;
        var body = thing.AddChild("Picture", new Transform { LocalScale = new(size, size, 1) });
        body.Add(new SpriteRenderer { Picture = scene.Runtime.Pictures.Find(picture), SortingLayer = GardenLayers.WOOD, FlipX = flip });
    }

    /// <param name="width">In cells.</param>
    public static SpriteRenderer AddShadow(this SceneObject thing, float width)
    {
        var shadow = thing.AddChild("Shadow")
            .Add(new SpriteRenderer { Picture = thing.Runtime.Pictures.Find("shadow"), SortingLayer = GardenLayers.SHADOWS });
        shadow.FitShadow(width);
        return shadow;
    }

    /// <summary>It falls a little to the lower right, away from the sun.</summary>
    public static void FitShadow(this SpriteRenderer shadow, float width) =>
        (shadow.Transform.LocalPosition, shadow.Transform.LocalScale) = (new(0.04f * width, -0.023f, 0), new(width, width, 1));
}
