using System.Globalization;
using System.Numerics;
using Amberlea.Levels;

namespace Amberlea.Hive;

/// <summary>The hive as it stands in the garden and on the map. A short tap goes to its <see cref="HiveTapHandler"/>.</summary>
public class InWorldHiveView : Component
{
    private const double TAP_MAX_DURATION = 0.5;
    private const string OVERWORLD_HIVE_BROKEN = "OVERWORLD_HIVE_BROKEN";
    private const string OVERWORLD_HIVE_FIXED = "OVERWORLD_HIVE";
    private const string HIVE_RUIN = "HIVE_0";
    private const int FIXED_HIVE_LEVEL = 2;

    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    private readonly TaskCompletionSource _initCompletionSource = new();
    private AddressableSpriteRenderer _picture = null!;
    private HiveTapHandler _hiveTapHandler = null!;
    private double _pressedAt;

    /// <summary>The map's form, which knows only two states.</summary>
    public bool UseSimplifiedVersion { get; init; }

    private string PictureKey =>
        !_hiveManager.MergeTableUnlocked ? HIVE_RUIN
        : !UseSimplifiedVersion ? string.Create(
            CultureInfo.InvariantCulture, $"HiveSprite_{Math.Min(_hiveManager.HiveLevel, HiveManager.HIVE_UPGRADES.Count)}")
        : _hiveManager.HiveLevel < FIXED_HIVE_LEVEL ? OVERWORLD_HIVE_BROKEN
        : OVERWORLD_HIVE_FIXED;

    /// <summary>Makes an object the hive, with the middle of its footprint at the object's place.</summary>
    public static TView Build<TView>(SceneObject root, TView view, HiveTapHandler tapHandler, int sortingLayer, float scale = 1)
        where TView : InWorldHiveView
    {
        var picture = root.AddChild("Picture");
        picture.Transform.LocalScale = new(scale, scale, 1);
        picture.Add(new SpriteRenderer { SortingLayer = sortingLayer });
        view._picture = picture.Add<AddressableSpriteRenderer>();
        view._hiveTapHandler = root.Add(tapHandler);
        root.Add<PassesDragsToCamera>();
        return root.Add(view);
    }

    /// <summary>Ends when the picture is there, or has failed to load.</summary>
    public Task GetInitialisationAwaiter() => _initCompletionSource.Task;

    protected override void OnStart() => ShowAsync().Forget();

    protected override void OnPointerDown(Pointer pointer) => _pressedAt = Object.Runtime.Clock.GameSeconds;

    protected override void OnTapped()
    {
        if (Object.Runtime.Clock.GameSeconds - _pressedAt <= TAP_MAX_DURATION)
            _hiveTapHandler.HandleTap();
    }

    private async Task ShowAsync()
    {
        try
        {
            await Await(_hiveManager.InitialiseAsync());
            await Await(_milestoneManager.InitialiseAsync());
            await Await(_picture.LoadSpriteAsync(PictureKey));
            _picture.Object.Add(new PolygonShape { Corners = Outline(_picture.SpriteRenderer.LocalBounds) });
        }
        finally
        {
            _initCompletionSource.TrySetResult();
        }
    }

    /// <summary>A dome on a diamond: the corners of the picture belong to what grows beside the hive.</summary>
    private static Vector2[] Outline(Rect bounds) =>
    [
        .. new Vector2[] { new(0.5f, 0), new(0.92f, 0.2f), new(0.86f, 0.66f), new(0.5f, 1), new(0.14f, 0.66f), new(0.08f, 0.2f) }
            .Select(share => bounds.Min + (share * bounds.Size)),
    ];
}
