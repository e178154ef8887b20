/*
 * Shows one recipe as a card with its result, its costs and two buttons, and carries out crafting
 * and buying. Build makes the controls, Init sets recipe and station, OnCreated attaches the
 * buttons, and Refresh draws the card from inventory and milestones once the component has
 * started. HandleCraftButton leaves the exchange to RecipeManager and adds pulse, haptics, sound
 * and chore progress. The button handlers don't call Refresh themselves; CraftingStationCell does
 * so for the cells it keeps. Refresh and the pulse both write the quantity on show, and
 * _isAnimatingResult decides whose turn it is.
 */
using System.Numerics;
using Amberlea.Bees;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Overworld;
using Amberlea.Shop;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Log;

namespace Amberlea.Recipes;

/// <summary>One recipe: what it makes and what it takes. Here things are made, and missing parts are bought for amber.</summary>
public sealed class CraftingRecipeCell : Component
{
    private const float COST_SCALE = 0.8f;
    private const float COSTS_HEIGHT = 172;
    private const float BUTTON_WIDTH = 226;
    private const float ICON_FADE = 0.3f;
    private const float REFRESH_STAGGER = 0.05f;

    /// <summary>Two of them stand side by side in an open book.</summary>
    public static readonly Vector2 SIZE = new(676, 396);

    private static readonly ID STATION_RESEARCH = new("STATION_RESEARCH");

    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly RecipeManager _recipeManager = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly InventoryCategoryLookup _inventoryCategoryLookup = null!;
    [Inject] private readonly ItemInformationCost.Factory _itemInformationCostFactory = null!;
    [Inject] private readonly HapticFeedbackController _hapticFeedbackController = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly OverworldSceneController _overworldSceneController = null!;
    [Inject] private readonly ShopPrompt _shopPrompt = null!;
    [Inject] private readonly WorkshopRecipeBookSceneController _workshopRecipeBookSceneController = null!;

    /// <summary>
    /// In the order of the recipe's required items; ShowCosts empties and refills it when the card
    /// gets another recipe.
    /// </summary>
    private readonly List<ItemInformationCost> _requirementDisplays = [];
    private AddressableImage _resultIconImage = null!;
    private Image _plusImage = null!;
    private LocalisedText _titleText = null!;
    private LocalisedText _subTitleText = null!;
    private Button _craftButton = null!;
    private LocalisedText _craftButtonText = null!;
    private AmberButton _topUpButton = null!;
    private SceneObject _craftingRecipeTransform = null!;
    private SceneObject _newLabelHolder = null!;
    private AmountTag _amountMain = null!;

    private ID _craftingStationID = null!;
    /// <summary>
    /// The recipe whose costs and icon are on the card, null before the first drawing. When
    /// RecipeID is set to another one the two differ, and ShowCosts builds anew.
    /// </summary>
    private ID? _showingRecipeID;
    /// <summary>
    /// While this is true, ShowResult leaves the quantity alone so that the pulses can count it up.
    /// </summary>
    private bool _isAnimatingResult;
    /// <summary>
    /// Crafts that still wait for their pulse: RunCraftFeedback adds one, PulseResult takes one
    /// away.
    /// </summary>
    private int _amountOfResultsToAnimate;
    /// <summary>
    /// The number on the tag, which can differ from the stock while pulses run.
    /// </summary>
    private int _quantityShowing;
    private Routine? _craftFeedback;

    public ID RecipeID { get; set; } = null!;

    public AttentionBadgeUI AttentionBadge { get; private set; } = null!;

    public static CraftingRecipeCell Build(SceneObject parent)
    {
        var card = parent.AddImage("Recipe", "ui-card-light", Layout.Top(SIZE.X, SIZE.Y));
        var cell = card.Object.Add<CraftingRecipeCell>();
        cell.BuildResult(card);
        // 676 less 226 for the buttons and 44 for the margins leaves 406. The 44 are 16 at the
        // left, 18 at the right and a gap of 10 before the buttons. The content grows in width
        // only, so a long list of costs scrolls sideways.
        var costs = card.AddScrollView(
            "Costs", Layout.BottomLeft(SIZE.X - BUTTON_WIDTH - 44, COSTS_HEIGHT).Moved(16, 12), horizontal: true);
        costs.Content.LocalScale = new(COST_SCALE, COST_SCALE, 1);
        costs.Content.Object.Add(new LineLayout { Spacing = 6, Align = new(0, 0.5f) });
        costs.Content.Object.Add(new SizeFitter { FitsHeight = false });
        cell._craftingRecipeTransform = costs.Content.Object;
        cell.BuildButtons(card);
        return cell;
    }

    /// <summary>
    /// Only stores the IDs; the first drawing waits for OnStart.
    /// </summary>
    [Inject]
    public void Init(ID recipeID, ID craftingStationID)
    {
        (RecipeID, Object.Name, _craftingStationID) = (recipeID, recipeID, craftingStationID);
    }

    /// <summary>Shows what the player has now.</summary>
    public void Refresh()
    {
        // A call that comes too early loses nothing, as OnStart calls Refresh again.
        if (!IsStarted)
            return;

        if (!_dataStore.Get<RecipeData>().TryGet(RecipeID, out var recipe))
        {
            CLog.LogError($"CraftingRecipeCell Refresh: _recipeID not in Recipe Group List: {RecipeID}");
            return;
        }

        ShowResult(recipe.ResultID);
        var canCraft = _inventory.HasAmount(recipe.RequiredItems);
        _craftButton.Interactable = canCraft;
        _craftButtonText.SetKeyAndUpdate(
            _inventoryCategoryLookup[recipe.ResultID] == InventoryCategoryType.UpgradeToken ? "RESEARCH" : "CRAFT");
        // Offered only while something is missing, so it is never there together with a craft
        // button that can be pressed.
        ShowTopUp(!canCraft && recipe.CanPayToTopUp);
        // Without the parts there is no badge, even for an unseen recipe, which has its own label.
        // With them, zero uses give High and later uses Low, unless IsAlwaysHighAttention holds it
        // at High.
        AttentionBadge.SetAttentionBadgeLevel(
            !canCraft ? AttentionLevel.None
            : _milestoneManager.GetRecipeNumUses(RecipeID) == 0 || recipe.IsAlwaysHighAttention ? AttentionLevel.High
            : AttentionLevel.Low);
        _newLabelHolder.Active = !_milestoneManager.IsRecipeSeen(RecipeID);
        ShowCosts(recipe);
    }

    /// <returns>What the missing parts cost in amber, rounded up.</returns>
    public int CalculateTopUpHCCost()
    {
        // Rounded once over the sum, not for each part. Three missing at 0.4 and one at 0.5 make
        // 1.7 and so cost 2; rounding each part would make it 2 + 1 = 3.
        var sum = 0f;
        foreach (var item in RequiredItems)
            sum += Math.Max(0, _dataStore.Get<ItemData>().Get(item.ItemID).HCCost * MissingOf(item));
        return (int)MathF.Ceiling(sum);
    }

    public void HandleTopUpButton()
    {
        // Worked out again at the press, so what is paid fits the stock of this moment and not
        // that of the last Refresh. Below 1 there is nothing to sell, and when the payment fails
        // no parts are given.
        var price = CalculateTopUpHCCost();
        if (price < 1 || !_shopPrompt.TryPayAmber(price, "CraftTopUp"))
            return;

        foreach (var item in RequiredItems)
        {
            // Fills up to what the recipe needs and no further: with 5 needed and 2 held, 3 are
            // added.
            if (MissingOf(item) is > 0 and var missing)
                _inventory.AddAmount(item.ItemID, missing);
        }
    }

    public void HandleCraftButton()
    {
        // False means that nothing was exchanged, so neither feedback nor chore progress may
        // follow.
        if (!_recipeManager.CraftRecipe(RecipeID))
            return;

        RunCraftFeedback();
        _hapticFeedbackController.PlayHapticPatternPreset(HapticPreset.MediumImpact);
        // Pulse and haptics come for any craft, but sound and chores only at a station that has a
        // bee.
        if (_hiveManager.GetBeeIDForCraftingStationID(_craftingStationID) is not { } beeID)
            return;

        // Null when she isn't among the listed bees; the sound still plays then, and only her
        // chores are passed over.
        var bee = _beeListController.AllBees.GetValueOrDefault(beeID);
        if (_craftingStationID != STATION_RESEARCH)
        {
            _audioController.FireAndForget("event:/SFX/HiveScene/Hive_Craft");
            var chore = ChoreLocalizationKey.IDCraftItem;
            // One craft counts for two chores, the general one and the one for this very recipe.
            bee?.AddBeeProgressToChores([chore, BeeData.GenerateIDForChore(chore, RecipeID)], amount: 1);
            return;
        }

        _audioController.FireAndForget("event:/Stings/Hive_Research");
        bee?.AddBeeProgressToChoreIfItExists(ChoreLocalizationKey.IDCompleteResearch, amount: 1);
        CloseAndTravelAsync().Forget();
    }

    /// <summary>A new lantern is wanted on the map. With the first one the tutorial shows the way.</summary>
    private async Task CloseAndTravelAsync()
    {
        // Awaited, so the book is closed before the scene changes.
        await _workshopRecipeBookSceneController.CloseMenuAsync();
        // The match is case-sensitive and may be anywhere in the ID. RESEARCH_CLEARFOG_001
        // contains the word but is left out, so it only closes the book.
        if (RecipeID.Value.Contains("CLEARFOG", StringComparison.Ordinal) && RecipeID != "RESEARCH_CLEARFOG_001")
            await _overworldSceneController.SwitchToSceneAsync();
    }

    /// <summary>
    /// Works on controls that Build makes, so it must not run before Build has filled the fields.
    /// </summary>
    protected override void OnCreated()
    {
        _topUpButton.Object.Active = _newLabelHolder.Active = false;
        _plusImage.Alpha = 0;
        _craftButton.OnClicked += HandleCraftButton;
        _topUpButton.Button.OnClicked += HandleTopUpButton;
    }

    protected override void OnStart() => Refresh();

    private ReadOnlyItemCollection RequiredItems => _dataStore.Get<RecipeData>().Get(RecipeID).RequiredItems;

    /// <summary>
    /// Never below zero, so a surplus of one part can't make up for another: 3 needed and 5 held
    /// gives 0, not -2.
    /// </summary>
    private int MissingOf(ItemAmount item) => Math.Max(0, item.Amount - _inventory.GetAmount(item.ItemID));

    private void ShowResult(ID resultID)
    {
        var details = _basicDetailsProvider.Get(resultID);
        _titleText.SetTextExplicit(
            LanguageConnectionOperator.GetPolishedConnectedLocalizedContent(
                _localisationProvider.GetString(details.Name), _localisationProvider.LanguageCode));
        // Without a description the line is emptied, so no text stays behind from a recipe shown
        // before.
        _subTitleText.SetTextExplicit(
            string.IsNullOrEmpty(details.UseDescription) ? "" : _localisationProvider.GetString(details.UseDescription));
        if (!_isAnimatingResult)
            ShowQuantity(_inventory.GetAmount(resultID));
    }

    private void ShowQuantity(int amount)
    {
        _quantityShowing = amount;
        _amountMain.Show(amount);
    }

    private void ShowTopUp(bool isOffered)
    {
        _topUpButton.Object.Active = isOffered;
        if (!isOffered)
            return;

        var price = CalculateTopUpHCCost();
        _topUpButton.ShowPrice(price, canAfford: _inventory.HasAmount(CurrencyType.HC, price));
    }

    private void ShowCosts(RecipeData recipe)
    {
        if (_showingRecipeID == RecipeID)
        {
            // Goes from the last cost to the first: of three, the last gets 0, the middle one 0.05
            // and the first 0.1.
            for (var i = 0; i < _requirementDisplays.Count; i++)
                _requirementDisplays[^(i + 1)].Refresh(i * REFRESH_STAGGER);
            return;
        }

        // The old displays belong to another recipe. They are destroyed before the list is
        // cleared, since the list is what leads to them here.
        foreach (var display in _requirementDisplays)
            display.Object.Destroy();
        _requirementDisplays.Clear();
        foreach (var item in recipe.RequiredItems)
        {
            var display = _itemInformationCostFactory.Create(item);
            display.Object.SetParent(_craftingRecipeTransform, keepPlace: false);
            _requirementDisplays.Add(display);
        }

        ShowIconAsync(_spriteAddressProvider.GetItemAddress(recipe.ResultID, true)).Forget();
        _showingRecipeID = RecipeID;
    }

    private async Task ShowIconAsync(string key)
    {
        // Hidden until the new picture is there, so the old one isn't seen beside the new costs.
        _resultIconImage.Alpha = 0;
        await _resultIconImage.LoadSpriteAsync(key, token: Destroyed);
        // The card can be destroyed during the load, so it is asked again before the icon is
        // touched.
        if (!IsGone)
            _resultIconImage.FadeTo(1, ICON_FADE, Ease.OutCubic);
    }

    /// <summary>Quick taps add pulses to the feedback that runs.</summary>
    private void RunCraftFeedback()
    {
        _amountOfResultsToAnimate++;
        if (_isAnimatingResult)
            return;

        // The flag falls before the plus sign has faded, so an earlier feedback can still be
        // running here and has to give way.
        _craftFeedback?.Stop();
        _isAnimatingResult = true;
        _craftFeedback = StartRoutine(PulseResult());
    }

    /// <summary>The icon swells once for each thing made and counts it; the more are still to come, the faster.</summary>
    private IEnumerator<Wait> PulseResult()
    {
        const int MOST_HURRY = 4;
        const float HURRY_STEP = 0.03f;
        // A feedback that was stopped can leave tweens behind, which would work against the ones
        // started now.
        Tweens.Kill(_resultIconImage.Transform);
        Tweens.Kill(_plusImage);
        _plusImage.FadeTo(1, Pace.PerSecond(3), Ease.InOutQuad);
        yield return _resultIconImage.ScaleTo(1, Pace.PerSecond(2), Ease.InOutQuad);

        var hurry = 0;
        while (_amountOfResultsToAnimate > 0)
        {
            _amountOfResultsToAnimate--;
            // With six waiting, the pulses take 0.15, 0.12, 0.09, 0.06, 0.03 and again 0.15, as
            // the last one isn't hurried. MOST_HURRY keeps the time above zero: a fifth step would
            // bring 0.15 - 5 * 0.03 down to 0.
            var duration = 0.15f - (hurry * HURRY_STEP);
            yield return _resultIconImage.ScaleTo(1.25f - (hurry * HURRY_STEP), duration, Ease.OutQuad);
            ShowQuantity(_quantityShowing + 1);
            yield return _resultIconImage.ScaleTo(1, duration, Ease.InQuad);
            hurry = _amountOfResultsToAnimate < 2 ? 0 : Math.Min(MOST_HURRY, hurry + 1);
        }

        // Another recipe may have used the result up meanwhile.
        _isAnimatingResult = false;
        ShowQuantity(_inventory.GetAmount(_dataStore.Get<RecipeData>().Get(RecipeID).ResultID));
        yield return _plusImage.FadeTo(0, 0.2, Ease.InCubic);
    }

    private void BuildResult(Image card)
    {
        var slot = card.AddImage("Result", "ui-slot", Layout.TopLeft(180, 180).Moved(14, -16));
        slot.AddImage("Glow", "glow", Layout.Fill(-8)).TakesTaps = false;
        _resultIconImage = slot.AddAddressableImage("Icon", Layout.Centre(134, 134).Moved(0, 4));
        _plusImage = slot.AddImage("Plus", "ui-plus", Layout.TopRight(52, 52).Moved(2, 0));
        _amountMain = AmountTag.Build(slot, inset: 2);
        _newLabelHolder = slot.AddImage("New", "ui-soft", Layout.TopLeft(86, 42).Moved(-10, 2)).Object;
        _newLabelHolder.Get<Image>()!.Color = Palette.BERRY.Shade;
        _newLabelHolder.Transform.LocalRotation = 8;
        _newLabelHolder.AddText("Text", "RECIPE_NEW", TextStyle.Badge.OneLine(), Layout.Fill(8, 0, 8, 4));

        // The left margin of 212 clears the slot, which ends at 194, and the lower one of 192
        // clears the costs, which reach up to 184.
        var texts = card.AddPanel("Texts", Layout.Fill(212, 26, 24, COSTS_HEIGHT + 20));
        _titleText = texts.AddText("Title", "", TextStyle.Heading.At(0, 0.5f).OneLine(), Layout.TopStrip(52));
        _subTitleText = texts.AddText(
            "Use", "", TextStyle.Caption.At(0, 1) with { MinSize = 18, LineHeight = 1.05f, IsBalanced = true }, Layout.Fill(0, 56, 0, 0));
    }

    private void BuildButtons(Image card)
    {
        var column = card.AddPanel("Buttons", Layout.BottomRight(BUTTON_WIDTH, COSTS_HEIGHT + 4).Moved(-18, 12));

        // From the top, so that the button for amber doesn't come up under the pointer of who goes on making things.
        column.Add(new LineLayout { IsColumn = true, Spacing = 6, Align = new(0.5f, 1) });
        _craftButton = column.AddTextButton("Craft", "CRAFT", ButtonStyle.Primary, Layout.Centre(BUTTON_WIDTH, 84));
        _craftButtonText = _craftButton.Label!.Object.Get<LocalisedText>()!;
        _topUpButton = AmberButton.Build(column, "TopUp", "TOP_UP", Layout.Centre(BUTTON_WIDTH, 84), priceScale: 0.72f);
        _topUpButton.Button.FloatingHelpTextOffset = new(-96, 152);
        // Sits on the craft button, as its level tells whether crafting is worth a tap.
        AttentionBadge = AttentionBadgeUI.Build(_craftButton, Layout.TopRight(52, 52).Moved(8, 14));
    }

    /// <summary>Makes one for a recipe and the station at which it's shown.</summary>
    public sealed class Factory : Factory<ID, ID, CraftingRecipeCell>;
}
