using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.HUD;
using Amberlea.Overworld;

namespace Amberlea.Simulation;

/// <summary>The map's stories, sites and ruins.</summary>
internal sealed class Exploring(Player player) : Activity(player)
{
    /// <summary>She pays for one traveller's way home a day, if it costs no more than this.</summary>
    private const int TREAT = 25;
    private const int AMBER_KEPT = 30;
    private const double SHARE_OF_POWER_FOR_SITES = 0.8;

    private static readonly ID TIMBER = new("ITEM_023");

    [Inject] private readonly ExpeditionManager _expeditions = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly OverworldSceneController _map = null!;
    [Inject] private readonly ExpeditionPanelSceneController _panel = null!;
    [Inject] private readonly RebuildBuildingPanelSceneController _rebuildPanel = null!;

    private List<BeeController> AtHome =>
        [.. _bees.ExplorerBees.Values.Where(bee => !bee.BeeModel.HasTask).OrderByDescending(bee => bee.Power)];

    public override void Play()
    {
        Hurry();
        while (_expeditions.CompleteExpeditions.Count > 0)
            Collect();

        while (Needs.Ruins.FirstOrDefault(ruin => _overworld.CanAffordRebuild(ruin.ID)) is { } ruin)
            Rebuild(ruin.ID);

        Needs.Plan();
        SendToStories();
        SendToSites();
    }

    private void Open(Expedition trip)
    {
        Hands.GoTo(Place.Map);
        Hands.Await(_panel, () =>
        {
            if (_map.TargetComponent.ExpeditionMarkers.GetValueOrDefault(trip.ExpeditionID.Value) is { } pin)
                Hands.TryTapInWorld(pin.Object);
        });
        var opened = _panel.LastExpeditionLoaded!;
        Assert.True(opened == trip, $"The pin of {trip.ExpeditionID} opens {opened.ExpeditionID}.");
    }

    /// <summary>By the alert, wherever she is.</summary>
    private void Collect()
    {
        Hands.Await(_panel, () => Hands.TryTap(Hands.Find<ExpeditionsCompleteHUD>()?.Object.Find<HUDButton>()?.Object));
        Hands.Tap("Complete/Footer/Collect");
        Did(Deed.CollectTrip);
        Hands.SeeWhatHappens();
        Hands.Close(_panel);
    }

    private void Rebuild(ID ruin)
    {
        Hands.GoTo(Place.Map);
        Hands.Await(_rebuildPanel, () => Hands.TryTapInWorld(_map.TargetComponent.GetOverworldLocationView(ruin).Object));
        Hands.Tap("Deal/Rebuild");
        Did(Deed.Rebuild);
        Player.Journal.Note($"{ruin} rebuilt");
        Hands.SeeWhatHappens();
    }

    private void SendToStories()
    {
        // The first timber is for the notice board.
        var savesTimber = Inventory.HasAny(new("UPGRADE_CLEARFOG_002"))
            && !_overworld.IsBuildingRebuilt(InWorldOrderBoardView.NOTICE_BOARD_BUILDING_ID);
        foreach (var story in _expeditions.ExpeditionStories.Values.OrderBy(story => (!IsHinted(story), story.Duration)).ToList())
        {
            if (!CanStart(story) || (savesTimber && story.CostItems.Any(cost => cost.ItemID == TIMBER)))
                continue;

            var team = new List<BeeController>();
            foreach (var bee in AtHome.TakeWhile(_ => team.Sum(member => member.Power) < story.BeePower))
                team.Add(bee);
            if (team.Sum(bee => bee.Power) >= story.BeePower)
                Send(story, team);
        }
    }

    /// <summary>Whoever is left fetches what is missing most.</summary>
    private void SendToSites()
    {
        foreach (var bee in AtHome)
        {
            var site = _expeditions.AllExpeditions.Values.OfType<ExpeditionSite>()
                .Where(site => CanStart(site) && bee.Power >= site.BeePower * SHARE_OF_POWER_FOR_SITES)
                .MinBy(site => (!IsHinted(site), SpareOfYield(site), site.Progression.CompletionCount));
            if (site is not null)
                Send(site, [bee]);
        }
    }

    private int SpareOfYield(Expedition site) =>
        DataStore.Get<SiteExpeditionData>().Get(site.ExpeditionID).LocationIcon is { } item ? Needs.Spare(new(item)) : 0;

    private bool CanStart(Expedition trip) => trip.CanStart && Inventory.HasAmount(trip.CostItems);

    private bool IsHinted(Expedition trip) => Needs.Hinted.Contains(trip.ExpeditionID);

    private void Send(Expedition trip, List<BeeController> team)
    {
        Open(trip);
        foreach (var bee in team)
            Hands.Tap($"Card/Bees/{bee.BeeModel.EntityID}");
        Hands.Tap("Footer/Start");
        Hands.Agree();
        Assert.True(trip.IsInProgress, $"{trip.ExpeditionID} didn't start.");
        Did(Deed.SendTrip);
        Hands.Close(_panel);
    }

    private void Hurry()
    {
        foreach (var trip in _expeditions.ExpeditionStories.Values.ToList())
        {
            if (trip.Timer is not { SecondsRemaining: > 300 } timer)
                continue;

            var price = MonetizationManager.GetHurryHCCostForNormalCooldown(timer.SecondsRemaining);
            if (timer.TimeRemaining <= MonetizationManager.QUICKEN_EXPEDITION_TIMESKIP
                && Inventory.HasAmount(MonetizationManager.QUICKEN_EXPEDITION_COST))
            {
                BringHome(trip, "QuickenPlace/Quicken");
                Did(Deed.UsePowerItem);
            }
            else if (MayHaveTreat && price <= TREAT && Amber >= AMBER_KEPT + price)
            {
                BringHome(trip, "Footer/Hurry");
                HaveTreat();
                Did(Deed.Hurry);
            }
        }
    }

    private void BringHome(Expedition trip, string button)
    {
        Open(trip);
        Hands.Until(() => trip.IsComplete, $"the hurried {trip.ExpeditionID}", () => Hands.TryTap(button));
        Collect();
    }
}
