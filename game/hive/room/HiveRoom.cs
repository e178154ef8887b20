using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Hive;

/// <summary>The room itself: wall, floor, light and all that only stands there to be lovely. The table's middle is at 0, 0.</summary>
public static class HiveRoom
{
    /// <summary>What the player sees of the room when she comes in, at the least.</summary>
    private static readonly Vector2 OVERVIEW = new(19.2f, 10.8f);

    /// <summary>What is painted of it.</summary>
    private static readonly Vector2 PAINTED = new(26.2f, 14.8f);

    private static readonly Vector2 ROOM_TO_PAN = new(1, 0.3f);
    private static readonly Vector2 WINDOW = new(0, 5.62f);

    private static readonly (string Picture, Vector2 Place)[] ON_THE_WALL =
    [
        ("hive-window", WINDOW),
        ("hive-shelf-pots", new(6.4f, 6.9f)),
        ("hive-shelf-pots", new(-11.7f, 3.3f)),
        ("hive-shelf-jars", new(11.7f, 3.3f)),
        ("hive-comb", new(-11.6f, 5.9f)),
        ("hive-comb", new(8.6f, 4.5f)),
        ("hive-comb", new(-2.2f, 7.6f)),
        ("hive-comb", new(11.6f, 6.2f)),
    ];

    private static readonly (string Picture, Vector2 Place)[] ON_THE_FLOOR =
    [
        ("hive-bench", new(-5.75f, -3.5f)),
        ("hive-cushion-rose", new(-3.85f, -3.8f)),
        ("hive-plant", new(-9.1f, 1.5f)),
        ("hive-plant", new(9.2f, 1.4f)),
        ("hive-plant", new(-10.4f, -4.3f)),
        ("hive-barrels", new(-10.9f, -1.3f)),
        ("hive-barrels", new(11, -1.6f)),
        ("hive-flowers", new(-4.35f, 3.3f)),
        ("hive-flowers", new(10.2f, -4.2f)),
        ("hive-flowers", new(-2.1f, -6.05f)),
        ("hive-flowers", new(2.1f, -6.05f)),
    ];

    private static readonly Vector2[] LANTERNS = [new(-4.15f, 8.9f), new(4.15f, 8.8f), new(-9.9f, 9.1f), new(9.9f, 9.3f)];

    public static void Build(SceneObject room)
    {
        room.AddAt("Walls").Show("hive-room", HiveLayers.ROOM);
        room.AddAt("Rug", new(0, -0.08f)).Show("hive-rug", HiveLayers.ROOM, order: 1);
        room.AddAt("Doormat", new(0, -5.5f)).Show("hive-doormat", HiveLayers.ROOM, order: 1);
        foreach (var (picture, place) in ON_THE_WALL)
            room.AddAt(picture, place).Show(picture, HiveLayers.ROOM, order: 1);
        foreach (var (picture, place) in ON_THE_FLOOR)
            room.AddAt(picture, place).AddStanding(picture);
        foreach (var place in LANTERNS)
            AddLantern(room.AddAt("Lantern", place));
        HiveFinery.Build(room);

        room.AddAt("Sunbeam", WINDOW).Show("hive-sunbeam", HiveLayers.SHADOWS, order: 1);
        HiveEffects.Motes(room.AddAt("Motes", new(0, 2.5f)), new(12, 6));
    }

    public static float OverviewZoom(Vector2 screen) => CameraController.ZoomToShow(Overview(screen).Y);

    /// <summary>
    /// The size of what the camera may show. Where the overview doesn't fit into the window, the player can look around in it.
    /// </summary>
    public static Vector2 CameraBounds(Vector2 screen) =>
        Vector2.Min(Vector2.Max(Overview(screen) + ROOM_TO_PAN, OVERVIEW), PAINTED);

    /// <summary>A part of the room in the screen's shape that holds the overview, as far as the room reaches.</summary>
    private static Vector2 Overview(Vector2 screen)
    {
        var (wanted, most) = (OVERVIEW / screen, PAINTED / screen);
        return screen * Math.Min(Math.Max(wanted.X, wanted.Y), Math.Min(most.X, most.Y));
    }

    private static void AddLantern(SceneObject lantern)
    {
        lantern.AddAt("Glow", new(0, -3.15f), scale: 2.4f).Show("glow", HiveLayers.ROOM, order: 2).Color = Color.White.WithAlpha(0.6f);
        lantern.Show("hive-lantern", HiveLayers.ROOM, order: 3);
        lantern.Add<Sway>();
    }
}
