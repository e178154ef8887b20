using Quillon.Extensions;

namespace Amberlea.Events;

// The mystery box of a fair: when it comes, and what is in it.
public sealed partial class ShipmentEventController
{
    public const int MYSTERY_BOX_HC_COST = 10;

    private const float CHANCE_OF_WHISTLE = 0.1f;
    private const float CHANCE_OF_TWO_OR_LESS = 0.3f;
    private static readonly TimeSpan MYSTERY_BOX_DURATION = TimeSpan.FromHours(3);
    private static readonly TimeSpan MYSTERY_BOX_AD_COOLDOWN_DURATION = TimeSpan.FromDays(1);

    public event Action? OnMysteryBoxTimerCompleted;

    /// <summary>Counts down to the next box; null while one waits.</summary>
    public ListenOnlyTimer? MysteryBoxTimer => MysteryBoxTimerInternal?.AsListenOnly();

    /// <summary>Null while an advert may open a box.</summary>
    public Timer? MysteryBoxAdCooldownTimer
    {
        get;
        private set => (field, Model.MysteryBoxAdCooldownTimer) = (value, value?.Model);
    }

    private Timer? MysteryBoxTimerInternal
    {
        get;
        set => (field, Model.MysteryBoxTimerModel) = (value, value?.Model);
    }

    public void SetupMysteryBoxTimer()
    {
        MysteryBoxTimerInternal?.Stop();
        MysteryBoxTimerInternal = timers.Create(MYSTERY_BOX_DURATION.TotalSeconds, MysteryBoxTimerCompleted);
    }

    public void StartMysteryBoxAdCooldownTimer() => MysteryBoxAdCooldownTimer = MysteryBoxAdCooldownTimer is null
        ? timers.Create(MYSTERY_BOX_AD_COOLDOWN_DURATION.TotalSeconds, MysteryBoxAdCooldownCompleted)
        : throw new InvalidOperationException("Mystery box ad cooldown timer already exists.");

    /// <summary>Takes the price and gives a whistle or some seedlings.</summary>
    /// <returns>False if neither an advert nor amber paid for the box.</returns>
    public bool TryOpenMysteryBox(bool paidByAd)
    {
        if (!paidByAd && !shopPrompt.TryPayAmber(MYSTERY_BOX_HC_COST, "MysteryBoxOpened"))
            return false;

        var content = DrawMysteryBoxContent();
        inventory.AddAmount(content);
        Analytics.LogEvent("MysteryBoxOpened", [new("EventID", "MysteryBox")]);
        dialogs.ShowMysteryBoxContent(content);
        return true;
    }

    private ItemAmount DrawMysteryBoxContent()
    {
        var roll = random.Unit();
        var crop = GetCandidateItems().SelectMany(item => EventCropsOf(item).Take(1)).RandomItem();
        return roll <= CHANCE_OF_WHISTLE || crop is null ? new(settings.HurryItemID, 1) : new(crop, roll <= CHANCE_OF_TWO_OR_LESS ? 2 : 3);
    }

    private void MysteryBoxTimerCompleted()
    {
        MysteryBoxTimerInternal = null;
        UpdateActionReady();
        OnMysteryBoxTimerCompleted?.Invoke();
    }

    private void MysteryBoxAdCooldownCompleted() => MysteryBoxAdCooldownTimer = null;
}
