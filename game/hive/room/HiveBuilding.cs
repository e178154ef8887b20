using System.Numerics;

namespace Amberlea.Hive;

/// <summary>Puts the things of the hive together from pictures.</summary>
public static class HiveBuilding
{
    private const float BADGE_SIZE = 110;

    public static SceneObject AddAt(this SceneObject parent, string name, Vector2 place = default, float scale = 1) =>
        parent.AddChild(name, new Transform { LocalPosition = new(place, 0), LocalScale = new(scale, scale, 1) });

    /// <summary>Lets an object show a picture.</summary>
    public static SpriteRenderer Show(this SceneObject thing, string picture, int layer, int order = 0) =>
        thing.Add(new SpriteRenderer { Picture = thing.Runtime.Pictures.Find(picture), SortingLayer = layer, OrderInLayer = order });

    /// <summary>Adds a picture that stands on the floor at the object's place, with its shadow.</summary>
    public static SpriteRenderer AddStanding(this SceneObject thing, string picture)
    {
        var renderer = thing.AddAt("Picture").Show(picture, HiveLayers.THINGS);
        var bounds = renderer.LocalBounds;
        thing.AddShadow(new(bounds.Width * 1.3f, 0.7f + (bounds.Width * 0.2f))).LocalPosition = new(bounds.Centre.X + 0.04f, 0.02f, 0);
        return renderer;
    }

    public static Transform AddShadow(this SceneObject thing, Vector2 size)
    {
        var shadow = thing.AddChild("Shadow", new Transform { LocalScale = new(size, 1) });
        shadow.Show("hive-shadow", HiveLayers.SHADOWS).Color = Color.White.WithAlpha(0.7f);
        return shadow.Transform;
    }

    /// <summary>Makes all of a picture tappable.</summary>
    public static void CatchTaps(this SpriteRenderer picture) => picture.Object.Add<BoxShape>().Fit(picture.LocalBounds);

    public static AttentionBadgeUI AddBadge(this SceneObject thing, Vector2 place) => AttentionBadgeUI.Build(
        thing.AddWorldCanvas("Badge", place, new(BADGE_SIZE), sortingLayer: HiveLayers.MARKERS),
        Layout.Centre(BADGE_SIZE, BADGE_SIZE));
}
