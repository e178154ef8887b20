using Amberlea.AssetManagement;
using Amberlea.AttentionBadge;
using Amberlea.Audio;
using Amberlea.Bees;
using Amberlea.DataManagement;
using Amberlea.DataManagement.DataStoreSystem;
using Amberlea.InputBlockers;
using Amberlea.Items;
using Amberlea.Items.ItemTypes;
using Amberlea.Levels;
using Amberlea.ModalDialogSystem;
using Amberlea.Preproduction.UI.CollectionUI;
using Amberlea.Recipes;
using Amberlea.UIComponents;
using Engine;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Preproduction.UI;

/// <summary>
/// The book of recipes of a station: its bee, a tab for each page and the recipes of the chosen page. It only arranges;
/// things are made in the cells of the recipes.
/// </summary>
public sealed class WorkshopRecipeBook : Component
{
    private const float BLOCKER_FADE = 0.6f;
    private const float PORTRAIT_FADE = 0.3f;

    private readonly List<RecipeGroupTab> _tabs = [];
    private UIAnimator _uiAnimator = null!;
    private LocalisedText _itemPaletteTitle = null!;
    private SceneObject _crafterPortraitParent = null!;
    private AddressableImage _crafterPortraitImage = null!;
    private ScrollView _recipeGroupTabScrollView = null!;
    private ScrollView _craftingBundleScrollView = null!;
    private SceneObject _noRecipesTextContainer = null!;
    private Image _attentionBadgeAboveOffscreen = null!;
    private Image _attentionBadgeBelowOffscreen = null!;
    private InputBlocker _inputBlocker = null!;
    private Button _backButton = null!;

    private DataStore _dataStore = null!;
    private Inventory _inventory = null!;
    private RecipeManager _recipeManager = null!;
    private MilestoneManager _milestoneManager = null!;
    private CraftingStationCell.Factory _craftingStationCellFactory = null!;
    private RecipeGroupTab.Factory _recipeGroupTabFactory = null!;
    private WorkshopRecipeBookSceneController _sceneController = null!;
    private AudioController _audioController = null!;
    private ILocalisationProvider _localisationProvider = null!;
    private BasicDetailsProvider _basicDetailsProvider = null!;

    private CraftingStationCell? _stationCell;
    private ID? _displayedRecipeGroup;
    private bool _isReady;
    private bool _isClosing;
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
        book._inputBlocker = InputBlocker.Build(canvas, 0.74f);
        var holder = canvas.AddPanel("Holder", Layout.Fill());
        book._uiAnimator = canvas.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = (UiRect)holder.Transform,
            AnimationInType = AnimationIn.FromBottom,
            AnimationOutType = AnimationOut.ToBottom,
            AnimateInEase = Ease.OutBack,
            Overshoot = 0.8f,
            AnimateOutDuration = 0.25f,
        });
        book.BuildPages(holder.AddImage("Book", "ui-panel", new(new(0.5f, 0), new(0.5f, 1), new(0.5f), new(0, -24), new(1600, -180))));
        return book;
    }

    [Inject]
    public void Init(
        DataStore dataStore,
        Inventory inventory,
        RecipeManager recipeManager,
        MilestoneManager milestoneManager,
        CraftingStationCell.Factory craftingStationCellFactory,
        RecipeGroupTab.Factory recipeGroupTabFactory,
        WorkshopRecipeBookSceneController workshopRecipeBookSceneController,
        AudioController audioController,
        ILocalisationProvider localisationProvider,
        BasicDetailsProvider basicDetailsProvider)
    {
        (_dataStore, _inventory, _recipeManager, _milestoneManager) = (dataStore, inventory, recipeManager, milestoneManager);
        (_craftingStationCellFactory, _recipeGroupTabFactory, _sceneController) = (craftingStationCellFactory, recipeGroupTabFactory, workshopRecipeBookSceneController);
        (_audioController, _localisationProvider, _basicDetailsProvider) = (audioController, localisationProvider, basicDetailsProvider);
    }

    public Task AnimateOutAsync() => Object.Runtime.Waits.All(_uiAnimator.AnimateOutAsync(), _inputBlocker.AnimateOutAsync(BLOCKER_FADE));

    /// <summary>Turns to the page of a tab.</summary>
    public void HandleRecipeTabSelected(CollectionTab tab)
    {
        MarkRecipesAsSeen();
        if (_stationCell is not null)
            _stationCell.Object.Destroy();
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
        _craftingBundleScrollView.NormalisedPosition = System.Numerics.Vector2.One;
        _refreshRecipes = true;
    }

    /// <summary>Points to recipes that want to be looked at and can't be seen.</summary>
    public void RefreshOffscreenAttention()
    {
        _attentionBadgeAboveOffscreen.Enabled = _attentionBadgeBelowOffscreen.Enabled = false;
        var seen = _craftingBundleScrollView.Viewport.WorldRect;
        foreach (var badge in _stationCell?.Recipes.Select(c => c.AttentionBadge).Where(b => b.CurrentAttentionLevel > AttentionLevel.None) ?? [])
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
            tab.AttentionBadgeUI.SetAttentionBadgeLevel(tab.TabIsSelected ? AttentionLevel.None : _recipeManager.GetAttentionLevelForRecipeGroup(tab.RecipeGroupID));
    }

    protected override void OnDestroyed() => _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private async Task OpenAsync()
    {
        Observe(h => _inputBlocker.OnTapped += h, h => _inputBlocker.OnTapped -= h, OnCloseRequested);
        _backButton.OnClicked += OnCloseRequested;
        _uiAnimator.SetToInitialSizeOrPosition(false);
        await Await(_recipeManager.InitialiseAsync());
        _isReady = true;
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, HandleItemChanged);
        _craftingBundleScrollView.OnMoved += _ => RefreshOffscreenAttention();
        _uiAnimator.AnimateIn();
    }

    private void HandleItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount) =>
        _refreshRecipes |= category != InventoryCategoryType.Currency;

    private void OnCloseRequested()
    {
        if (_isClosing)
            return;

        _isClosing = true;
        MarkRecipesAsSeen();
        _sceneController.CloseMenuAsync().Forget();
    }

    private void MarkRecipesAsSeen()
    {
        if (_displayedRecipeGroup is null)
            return;

        foreach (var recipeID in _recipeManager.GetDiscoveredRecipesForRecipeGroup(_displayedRecipeGroup) ?? [])
            _milestoneManager.SetRecipeToSeen(recipeID);
    }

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
        _itemPaletteTitle.SetTextExplicit($"{_localisationProvider.GetString(_basicDetailsProvider.Get(bee.ID).Name)}: {_localisationProvider.GetString(station.Name)}");
        foreach (var groupID in station.StartingRecipeGroups)
            AddTab(groupID);
        foreach (var (index, token) in (station.RecipeGroupUpgradeToken ?? []).Index())
        {
            if (_inventory.HasAny(token))
                AddTab(station.RecipeGroupForUnlock![index]);
        }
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

    private void BuildPages(Image panel)
    {
        const float EDGE = 40;
        const float PORTRAIT = 190;
        const float TABS_TOP = 76;
        const float PAGE_TOP = TABS_TOP + RecipeGroupTab.HEIGHT - 10;
        _itemPaletteTitle = panel.AddRibbon(width: 900);

        _recipeGroupTabScrollView = panel.AddScrollView("Tabs", Layout.TopStrip(RecipeGroupTab.HEIGHT).Moved(0, -TABS_TOP), horizontal: true);
        var tabs = (UiRect)_recipeGroupTabScrollView.Transform;
        (tabs.OffsetMin, tabs.OffsetMax) = (new(PORTRAIT - 50, tabs.OffsetMin.Y), new(-EDGE - 24, tabs.OffsetMax.Y));
        _recipeGroupTabScrollView.Content.Object.Add(new LineLayout { Spacing = 8, Align = new(0, 0) });
        _recipeGroupTabScrollView.Content.Object.Add(new SizeFitter { FitsHeight = false });

        var page = panel.AddImage("Page", "ui-card", Layout.Fill(EDGE, PAGE_TOP, EDGE, EDGE));
        _craftingBundleScrollView = page.AddScrollView("Recipes", Layout.Fill(18, 12, 18, 12));
        _craftingBundleScrollView.Content.Object.Add(new LineLayout { IsColumn = true, Stretches = true });
        _craftingBundleScrollView.Content.Object.Add(new SizeFitter { FitsWidth = false });
        _noRecipesTextContainer = page.AddPanel("Nothing yet", Layout.Centre(800, 420));
        _noRecipesTextContainer.AddImage("Light", "glow", Layout.Top(300, 300)).TakesTaps = false;
        _noRecipesTextContainer.AddImage("Book", "icon-book", Layout.Top(180, 180).Moved(0, -60)).TakesTaps = false;
        _noRecipesTextContainer.AddText("Text", "NO_RECIPES", TextStyle.Body.At(0.5f, 1) with { LineHeight = 1.12f }, Layout.BottomStrip(130));
        _noRecipesTextContainer.Active = false;
        _attentionBadgeAboveOffscreen = AddArrow("Above", Layout.Top(0, 0).About(0.5f, 0.5f), 180);
        _attentionBadgeBelowOffscreen = AddArrow("Below", Layout.Bottom(0, 0).About(0.5f, 0.5f), 0);

        _crafterPortraitParent = panel.AddImage("Crafter", "ui-round", Layout.TopLeft(PORTRAIT, PORTRAIT).Moved(-52, 62)).Object;
        _crafterPortraitImage = _crafterPortraitParent.AddPanel("Portrait", Layout.Centre(140, 140).Moved(0, 4)).Add(new AddressableImage { EnableImageOnCreation = false, KeepsShape = true, TakesTaps = false });
        _crafterPortraitParent.Active = false;
        _backButton = panel.AddCloseButton();

        Image AddArrow(string name, Layout layout, float turn)
        {
            var arrow = page.AddImage(name, "icon-arrow-down", layout);
            arrow.Transform.LocalRotation = turn;
            (arrow.Enabled, arrow.TakesTaps) = (false, false);
            return arrow;
        }
    }
}
