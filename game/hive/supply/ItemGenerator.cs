/*
 * Stands in the hive as a tappable picture with a timer sign, and hands out a bundle once its time
 * has run out. Build assembles the picture, the ready bundle above it and the sign. After that,
 * the per-frame hook shows or hides the ready bundle, and a tap goes through HandleTap to
 * GiveBundle. The two subclasses supply the bundle's ID, its saved model and the call to
 * HiveManager that gives it.
 */
using System.Numerics;

namespace Amberlea.Hive;

/// <summary>Gathers a bundle by the clock. The bundle stands below it when it is ready, and a tap pours it onto the table.</summary>
public abstract class ItemGenerator : SortedView
{
    private const float PULSE = 0.05f;

    [Inject] private readonly MergeGridController _table = null!;
    [Inject] private readonly MergeGridView _tableView = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;
    private SpriteRenderer _picture = null!;
    private SceneObject _readyBundle = null!;
    private Tween? _activeGeneratorAnimation;

    [field: Inject]
    protected HiveManager HiveManager { get; } = null!;

    protected abstract ID BundleID { get; }

    protected abstract ProcessedItemBundleModel Bundle { get; }

    /// <summary>
    /// Less than 1 left counts as ready, so 0 is ready and exactly 1 isn't.
    /// </summary>
    private bool IsReady => HiveManager.MergeTableUnlocked && HiveManager.GetTimeLeft(BundleID) < 1;

    public static TGenerator Build<TGenerator>(SceneObject root, string picture)
        where TGenerator : ItemGenerator, new()
    {
        var generator = root.Add<TGenerator>();
        generator.Object.Add<PassesDragsToCamera>();
        generator._picture = root.AddStanding(picture);
        generator._picture.CatchTaps();

        var ready = generator._readyBundle = root.AddAt("Ready", new(0, 0.52f));
        ready.AddAt("Glow", scale: 2.2f).Show("glow", HiveLayers.THINGS, order: -1);
        ready.AddAt("Bundle", scale: 1.05f).Show(generator.BundleID, HiveLayers.THINGS, order: 2);
        HiveEffects.Twinkle(ready, new(1.2f, 1));

        var sign = root.AddWorldCanvas("Sign", new(0, 0.48f), new(200, 60), sortOrder: 1, sortingLayer: HiveLayers.THINGS);
        sign.Transform.LocalScale *= 1.9f;
        GeneratorTimerText.Build(sign, generator.BundleID, Layout.Centre(176, 0));
        return generator;
    }

    public void HandleTap()
    {
        // A full table stops only a bundle that is already partly opened; an unopened one goes on
        // to GiveBundle even when no cell is empty.
        if (!IsReady || (Bundle.IsPartiallyOpened && _table.GetEmptyCellCount() == 0))
            return;

        _haptics.PlayHapticPatternPreset(HapticPreset.LightImpact);
        // Must be set before GiveBundle, because MergeGridView reads it when the bundle's items
        // are added to the table.
        _tableView.BundleItemsSpawnPoint = _readyBundle.Transform.Position.AsVector2();
        Tweens.Kill(_picture.Transform, complete: true);
        _picture.PunchScale(new(0.08f, -0.08f), seconds: 0.35, vibrato: 6);
        GiveBundle();
    }

    /// <summary>Lets the generator breathe until <see cref="KillAnimation"/>.</summary>
    public void ItemGeneratorAnimationLoops()
    {
        _activeGeneratorAnimation?.Kill();
        // One breath takes 0.5 + 1 + 0.5 = 2 seconds and ends at scale 1, so the loop repeats
        // without a jump.
        _activeGeneratorAnimation = Tweens.Sequence(this)
            .Append(_picture.ScaleTo(new Vector2(1 + PULSE, 1 - PULSE), 0.5, Ease.OutSine))
            .Append(_picture.ScaleTo(new Vector2(1 - PULSE, 1 + PULSE), 1, Ease.InOutSine))
            .Append(_picture.ScaleTo(1, 0.5, Ease.InSine))
            .RepeatForever();
    }

    public void KillAnimation()
    {
        _activeGeneratorAnimation?.Kill();
        // The loop may be stopped at any scale, so the picture eases back to 1. This tween takes
        // over the loop's field so that a new loop can kill it.
        _activeGeneratorAnimation = _picture.ScaleTo(1, 0.2);
    }

    protected abstract void GiveBundle();

    protected override void OnTapped() => HandleTap();

    protected override void OnAfterFrame() => _readyBundle.Active = IsReady;
}

public sealed class HoneyGeneratorView : ItemGenerator
{
    protected override ID BundleID => HiveManager.HONEY_BUNDLE_ID;

    protected override ProcessedItemBundleModel Bundle => HiveManager.HoneyProcessedItemBundleData;

    protected override void GiveBundle() => HiveManager.GiveHoneyBundle();
}

public sealed class SeedGeneratorView : ItemGenerator
{
    protected override ID BundleID => HiveManager.SEEDS_BUNDLE_ID;

    protected override ProcessedItemBundleModel Bundle => HiveManager.SeedsProcessedItemBundleData;

    protected override void GiveBundle() => HiveManager.GiveSeedsBundle();
}
