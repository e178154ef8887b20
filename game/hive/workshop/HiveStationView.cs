/*
 * Lets the player open a crafting station's recipes and shows whether it wants attention. Until
 * StartAsync has found the crafter's ID the station counts as having no bee, so taps do nothing.
 * From then on changes to items, the closing of the recipe book and switches of merge mode all
 * lead to Refresh, which redraws colours, badge and arrow from the present state.
 */
using Amberlea.Bees;
using Amberlea.Recipes;

namespace Amberlea.Hive;

/// <summary>A crafter's place of work, which opens her recipe book. It is grey until she has joined.</summary>
public sealed class HiveStationView : SortedView
{
    private static readonly Color WITHOUT_BEE = new(0.5f, 0.5f, 0.5f);
    private static readonly Color DUST = Palette.STONE.Light.WithAlpha(0.4f);

    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly WorkshopRecipeBookSceneController _recipeBook = null!;
    private SpriteRenderer _picture = null!;
    private AttentionBadgeUI _badge = null!;
    /// <summary>
    /// Null before StartAsync has looked it up, and also if the station has no crafter.
    /// </summary>
    private ID? _crafterBeeID;

    public ID StationID { get; private set; } = null!;

    private bool HasBee => _crafterBeeID is not null && _beeListController.IsBeeUnlocked(_crafterBeeID);

    /// <summary>
    /// Null for other stations, which open with the general sounds alone.
    /// </summary>
    private string? OpeningSound => StationID.Value switch
    {
        "STATION_RESEARCH" => "event:/SFX/HiveScene/Menu_Open_ResearchStation",
        "STATION_CARPENTRY" => "event:/SFX/HiveScene/Menu_Open_CarpentryStation",
        "STATION_FOOD" => "event:/SFX/HiveScene/Menu_Open_CookingStation",
        _ => null,
    };

    public static HiveStationView Build(SceneObject root, ID stationID)
    {
        var station = root.Add<HiveStationView>();
        station.Object.Add<PassesDragsToCamera>();
        station.StationID = stationID;
        station._picture = root.AddStanding(stationID);
        station._picture.CatchTaps();
        // Measured from the picture's upper edge, so the picture must exist first. A top at 1.4
        // puts the badge at a height of 1.25.
        station._badge = root.AddBadge(new(-0.5f, station._picture.LocalBounds.Top - 0.15f));
        return station;
    }

    public void HandleTap()
    {
        if (!HasBee)
            return;

        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
        if (OpeningSound is { } sound)
            _audioController.FireAndForget(sound);
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        // The tap doesn't wait for the book; OnSceneUnloadStarted later tells the station that it
        // is closing.
        _recipeBook.OpenMenuAsync(StationID).Forget();
    }

    /// <summary>
    /// Derived from HasBee each time, so a bee who joins later brings the colours back at the next
    /// refresh.
    /// </summary>
    public void RefreshStationAppearance() => (_picture.Color, _picture.Cover) = HasBee ? (Color.White, Color.Clear) : (WITHOUT_BEE, DUST);

    public void RefreshAttentionBadge()
    {
        var level = _hiveManager.IsInMergeMode ? AttentionLevel.None : _hiveManager.GetAttentionLevelForHiveStationID(StationID);
        _badge.SetAttentionBadgeLevel(level);
        // Any level brings the arrow here, a low one included. In merge mode the level is None,
        // which takes away badge and arrow together.
        _arrows.SetIndicated(Object, level != AttentionLevel.None);
    }

    protected override void OnTapped() => HandleTap();

    protected override void OnStart()
    {
        base.OnStart();
        StartAsync().Forget();
    }

    private async Task StartAsync()
    {
        await Await(_hiveManager.InitialiseAsync());
        _crafterBeeID = _hiveManager.GetBeeIDForCraftingStationID(StationID);
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => Refresh());
        Observe(h => _recipeBook.OnSceneUnloadStarted += h, h => _recipeBook.OnSceneUnloadStarted -= h, Refresh);
        Observe<HiveManager.MergeModeStateChangedDelegate>(
            h => _hiveManager.OnMergeModeStateChanged += h, h => _hiveManager.OnMergeModeStateChanged -= h, _ => Refresh());
        // Draws the state once, as the subscriptions above report only what changes from now on.
        Refresh();
    }

    private void Refresh()
    {
        // An event can still arrive while the object is being torn down.
        if (Object.IsEnding)
            return;

        RefreshStationAppearance();
        RefreshAttentionBadge();
    }
}
