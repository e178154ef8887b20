/*
 * Shows a dialog that says which bee can make a new recipe or a new page of recipes, with a button
 * that leads to her station. The record carries the IDs, and BuildDialog turns them into title,
 * sentence and pictures on controls that BuildPanel must have made before. A tap on the blocker
 * and a click on the button both end in Accept. The button also sets _shouldTravel, which
 * AnimateOutAsync reads after the closing animation to send the player to the station.
 */
using Amberlea.Hive;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Recipes;

/// <summary>A bee of the hive has learnt to make something.</summary>
/// <param name="RecipeID">Nothing when the whole page of recipes is new.</param>
/// <param name="RecipeGroupID">The page.</param>
/// <param name="BeeID">Who makes it.</param>
public sealed record NewRecipeModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    ID? RecipeID,
    ID RecipeGroupID,
    ID BeeID,
    ModalDialogResult? Callback = null,
    string? TargetID = null,
    int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, Callback, null, null, TargetID, Priority);

/// <summary>Tells who can make what from now on. It finds its own words.</summary>
public sealed class NewRecipeModalDialogView : MellixModalDialogView
{
    /// <summary>
    /// The sentences are filled with the bee's name first and the made thing's second, so the text
    /// for a new key has to count on that order.
    /// </summary>
    private const string CRAFT_BODY_KEY = "NEWRECIPE_BODY_CRAFT";
    private const string MAKE_BODY_KEY = "NEWRECIPE_BODY_MAKE";
    private const string MAKE_BODY_SINGULAR_KEY = "NEWRECIPE_BODY_MAKE_SINGULAR";
    private const string BAKE_BODY_KEY = "NEWRECIPE_BODY_BAKE";

    /// <summary>What is done on each page; on those that aren't named, things are crafted.</summary>
    private static readonly Dictionary<ID, string> BODY_STRINGS = new()
    {
        [RecipeManager.RECIPEGROUP_RESEARCH_ID] = MAKE_BODY_SINGULAR_KEY,
        [new("RECIPEGROUP_MINECLEARING")] = MAKE_BODY_KEY,
        [new("RECIPEGROUP_CARPENTRY02")] = MAKE_BODY_KEY,
        [new("RECIPEGROUP_VEGGIEDISH01")] = MAKE_BODY_KEY,
        [new("RECIPEGROUP_BAKERY01")] = MAKE_BODY_KEY,
        [new("RECIPEGROUP_BAKERY02")] = BAKE_BODY_KEY,
        [new("RECIPEGROUP_BAKERY03")] = BAKE_BODY_KEY,
        [new("RECIPEGROUP_BAKERY04")] = BAKE_BODY_KEY,
        [new("RECIPEGROUP_BAKERY05")] = BAKE_BODY_KEY,
        [new("RECIPEGROUP_BAKERY06")] = MAKE_BODY_KEY,
        [new("RECIPEGROUP_KILN02")] = MAKE_BODY_KEY,
        [new("RECIPEGROUP_CAFE01")] = MAKE_BODY_KEY,
    };

    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly HiveSceneController _hive = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;

    private LocalisedText _titleText = null!;
    private LocalisedText _descriptionText = null!;
    private AddressableImage _itemImage = null!;
    private AddressableImage _beeImage = null!;
    private ModalDialogViewButton _continueButton = null!;
    private ID _beeID = null!;
    /// <summary>
    /// Remembers that the button was used, from the click until the closing animation is over.
    /// </summary>
    private bool _shouldTravel;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (NewRecipeModalDialog)modalDialog;
        // A single recipe is shown by the thing it makes, a whole page by its own ID. The item
        // picture is looked up by whichever of the two it is.
        var resultID = dialog.RecipeID is { } recipeID ? _dataStore.Get<RecipeData>().Get(recipeID).ResultID : dialog.RecipeGroupID;
        var isResearch = dialog.RecipeGroupID == RecipeManager.RECIPEGROUP_RESEARCH_ID;
        // Research is asked for first, so it has the same title whether one recipe or the whole
        // page is new.
        _titleText.SetKeyAndUpdate(
            isResearch ? "NEWRECIPE_TITLE_RESEARCH" : dialog.RecipeID is null ? "NEWRECIPE_TITLE_GROUP" : "NEWRECIPE_TITLE");
        // The text is complete by now, so it is set as it is and not by key. A recipe on
        // RECIPEGROUP_BAKERY02, for example, takes NEWRECIPE_BODY_BAKE with the plural of its
        // result, while a page without an entry takes the crafting sentence.
        _descriptionText.SetTextExplicit(_localisationProvider.GetString(
            BODY_STRINGS.GetValueOrDefault(dialog.RecipeGroupID, CRAFT_BODY_KEY),
            [Highlight(_basicDetailsProvider.Get(dialog.BeeID).Name), Highlight(NameOf(dialog, resultID, isResearch))]));
        _continueButton.SetLocalizedButtonText("VISIT");
        _beeID = dialog.BeeID;
        _beeImage.LoadSpriteAsyncVoid(dialog.BeeID);
        _itemImage.LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(resultID, useDiscoveredState: false));
        _analyticsManager.LogEvent("UpgradeDialogShown");
        AnimateIn();
    }

    protected override void BuildBackdrop(SceneObject backdrop) => Celebration.Build(backdrop);

    protected override void BuildPanel(Image panel)
    {
        _titleText = panel.AddRibbon();
        var stage = panel.AddPanel("Stage", Layout.Centre(760, 280));
        stage.AddImage("Glow", "glow", Layout.Centre(420, 420).Moved(150, 0)).TakesTaps = false;
        _beeImage = stage.AddAddressableImage("Bee", Layout.Centre(330, 330).Moved(-160, 0));
        _itemImage = stage.AddAddressableImage("Item", Layout.Centre(260, 260).Moved(150, 0));
        _descriptionText = panel.AddBody();
        _continueButton = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }

    protected override async Task AnimateInAsync()
    {
        // Accept is bound only after the opening animation, so a tap while the dialog comes in
        // can't close it through these handlers.
        await base.AnimateInAsync();
        ObserveBlocker(Accept);
        _continueButton.OnClicked += () =>
        {
            // Has to come before Accept, as the closing that Accept leads to reads it.
            _shouldTravel = true;
            Accept();
        };
    }

    protected override async Task AnimateOutAsync()
    {
        await base.AnimateOutAsync();
        if (_shouldTravel)
            TravelToRecipeCrafter();
    }

    private void TravelToRecipeCrafter()
    {
        // Cleared before the visit, so one click gives one trip.
        _shouldTravel = false;
        // Takes the first station that lists this bee; when there is none, the player stays where
        // she is. The visit isn't awaited, so the end of the dialog doesn't hang on it.
        if (_dataStore.Get<HiveStationData>().Items.FirstOrDefault(station => station.BeeID == _beeID) is { } place)
            _hive.VisitAsync(place.ID).Forget();
    }

    /// <summary>A page has its own name, research is about one thing, everything else can be made again and again.</summary>
    private string NameOf(NewRecipeModalDialog dialog, ID resultID, bool isResearch)
    {
        // Both ways out of this method give a key, not finished text; Highlight translates it.
        if (dialog.RecipeID is null)
            return _dataStore.Get<RecipeGroupData>().Get(dialog.RecipeGroupID).Name;

        var details = _basicDetailsProvider.Get(resultID);
        return isResearch ? details.Name : details.Plural;
    }

    /// <summary>
    /// Translates first and adds the marks afterwards, as the marks must not become part of the key
    /// that is looked up.
    /// </summary>
    private string Highlight(string key) =>
        $"{UIConstants.OPEN_HIGHLIGHT}{_localisationProvider.GetString(key)}{UIConstants.CLOSE_HIGHLIGHT}";
}

/// <summary>
/// Uses the same name as the Scene attribute of NewRecipeModalDialogScene; change both together.
/// </summary>
public sealed class NewRecipeModalDialogSceneController() : ModalDialogSceneController("NewRecipeModalDialog");

[Scene("NewRecipeModalDialog")]
public sealed class NewRecipeModalDialogScene() : DialogScene<NewRecipeModalDialogView>(930);
