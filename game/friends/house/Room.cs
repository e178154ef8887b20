using System.Numerics;

namespace Amberlea.Friends;

/// <summary>A friend's home as a picture: the room, the friend behind its front, and what moves in it.</summary>
/// <param name="Picture">The room's key; with "-front" that of what stands before the friend.</param>
/// <param name="Motes">The colour of the dust in the light.</param>
public sealed record Room(string FriendID, string Picture, Color Motes, params IReadOnlyList<RoomThing> Things)
{
    /// <summary>In units of the world.</summary>
    public static readonly Vector2 SIZE = new Vector2(1720, 720) / PIXELS_PER_UNIT;

    private const float PIXELS_PER_UNIT = 128;
    private const float FRIEND_SCALE = 1.36f;

    private enum Depth
    {
        Room,
        Things,
        Friend,
        Front,
        Light,
    }

    /// <returns>The friend.</returns>
    public SkeletonRenderer Build(Scene scene)
    {
        AddPicture(scene, Picture, Vector2.Zero, Depth.Room);
        AddPicture(scene, $"{Picture}-front", Vector2.Zero, Depth.Front);
        foreach (var (index, thing) in Things.Index())
        {
            var depth = thing.Motion == RoomMotion.Flicker ? Depth.Light : Depth.Things;
            var picture = AddPicture(scene, thing.Picture, new(thing.X, thing.Y), depth);
            picture.Add(new Mover(thing, phase: index * 1.7f));
        }

        AddMotes(scene);
        var friend = scene.Add("Friend", InWorld(new(0, 124))).Add(new SkeletonRenderer { OrderInLayer = (int)Depth.Friend });
        friend.Transform.LocalScale = new(FRIEND_SCALE);
        friend.Show(scene.Runtime.Skeletons.Find("friend"), FriendID);
        friend.Skeleton?.Play("Idle", loop: true);
        friend.Object.Add<BoxShape>().Fit(friend.Skeleton?.Bounds ?? default);
        friend.Object.Add<Gladness>();
        return friend;
    }

    /// <summary>From pixels of the drawing, which count downwards.</summary>
    private static Vector3 InWorld(Vector2 pixels) => new Vector3(pixels.X, -pixels.Y, 0) / PIXELS_PER_UNIT;

    private static SceneObject AddPicture(Scene scene, string key, Vector2 pixels, Depth depth) =>
        scene.Add(key, InWorld(pixels)).Add(new SpriteRenderer { Picture = scene.Runtime.Pictures.Find(key), OrderInLayer = (int)depth })
            .Object;

    private void AddMotes(Scene scene) => scene.Add("Motes").Add(new ParticleSystem
    {
        OrderInLayer = (int)Depth.Light,
        Settings = new()
        {
            Pictures = [scene.Runtime.Pictures.Find("particle-dot")],
            Loops = true,
            Rate = 3,
            Lifetime = new(4, 7),
            Area = new(8, 4.5f),
            Speed = new(0.03f, 0.1f),
            Drift = 0.2f,
            Size = new(0.1f, 0.22f),
            ColorOverLife = [Motes.WithAlpha(0), Motes.WithAlpha(0.8f), Motes.WithAlpha(0)],
            Glows = true,
        },
    });

    /// <summary>A friend is glad of a click on her.</summary>
    private sealed class Gladness : Component
    {
        protected override void OnTapped() => Object.Get<SkeletonRenderer>()!.Skeleton?.PlayBetween("Happy");
    }

    private sealed class Mover(RoomThing thing, float phase) : Component
    {
        private float _time = phase;

        protected override void OnFrame(float delta)
        {
            _time += delta;
            var (turn, lift, stretch) = thing.Motion switch
            {
                RoomMotion.Swing => (3 * MathF.Sin(1.5f * _time), 0f, 1f),
                RoomMotion.Float => (2.5f * MathF.Sin(1.3f * _time), 4 * MathF.Sin(1.9f * _time), 1f),
                RoomMotion.Flicker => (3 * MathF.Sin(5 * _time), 0f, 1 + (0.05f * MathF.Sin(11 * _time) * MathF.Sin(3 * _time))),
            };
            Transform.LocalRotation = turn;
            Transform.LocalPosition = InWorld(new(thing.X, thing.Y - lift));
            Transform.LocalScale = new(thing.Scale, thing.Scale * stretch, 1);
        }
    }
}

public enum RoomMotion
{
    Swing,
    Float,
    Flicker,
}

/// <summary>Something that moves in a room, at a place in pixels of the room's drawing.</summary>
public readonly record struct RoomThing(string Picture, float X, float Y, RoomMotion Motion, float Scale = 1);
