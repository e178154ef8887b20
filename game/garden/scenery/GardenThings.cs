using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Puts pictures on the ground: sorted by depth, a shadow under the foot, and plants in the wind.</summary>
public static class GardenThings
{
    /// <param name="size">Against the size in which it was drawn.</param>
    /// <param name="foot">How wide it stands on the ground, in cells.</param>
    public static SceneObject AddThing(this Scene scene, string picture, Vector2 place, float size = 1, float foot = 0.8f, bool sways = true)
    {
        var thing = Add(scene, picture, place, size, foot, GardenLayers.SHADOWS, GardenLayers.THINGS);
        if (sways)
            thing.At("Picture")!.Add<Sway>();
        return thing;
    }

    /// <summary>Adds something to the wood and meadow around the garden, behind the veil.</summary>
    public static SceneObject AddSurrounding(this Scene scene, string picture, Vector2 place, float size, float foot, bool flip)
    {
        var thing = Add(scene, picture, place, size, foot, GardenLayers.WOOD_SHADOWS, GardenLayers.WOOD);
        thing.At("Picture")!.Get<SpriteRenderer>()!.FlipX = flip;
        return thing;
    }

    /// <summary>Hangs fruits or blossoms into a plant.</summary>
    public static void AddFruits(this SceneObject thing, string picture)
    {
        var plant = thing.At("Picture")!;
        plant.AddChild("Fruits", new Vector3(0, 0, -0.0001f)).Add(new SpriteRenderer
        {
            Picture = plant.Runtime.Pictures.Find(picture),
            SortingLayer = plant.Get<SpriteRenderer>()!.SortingLayer,
        });
    }

    /// <summary>Nearer things are lower and further left.</summary>
    public static float Depth(Vector2 place) => (place.X * 0.001f) + (place.Y * 0.002f);

    private static SceneObject Add(Scene scene, string picture, Vector2 place, float size, float foot, int shadows, int things)
    {
        var pictures = scene.Runtime.Pictures;
        var thing = scene.Add(picture, new Vector3(place, Depth(place)));
        var shadow = thing.AddChild("Shadow", new Vector3(0.04f * foot, -0.023f, 0));
        shadow.Transform.LocalScale = new(foot, foot, 1);
        shadow.Add(new SpriteRenderer { Picture = pictures.Find("shadow"), SortingLayer = shadows });
        var body = thing.AddChild("Picture");
        body.Transform.LocalScale = new(size, size, 1);
        body.Add(new SpriteRenderer { Picture = pictures.Find(picture), SortingLayer = things });
        return thing;
    }
}
