namespace Amberlea.Garden;

/// <summary>Lets a weed spring up on a free cell. The event lasts until it is gone.</summary>
public sealed class WeedMicroEventController(
    WeedMicroEventModel model,
    WeedController.NewFactory weedFactory,
    GardenGridEntityListController garden,
    WeedMicroEventController.Settings settings) : MicroEventController(model, settings.CooldownTimerDurationInSeconds)
{
    private static readonly ID WEED = new("WEED");

    public new WeedMicroEventModel Model => (WeedMicroEventModel)base.Model;

    private GardenGridEntityViewListController Views => GardenSceneController.Scene?.Find<GardenGridEntityViewListController>()
        ?? throw new InvalidOperationException("GardenGridEntityViewListController could not be found while GardenScene loaded");

    public override async Task InitialiseAsync()
    {
        await base.InitialiseAsync();
        await garden.InitialiseAsync();
        await GardenSceneController.GetLoadingAwaiter().CompletesAsync();
    }

    public override void Setup()
    {
        if (!Model.IsActive)
            return;

        if (Model.EntityID is { } entityID && garden.AllWeedControllers.ContainsKey(entityID))
        {
            garden.OnWeedDestroyed += HandleWeedEntityDestroyed;
            return;
        }

        Log.Warning("The weed event is active, but the garden has no such weed. The event ends.");
        OnEventEndRequested();
    }

    public override bool CanStartEvent() => base.CanStartEvent() && Views.GetRandomEmptyGridPosition(out _);

    public override bool TryStartEvent()
    {
        if (!CanStartEvent() || !Views.GetRandomEmptyGridPosition(out var cell))
            return false;

        var weed = weedFactory.Create(WEED, cell);
        Model.EntityID = weed.EntityID;
        garden.Register(weed);
        Model.IsActive = true;
        garden.OnWeedDestroyed += HandleWeedEntityDestroyed;
        return true;
    }

    private void HandleWeedEntityDestroyed(string entityID)
    {
        garden.OnWeedDestroyed -= HandleWeedEntityDestroyed;
        OnEventEndRequested();
    }

    public sealed record Settings(int CooldownTimerDurationInSeconds);

    public sealed class Factory : Factory<WeedMicroEventModel, WeedMicroEventController>;
}
