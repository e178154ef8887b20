using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Lets a seed drift across the garden, and rewards the player who catches it.</summary>
public sealed class FloatingSeedMicroEventController(
    FloatingSeedMicroEventModel model,
    ItemManager itemManager,
    GardenEntityListController gardenEntityListController,
    FloatingSeedMicroEventController.Settings settings) : MicroEventController(model, settings.CooldownTimerDurationInSeconds)
{
    public new FloatingSeedMicroEventModel Model => (FloatingSeedMicroEventModel)base.Model;

    public override void Setup()
    {
        if (!Model.IsActive)
            return;

        Model.OnSeedCollected += GiveReward;
        Model.OnEventEnd += OnEventEndRequested;
        gardenEntityListController.Register(Model);
    }

    public override bool TryStartEvent()
    {
        if (!CanStartEvent())
            return false;

        (Model.CurrentPosition, Model.IsActive) = (settings.FloatingSeedStartingPos, true);
        Setup();
        return true;
    }

    public void GiveReward() => itemManager.AddAmount(settings.RewardID, settings.RewardAmount, Model.ContextID);

    protected override void OnEventEndRequested()
    {
        base.OnEventEndRequested();
        Model.OnSeedCollected -= GiveReward;
        Model.OnEventEnd -= OnEventEndRequested;
    }

    public sealed record Settings(Vector2 FloatingSeedStartingPos, ID RewardID, int RewardAmount, int CooldownTimerDurationInSeconds);

    public sealed class Factory : Factory<FloatingSeedMicroEventModel, FloatingSeedMicroEventController>;
}
