/*
 * Moves straight on when the expedition has no timer; otherwise hands the timer to the countdown
 * and the expedition to the hurry buttons, and moves on when the timer elapses.
 */
namespace Amberlea.Expeditions;

/// <summary>Shows who is away and for how long, and the ways to bring them home sooner.</summary>
public sealed class InProgressExpeditionPanelSection : ExpeditionPanelSection
{
    private ProgressDurationComponent _progressDuration = null!;
    private HurryQuickenButtonComponent _hurryQuickenButtons = null!;

    public static InProgressExpeditionPanelSection Build(SceneObject parent)
    {
        var section = Build<InProgressExpeditionPanelSection>(parent, "InProgress", "EXPEDITION_WHO_IS_AWAY");
        section._progressDuration = ProgressDurationComponent.Build(section.Card);
        section._hurryQuickenButtons = HurryQuickenButtonComponent.Build(section.Footer);
        return section;
    }

    protected override void OnStart()
    {
        if (Expedition.Timer is not { } timer)
        {
            ChangeToNextPanelSection();
            return;
        }

        base.OnStart();
        // The first assigned bee is the one pictured on the way; an empty team gives null.
        _progressDuration.Setup(timer, Expedition.AssignedBees is [var leader, ..] ? leader.Value : null);
        _hurryQuickenButtons.Setup(Expedition);
        Observe(h => timer.OnTimeElapsed += h, h => timer.OnTimeElapsed -= h, () =>
        {
            // Runs before the change of section, so the free button is already deaf to taps when
            // the next one appears.
            _hurryQuickenButtons.IgnoreLateTaps();
            ChangeToNextPanelSection();
        });
    }

    public sealed class Factory : Factory<Expedition, InProgressExpeditionPanelSection>;
}
