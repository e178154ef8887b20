using System.Numerics;
using Amberlea.Bees;
using Amberlea.Hive;
using Amberlea.Levels;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Recipes;

/// <summary>
/// The book of recipes of a station: its bee, a tab for each page and the recipes of the chosen page. It only arranges;
/// things are made in the cells of the recipes.
/// </summary>
public sealed class WorkshopRecipeBook : Component
{
    private const float PORTRAIT_FADE = 0.3f;
    private const float PORTRAIT = 232;

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly RecipeManager _recipeManager = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly CraftingStationCell.Factory _craftingStationCellFactory = null!;
    [Inject] private readonly RecipeGroupTab.Factory _recipeGroupTabFactory = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;

    private readonly List<RecipeGroupTab> _tabs = [];
    private PanelFrame _frame = null!;
    private SceneObject _crafterPortraitParent = null!;
    private AddressableImage _crafterPortraitImage = null!;
    private ScrollView _recipeGroupTabScrollView = null!;
    private ScrollView _craftingBundleScrollView = null!;
    private Group _print = null!;
    private TurningLeaf _leaf = null!;
    private SceneObject _noRecipesTextContainer = null!;
    private Image _attentionBadgeAboveOffscreen = null!;
    private Image _attentionBadgeBelowOffscreen = null!;

    private CraftingStationCell? _stationCell;
    private ID? _displayedRecipeGroup;
    private bool _isReady;
    private bool _rebuildInterface;
    private bool _refreshRecipes;

    /// <summary>The station whose recipes are shown; the book is built anew after the frame.</summary>
    public ID? StationID
    {
        get;
        set => (field, _rebuildInterface) = (value, true);
    }

    public static WorkshopRecipeBook Build(Canvas canvas)
    {
        var book = canvas.Object.Add<WorkshopRecipeBook>();
        book.BuildBook(canvas);
        return book;
    }

    /// <summary>Turns to the page of a tab.</summary>
    public void HandleRecipeTabSelected(CollectionTab tab)
    {
        MarkRecipesAsSeen();
        if (_stationCell is not null)
        {
            _stationCell.Object.Destroy();
            TurnLeaf(forwards: _tabs.FindIndex(t => t == tab) > _tabs.FindIndex(t => t.RecipeGroupID == _displayedRecipeGroup));
        }

        (_stationCell, _displayedRecipeGroup) = (null, null);
        foreach (var other in _tabs)
        {
            if (other != tab)
                other.SetTabSelected(false);
            other.AttentionBadgeUI.SetAttentionBadgeLevel(_recipeManager.GetAttentionLevelForRecipeGroup(other.RecipeGroupID));
        }

        if (tab is not RecipeGroupTab { RecipeGroupID: var groupID })
        {
            Log.Info("Whoops HandleRecipeTabSelected isn't a recipe group tab");
            return;
        }

        _stationCell = _craftingStationCellFactory.Create(groupID, StationID!);
        _stationCell.Object.SetParent(_craftingBundleScrollView.Content.Object, keepPlace: false);
        _displayedRecipeGroup = groupID;
        _craftingBundleScrollView.NormalisedPosition = Vector2.One;
        _refreshRecipes = true;
    }

    /// <summary>Takes the "new" from the recipes of the open page.</summary>
    public void MarkRecipesAsSeen()
    {
        if (_displayedRecipeGroup is null)
            return;

        foreach (var recipeID in _recipeManager.GetDiscoveredRecipesForRecipeGroup(_displayedRecipeGroup) ?? [])
            _milestoneManager.SetRecipeToSeen(recipeID);
    }

    /// <summary>Points to recipes that want to be looked at and can't be seen.</summary>
    public void RefreshOffscreenAttention()
    {
        _attentionBadgeAboveOffscreen.Enabled = _attentionBadgeBelowOffscreen.Enabled = false;
        var seen = _craftingBundleScrollView.Viewport.WorldRect;
        foreach (var badge in _stationCell?.Recipes
            .Select(c => c.AttentionBadge).Where(b => b.CurrentAttentionLevel > AttentionLevel.None) ?? [])
        {
            var place = ((UiRect)badge.Transform).WorldRect.Centre;
            _attentionBadgeAboveOffscreen.Enabled |= place.Y > seen.Top;
            _attentionBadgeBelowOffscreen.Enabled |= place.Y < seen.Y;
        }
    }

    protected override void OnStart() => OpenAsync().Forget();

    protected override void OnAfterFrame()
    {
        if (!_isReady)
            return;

        if (_rebuildInterface)
            BuildWorkshopRecipeBook();
        if (!_refreshRecipes)
            return;

        _refreshRecipes = false;
        RefreshCraftingStationCell();
        foreach (var tab in _tabs)
            tab.AttentionBadgeUI.SetAttentionBadgeLevel(
                tab.TabIsSelected ? AttentionLevel.None : _recipeManager.GetAttentionLevelForRecipeGroup(tab.RecipeGroupID));
    }

    protected override void OnDestroyed() => _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private async Task OpenAsync()
    {
        await Await(_recipeManager.InitialiseAsync());
        _isReady = true;
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, HandleItemChanged);
        _craftingBundleScrollView.OnMoved += _ => RefreshOffscreenAttention();
        await _frame.AnimateInAsync();
    }

    /// <summary>Currencies count too: research costs nectar, and a top-up may bring nothing else.</summary>
    private void HandleItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount) => _refreshRecipes = true;

    private void BuildWorkshopRecipeBook()
    {
        _rebuildInterface = false;
        foreach (var tab in _tabs)
            tab.Object.Destroy();
        _tabs.Clear();
        if (_stationCell is not null)
            _stationCell.Object.Destroy();
        (_stationCell, _displayedRecipeGroup) = (null, null);
        if (StationID is null)
            return;

        PopulateFromStation(StationID);
        if (_tabs.Count > 0)
        {
            HandleRecipeTabSelected(_tabs[0]);
            _tabs[0].SetTabSelected(true);
        }
    }

    private void PopulateFromStation(ID stationID)
    {
        if (!_dataStore.Get<HiveStationData>().TryGet(stationID, out var station))
            throw new InvalidOperationException($"HiveStationData not found for ID: {stationID}");
        if (!_dataStore.Get<BeeData>().TryGet(station.BeeID, out var bee))
            throw new InvalidOperationException($"BeeData not found for ID: {station.BeeID}");

        ShowPortraitAsync(bee.HUDPortraitAddress).Forget();
        _frame.Title.SetTextExplicit(
            $"{_localisationProvider.GetString(_basicDetailsProvider.Get(bee.ID).Name)}: {_localisationProvider.GetString(station.Name)}");
        foreach (var groupID in _hiveManager.GetListOfUnlockedRecipeGroupsForStation(stationID))
            AddTab(groupID);
    }

    private async Task ShowPortraitAsync(string key)
    {
        _crafterPortraitParent.Active = true;
        _crafterPortraitImage.Alpha = 0;
        await _crafterPortraitImage.LoadSpriteAsync(key, token: Destroyed);
        if (!IsGone)
            _crafterPortraitImage.FadeTo(1, PORTRAIT_FADE, Ease.OutCubic);
    }

    private void AddTab(ID groupID)
    {
        var tab = _recipeGroupTabFactory.Create(groupID);
        tab.SetTabSelected(false);
        tab.OnTabSelected += HandleRecipeTabSelected;
        tab.Object.SetParent(_recipeGroupTabScrollView.Content.Object, keepPlace: false);
        tab.AttentionBadgeUI.SetAttentionBadgeLevel(_recipeManager.GetAttentionLevelForRecipeGroup(groupID));
        _tabs.Add(tab);
    }

    private void TurnLeaf(bool forwards)
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Page_Turn");
        _leaf.Turn(forwards, _print);
    }

    private void RefreshCraftingStationCell()
    {
        if (_stationCell is not null)
        {
            _stationCell.Refresh();
            _noRecipesTextContainer.Active = !_stationCell.Recipes.Any();
        }

        PointToHiddenRecipesAsync().Forget();
    }

    /// <summary>New recipes know only once they have started whether they want to be looked at.</summary>
    private async Task PointToHiddenRecipesAsync()
    {
        await NextFrame();
        RefreshOffscreenAttention();
    }

    /// <summary>Puts the book on the desk: its tabs lie under the cover, the bee sits at its corner.</summary>
    private void BuildBook(Canvas canvas)
    {
        _frame = canvas.AddBook(title: "");
        _frame.OpensAtStart = false;
        BuildPages(_frame.Body);

        _recipeGroupTabScrollView = _frame.AddTabs(top: 268);
        var corner = Layout.Top(PORTRAIT, PORTRAIT).Moved(BookBuilding.LEFT - 96, -26);
        _crafterPortraitParent = _frame.Holder.AddImage("Crafter", "ui-round", corner).Object;
        _crafterPortraitImage = _crafterPortraitParent.AddAddressableImage(
            "Portrait", Layout.Centre(PORTRAIT * 0.74f, PORTRAIT * 0.74f).Moved(0, 6));
        _crafterPortraitParent.Active = false;
    }

    private void BuildPages(SceneObject pages)
    {
        _print = pages.AddPanel("Print", Layout.Fill()).Add<Group>();
        _craftingBundleScrollView = _print.AddScrollList("Recipes", Layout.Fill(28, 40, 28, 8));
        _noRecipesTextContainer = _print.AddPanel("Nothing yet", Layout.Fill());
        _noRecipesTextContainer.AddImage("Scribbles", "ui-page-empty", Layout.At(0.25f, 0.5f, 0, 0) with { Pivot = new(0.5f) });
        _noRecipesTextContainer.AddText(
            "Text", "NO_RECIPES", TextStyle.Notice, Layout.At(0.75f, 0.5f, 520, 300) with { Pivot = new(0.5f) });
        _noRecipesTextContainer.Active = false;
        _leaf = pages.AddPanel("Leaf", Layout.Fill()).Add<TurningLeaf>();
        _attentionBadgeAboveOffscreen = AddArrow("Above", Layout.Top(0, 0).About(0.5f, 0.5f).Moved(0, -70), 180);
        _attentionBadgeBelowOffscreen = AddArrow("Below", Layout.Bottom(0, 0).About(0.5f, 0.5f).Moved(0, 6), 0);

        Image AddArrow(string name, Layout layout, float turn)
        {
            var arrow = pages.AddImage(name, "icon-arrow-down", layout);
            arrow.Transform.LocalRotation = turn;
            (arrow.Enabled, arrow.TakesTaps) = (false, false);
            return arrow;
        }
    }
}
