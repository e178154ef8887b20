using Amberlea.Expeditions;

namespace Amberlea.Overworld;

/// <summary>A spot where errands come and go; each has the spot's ID. Something lies there until the bees have been for it.</summary>
public sealed class OverworldGeneratedExpeditionView : OverworldLocationView
{
    [Inject] private readonly ExpeditionManager _expeditions = null!;

    protected override void OnLoadComplete()
    {
        ShowPicture("map-surprise");
        SetupOverworldView();
        Observe<ExpeditionManager.ExpeditionChangedHandler>(
            h => _expeditions.OnExpeditionCreated += h, h => _expeditions.OnExpeditionCreated -= h, _ => SetupOverworldView());
        Observe<ExpeditionManager.ExpeditionChangedHandler>(
            h => _expeditions.OnExpeditionCompleted += h, h => _expeditions.OnExpeditionCompleted -= h, _ => SetupOverworldView());
    }

    protected override void SetupOverworldView() =>
        Picture.Enabled = _expeditions.GeneratedExpeditions.GetValueOrDefault(LocationID) is { IsComplete: false };

    protected override void HandleTap()
    {
        if (Picture.Enabled)
            PassPointerClickToExpeditionMarker();
    }
}
