namespace Amberlea.Garden;

/// <summary>The panel of a flower. One that has given all its nectar rests, and water wakes it.</summary>
public sealed class EntityStatusPanelFlower : EntityStatusPanelPlant
{
    private bool _flowerIsTired;

    protected override Timer? EntityCooldownTimer => _flowerIsTired ? Flower.EmptyNectarCooldownTimer : base.EntityCooldownTimer;

    protected override string ProgressBarIconSpriteAddress => _flowerIsTired ? "StatusIcon_Refresh" : IconOf(Entity.ItemID);

    protected override Color ProgressBarFillColour => _flowerIsTired ? Colours.Refresh : Colours.Nurture;

    protected override string ClickSound =>
        State != StatusPanelStates.Free && LacksWater ? "event:/SFX/BasicUI/Button_Error" : base.ClickSound;

    private FlowerController Flower => (FlowerController)Entity;

    protected override StatusPanelStates RefreshStatusPanelState()
    {
        _flowerIsTired = IsHarvesting && Flower.Model.IsTired;
        return EntityCooldownTimer is null ? WithBee(StatusPanelStates.Nurture)
            : IsHarvesting && !IsSkipFree ? WithBee(StatusPanelStates.Refresh)
            : base.RefreshStatusPanelState();
    }
}
