using Amberlea.Expeditions;

namespace Amberlea.HUD;

/// <summary>
/// The list of trips: who is under way, which stories wait, and the sites. What waits to be collected has its own button.
/// </summary>
public sealed class OWStatusExpeditionPanel : OWStatusPanel
{
    [Inject] private readonly ExpeditionManager _expeditions = null!;
    [Inject] private readonly OWStatusElementExpeditionInProgress.Factory _inProgressFactory = null!;
    [Inject] private readonly OWStatusElementExpeditionAvailable.Factory _availableFactory = null!;

    protected override void Setup()
    {
        Heading.SetTextExplicit("Available Expeditions");
        AddSection("EXPEDITION_IN_PROGRESS", CreateInProgressRows);
        AddSection("AVAILABLE", _ => CreateWaitingRows<ExpeditionStory>());
        AddSection("SITE_PLURAL", _ => CreateWaitingRows<ExpeditionSite>());

        ExpeditionManager.ExpeditionChangedHandler update = _ => UpdateUI();
        Observe(h => _expeditions.OnExpeditionCreated += h, h => _expeditions.OnExpeditionCreated -= h, update);
        Observe(h => _expeditions.OnExpeditionStarted += h, h => _expeditions.OnExpeditionStarted -= h, update);
        Observe(h => _expeditions.OnExpeditionCompleted += h, h => _expeditions.OnExpeditionCompleted -= h, update);
        Observe<ItemChangedHandler>(h => Inventory.OnItemChanged += h, h => Inventory.OnItemChanged -= h, (_, _, _, _) => UpdateUI());
    }

    private IEnumerable<OWStatusElementBase> CreateInProgressRows(OWStatusSection section)
    {
        var running = _expeditions.AllExpeditions.Values.Where(expedition => expedition.IsInProgress);
        var sorted = section.SortType switch
        {
            SortingType.Alphabetical => running.OrderBy(expedition => expedition.Name, StringComparer.CurrentCulture),
            SortingType.TimeRemaining => running.OrderBy(expedition => expedition.Timer!.Duration),
            SortingType.Proximity or SortingType.TotalDuration => running,
        };
        return sorted.Select(_inProgressFactory.Create);
    }

    private IEnumerable<OWStatusElementBase> CreateWaitingRows<TKind>()
        where TKind : Expedition =>
        _expeditions.AllExpeditions.Values.Where(e => e is TKind { IsInProgress: false, IsComplete: false })
            .Select(_availableFactory.Create);
}

public sealed class OverworldStatusHUDSceneController() : OWStatusSceneController("OverworldStatusHUD");

[Scene("OverworldStatusHUD")]
public sealed class OverworldStatusHUD : OWStatusScene<OWStatusExpeditionPanel>;
