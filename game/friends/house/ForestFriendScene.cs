/*
 * Builds the home of one friend as a scene and binds what its parts need from the container. The
 * abstract base does the work for each home: Build adds the camera assistant, the bounds, the
 * canvas and the drawn room, and Bind then hands out the two objects that Build kept. Build
 * therefore has to run before Bind. The sealed classes differ only in the Room they pass: the
 * friend's ID, the picture key, the colour of the dust and the moving things. Once started, the
 * assistant opens the gift button as an overlay.
 */
using Amberlea.HUD;
using static Amberlea.Friends.RoomMotion;

namespace Amberlea.Friends;

/// <summary>The inside of a friend's home.</summary>
public abstract class ForestFriendScene(Room room) : SceneDescription
{
    /// <summary>Shows the room from floor to ceiling.</summary>
    private const float ZOOM = 0.465f;

    /// <summary>
    /// Null until Build has run; Bind reads this field and the next.
    /// </summary>
    private WorldBounds _bounds = null!;
    private ForestFriendFunctionGeneric _house = null!;

    public override void Build(Scene scene)
    {
        // The same ID goes to the assistant, for the gift overlay, and to the house.
        var friendID = new ID(room.FriendID);
        scene.Add("House").Add(new ForestFriendSceneAssistant { ForestFriendID = friendID, CameraStartingZoom = ZOOM });
        // Room.SIZE is 1720 by 720 pixels at 128 to the unit, so the bounds are 13.4375 by 5.625
        // units.
        _bounds = scene.Add("Bounds").Add(new WorldBounds { Size = Room.SIZE });
        // The canvas is made first, then the room; room.Build returns the friend's skeleton, which
        // the house gets as its last argument.
        _house = ForestFriendFunctionGeneric.Build(scene.AddCanvas("Canvas", CanvasOrder.SCREEN), friendID, room.Build(scene));
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Instance(_house);
        bindings.Instance(_bounds);
        // Requests are made from the house's holder and hearts from the house's own object, so
        // both lines need _house to be set.
        bindings.Factory<ForestFriendRequestElement.Factory>().From(_house.RequestsHolder, ForestFriendRequestElement.Build);
        bindings.Factory<AnimationHeart.Factory>().From(_house.Object, AnimationHeart.Build);
        FullScreenInputBlocker.Install(bindings);
        ConfirmationButton.Install(bindings);
        bindings.Instance(new SceneAudioSettings { MusicTrack = "event:/Music/House", AmbienceTrack = "event:/Ambience/House" });
        bindings.Bind<SceneAudioResolver>().AndInterfaces();
    }
}

/// <summary>Holds the camera still, and brings the gift button into the house.</summary>
public sealed class ForestFriendSceneAssistant : PlaceholderGameSceneAssistant
{
    [Inject] private readonly FriendGiftingHUDSceneController _friendGiftingHUDSceneController = null!;

    public required ID ForestFriendID { get; init; }

    /// <summary>
    /// The overlay is not awaited, so this returns while the gift button may still be loading.
    /// </summary>
    protected override void OnStart()
    {
        Own(CameraController.CreatePlayerInputBlockerScope(this));

        // As an overlay of the house it also goes with it.
        _friendGiftingHUDSceneController.OpenAsyncForForestFriend(ForestFriendID).Forget();
    }
}

/// <summary>
/// Places count in pixels from the middle of the room, downwards: y = -356 ends up 356 / 128 = 2.78
/// units above the middle, just under the upper edge at 2.81.
/// </summary>
[Scene("ForestFriendLulu")]
public sealed class ForestFriendLulu() : ForestFriendScene(new(
    "FORESTFRIEND_001",
    "room-lulu",
    Palette.HONEY.Light,
    new RoomThing("room-lulu-mobile", 226, -356, Swing, Scale: 0.9f),
    new RoomThing("room-lamp", -196, -368, Swing, Scale: 0.85f)));

/// <summary>
/// The place in the list sets the phase, index * 1.7 seconds, so the boats start at 0, 1.7 and 3.4
/// and do not bob in step. The smaller a boat, the higher it stands, which makes it look farther
/// away.
/// </summary>
[Scene("ForestFriendLucas")]
public sealed class ForestFriendLucas() : ForestFriendScene(new(
    "FORESTFRIEND_002",
    "room-lucas",
    Color.White,
    new RoomThing("room-lucas-boat-red", -400, 70, Float),
    new RoomThing("room-lucas-boat-blue", 380, 30, Float, Scale: 0.8f),
    new RoomThing("room-lucas-boat-fast", 600, -10, Float, Scale: 0.55f)));

/// <summary>
/// One picture hangs twice, mirrored at -300 and 300; the phase from the list index keeps the two
/// from swinging as one.
/// </summary>
[Scene("ForestFriendJacintha")]
public sealed class ForestFriendJacintha() : ForestFriendScene(new(
    "FORESTFRIEND_003",
    "room-jacintha",
    Palette.SUN.Light,
    new RoomThing("room-jacintha-star", -300, -372, Swing, Scale: 0.8f),
    new RoomThing("room-jacintha-star", 300, -372, Swing, Scale: 0.8f)));

[Scene("ForestFriendSamira")]
public sealed class ForestFriendSamira() : ForestFriendScene(new(
    "FORESTFRIEND_004",
    "room-samira",
    Palette.SUN.Light,
    new RoomThing("room-samira-basket", -350, -364, Swing, Scale: 1.1f),
    new RoomThing("room-samira-basket", 340, -380, Swing)));

/// <summary>
/// Flicker also decides the depth: the flame is drawn with the light, before the friend and the
/// front picture, while the lamp hangs behind her.
/// </summary>
[Scene("ForestFriendRaven")]
public sealed class ForestFriendRaven() : ForestFriendScene(new(
    "FORESTFRIEND_005",
    "room-raven",
    Palette.SKY.Light,
    new RoomThing("room-candle-flame", 236, 44, Flicker),
    new RoomThing("room-lamp", -300, -280, Swing, Scale: 0.75f)));

[Scene("ForestFriendRick")]
public sealed class ForestFriendRick() : ForestFriendScene(new(
    "FORESTFRIEND_010",
    "room-rick",
    Palette.HONEY.Light,
    new RoomThing("room-rick-bell", 230, -372, Swing, Scale: 0.85f),
    new RoomThing("room-lamp", -236, -372, Swing, Scale: 0.85f)));
