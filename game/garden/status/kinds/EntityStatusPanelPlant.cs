using Quillon.Keystrand.Localisation;

namespace Amberlea.Garden;

/// <summary>The panel of a plant: it's tended while it grows and harvested when it gives, and its rest can be skipped.</summary>
public abstract class EntityStatusPanelPlant : EntityStatusPanel
{
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    protected PlantController Plant => (PlantController)Entity;

    protected bool IsHarvesting => Plant.Stage == FlowerStage.Harvesting;

    /// <summary>What the bar shows of a plant that gives.</summary>
    protected virtual ID? Harvest => Plant.SequenceModel.InteractionRewardItemID;

    protected override Timer? EntityCooldownTimer => Entity.InteractionCooldownTimer;

    protected override ItemAmount? CostIconItemAmount =>
        EntityCooldownTimer is null ? null : StageCost ?? (HurryPrice > 0 ? new(CurrencyType.HC, HurryPrice) : null);

    protected override string ProgressBarIconSpriteAddress => IconOf((IsHarvesting ? Harvest : null) ?? Entity.ItemID);

    protected override Color ProgressBarFillColour => IsHarvesting ? Colours.Harvest : Colours.Nurture;

    protected override string ProgressBarText =>
        EntityCooldownTimer is { } timer ? _timeHelper.GetCountdownString(timer.TimeRemaining)
        : IsHarvesting ? _localisationProvider.GetString("READY")
        : base.ProgressBarText;

    protected override float ProgressBarAmount =>
        EntityCooldownTimer is { } timer ? ElapsedShareOf(timer) : IsHarvesting ? 1 : base.ProgressBarAmount;

    protected override StatusPanelStates RefreshStatusPanelState() =>
        EntityCooldownTimer is null ? WithBee(IsHarvesting ? StatusPanelStates.Harvest : StatusPanelStates.Nurture)
        : IsSkipFree ? StatusPanelStates.Free
        : IsCostHeld || CostIconItemAmount?.ItemID == CurrencyType.HC ? StatusPanelStates.SkipTime
        : StatusPanelStates.MissingItem;

    private static float ElapsedShareOf(Timer timer) =>
        timer.Duration - timer.SecondsRemaining is > 0 and var elapsed ? (float)(elapsed / timer.Duration) : 1;
}

public sealed class EntityStatusPanelCrop : EntityStatusPanelPlant;

public sealed class EntityStatusPanelShrub : EntityStatusPanelPlant;

public sealed class EntityStatusPanelTree : EntityStatusPanelPlant
{
    [Inject] private readonly DataStore _dataStore = null!;

    protected override ID Harvest => _dataStore.Get<TreeData>().Get(Entity.ItemID).FruitReward;
}
