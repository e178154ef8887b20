namespace Amberlea.Hive;

/// <summary>Counts down to the next honey or seeds, and shows nothing while they are ready.</summary>
public sealed class GeneratorTimerText : Component
{
    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;

    /// <summary>The honey's or the seeds'.</summary>
    public required ID BundleID { get; init; }

    /// <param name="layout">Only its width counts.</param>
    public static GeneratorTimerText Build(IPlaced parent, ID bundleID, Layout layout, bool showsClock = true) =>
        Countdown.Build(parent, layout, showsClock).Object.Add(new GeneratorTimerText { BundleID = bundleID });

    protected override void OnStart() => Object.Get<Countdown>()!.Follow(
        () => TimeSpan.FromSeconds(_hiveManager.GetTimeLeft(BundleID)),
        left => _timeHelper.GetCountdownString(left));
}
