using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.HUD;

namespace Amberlea.Simulation;

/// <summary>Plants, obstacles, ornaments, surprises and the nectar bowl.</summary>
internal sealed class Gardening(Player player) : Activity(player)
{
    private const int CELLS_KEPT_FREE = 3;
    private const int CELLS_KEPT_FOR_PLANTS = 14;
    private const double REST_WORTH_WATER = 300;
    private const double REST_WORTH_SUNSHINE = 1800;

    /// <summary>Then she looks into the other places, though there is more to do.</summary>
    private static readonly TimeSpan LONGEST_STAY = TimeSpan.FromMinutes(2);

    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly GardenEntityListController _surprises = null!;
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly NectarCollectionController _bowl = null!;
    [Inject] private readonly FootprintDataProvider _footprints = null!;
    [Inject] private readonly GardenSceneController _scene = null!;
    [Inject] private readonly EntityStatusPanelSceneController _statusPanel = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _editMenu = null!;
    [Inject] private readonly PowerItemsHUDSceneController _powerItems = null!;

    /// <summary>As she remembers them from her last look.</summary>
    private int _freeCells = int.MaxValue;

    private GardenGridEntityViewListController Views => _scene.Scene!.Container.Resolve<GardenGridEntityViewListController>();

    private IEnumerable<ProgressableEntityController> Tended => _garden.AllEntities.OfType<ProgressableEntityController>();

    private bool IsBowlWorthIt => _bowl.CurrentCollectedNectar >= (Inventory.GetAmount(CurrencyType.NECTAR) < 10 ? 3 : 15);

    private ID? NextToPlace =>
        Inventory.GetItems(InventoryCategoryType.Flower).Keys.Where(_ => _freeCells > CELLS_KEPT_FREE)
            .Select(DataStore.Get<FlowerData>().Get)
            .MinBy(plant => (!BearsMissing(plant.ID), !plant.IsEventTransientCrop, plant.Group == FlowerGroup.CROP, -(int)plant.Rarity))?.ID
        ?? Inventory.GetItems(InventoryCategoryType.Decoration).Keys.FirstOrDefault(_ => _freeCells > CELLS_KEPT_FOR_PLANTS);

    public override void Play()
    {
        if (!_scene.IsLoaded && !IsBowlWorthIt && NextToPlace is null && !Tended.Any(entity => HasReward(entity) || WantsBee(entity)))
            return;

        Hands.GoTo(Place.Garden);
        var end = Player.Now + LONGEST_STAY;
        do
        {
            Collect();
            PlaceAll();
            SendGardeners();
        }
        while (Player.HasTime && Player.Now < end && WaitForGardener());

        EmptyBowl();
        CatchSeed();
        UsePowerItems();
    }

    private static bool HasReward(ProgressableEntityController entity) =>
        entity.Model.IsAwaitingRewardCollection || entity is FlowerController { ClippingReady: true };

    private bool WantsBee(ProgressableEntityController entity) =>
        entity is { CachedEntityIsOpenState: true, IsIdle: true, CanInteract: true } && !HasReward(entity)
        && (entity is not FlowerController { Stage: FlowerStage.Harvesting } flower
            || flower.EmptyNectarCooldownTimer?.SecondsRemaining >= REST_WORTH_WATER);

    private bool BearsMissing(ID plant) =>
        DataStore.Get<FlowerData>().TryGet(plant, out var data) && data.ItemPerHarvest is { } harvest && Needs.Spare(harvest) < 0;

    private ProgressableEntityView ViewOf(ProgressableEntityController entity) =>
        (ProgressableEntityView)Views.GridEntityViews[entity.GridPosition];

    private void Collect()
    {
        while (Tended.FirstOrDefault(HasReward) is { } entity)
        {
            Hands.GoTo(Place.Garden);
            if (!HasReward(entity))
                continue;

            var view = ViewOf(entity);
            Assert.True(view.IsOpen(), $"A reward waits on {entity.ItemID}, which can't be reached.");
            view.HandleTap();
            Did(Deed.Harvest);
            Hands.Wait(0.5);
        }

        Hands.GoTo(Place.Garden);
    }

    private void SendGardeners()
    {
        while (_bees.IsGardenerBeeAvailable && Tended.Where(WantsBee).MinBy(Urgency) is { } entity)
        {
            var deed = entity switch
            {
                MineController => Deed.ClearObstacle,
                WeedController => Deed.Weed,
                FlowerController { Stage: FlowerStage.Harvesting } => Deed.Water,
                _ => Deed.Tend,
            };
            Hands.GoTo(Place.Garden);

            // A flower may cease to be worth the water while its panel opens; she goes through with it.
            Hands.Until(() => !WantsBee(entity) && !_statusPanel.IsLoadingOrLoaded, $"a bee to go to {entity.ItemID}", () =>
            {
                if (_statusPanel.IsLoaded)
                    Hands.TryTap("Card/Action");
                else if (!_statusPanel.IsLoading)
                    ViewOf(entity).HandleTap();
            });
            Did(deed);
        }

        int Urgency(ProgressableEntityController entity) => entity switch
        {
            _ when BearsMissing(entity.ItemID) => 0,
            MineController or WeedController => 1,
            CropController => 2,
            FlowerController { Stage: FlowerStage.Harvesting } => 4,
            _ => 3,
        };
    }

    /// <returns>False if none is at work.</returns>
    private bool WaitForGardener()
    {
        if (Tended.Min(entity => entity.InteractionTimer?.SecondsRemaining) is not { } seconds)
            return false;

        Hands.Wait(Math.Max(1, seconds));
        return true;
    }

    private List<Vector2Int> LookForFreeCells()
    {
        var cells = new List<Vector2Int>();
        Views.GetAvailablePlantingTiles(cells);
        _freeCells = cells.Count;
        return cells;
    }

    private void PlaceAll()
    {
        while (LookForFreeCells() is var cells && NextToPlace is { } item && FindRoom(item, cells) is { } cell)
        {
            var (category, held) = (Inventory.GetItemCategory(item), Inventory.GetAmount(item));
            var menu = _editMenu.Scene ?? Hands.Await(_editMenu, () => Hands.TryTap("Trowel"));
            if (!menu.FindAll<PlaceableEntityMenuItem>().Any(entry => entry.ItemID == item))
                Hands.Tap(menu.FindAll<ButtonTabInventoryCategoryType>().First(tab => tab.InventoryCategoryType == category).Object);

            var place = FootprintHelper.ConvertCellPosToWorldPos(cell);
            Hands.LookAt(place);
            Hands.Drag(menu.FindAll<PlaceableEntityMenuItem>().First(entry => entry.ItemID == item).Object, place);

            // A weed may have been quicker.
            Assert.True(Inventory.GetAmount(item) < held || Views.HasEntity(cell), $"{item} can't be put on the free cell {cell}.");
            Did(category == InventoryCategoryType.Decoration ? Deed.Decorate : Deed.Plant);
            Hands.Settle();
        }

        Hands.Close(_editMenu);
    }

    /// <summary>As near to the hive as there is room.</summary>
    private Vector2Int? FindRoom(ID item, List<Vector2Int> free) => free
        .Where(cell => _footprints.Get(item).RelativeBaseTiles.All(offset => free.Contains(cell + offset)))
        .Cast<Vector2Int?>()
        .MaxBy(cell => cell!.Value.X + cell.Value.Y);

    private void EmptyBowl()
    {
        if (!IsBowlWorthIt)
            return;

        Hands.GoTo(Place.Garden);
        _scene.Scene!.Container.Resolve<NectarCollectorView>().HandleTap();
        Did(Deed.EmptyBowl);
        Hands.SeeWhatHappens();
    }

    private void CatchSeed()
    {
        if (_surprises.FloatingSeedModel is null || Hands.Find<FloatingSeedView>() is not { } seed)
            return;

        seed.HandleTap();
        Did(Deed.CatchSeed);
        Hands.SeeWhatHappens();
    }

    private void UsePowerItems()
    {
        Hands.GoTo(Place.Garden);
        if (Needs.Spare(CurrencyType.NECTAR) < 100 && _bowl.FastNectarToCollect == 0)
            Use(PowerItemsHUDSceneAssistant.FAST_NECTAR_ITEM_ID, _scene.Scene!.Container.Resolve<NectarCollectorView>());
        if (_garden.AllPlants.FirstOrDefault(plant => plant.InteractionCooldownTimer?.SecondsRemaining > REST_WORTH_SUNSHINE) is { } slow)
            Use(PowerItemsHUDSceneAssistant.HURRY_PLANTS_ITEM_ID, ViewOf(slow));
    }

    private void Use(ID item, Component target)
    {
        var held = Inventory.GetAmount(item);
        var slot = _powerItems.Scene!.FindAll<PowerItemsHUDItem>().FirstOrDefault(slot => slot.Object.Name == item.Value);
        if (held == 0 || slot is null)
            return;

        var place = target.Object.Find<HitShape>()!.Bounds.Centre;
        Hands.LookAt(place);
        Hands.Drag(slot.Object, place);
        Hands.SeeWhatHappens();
        if (Inventory.GetAmount(item) < held)
            Did(Deed.UsePowerItem);
    }
}
