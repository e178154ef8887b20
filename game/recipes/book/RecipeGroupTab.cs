/*
 * Shows the name and icon of one recipe page on a tab of the book. Build makes the controls, Init
 * hands over the page's ID and the services, and RefreshSetup, called from OnStart, fills the tab
 * in.
 */
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Log;

namespace Amberlea.Recipes;

/// <summary>The tab of one page of recipes.</summary>
public sealed class RecipeGroupTab : CollectionTab
{
    private AddressableImage _iconImage = null!;
    private Label _tabText = null!;
    private DataStore _dataStore = null!;
    private ILocalisationProvider _localisationProvider = null!;

    public ID RecipeGroupID { get; set; } = null!;

    public static RecipeGroupTab Build(SceneObject parent)
    {
        var tab = Build<RecipeGroupTab>(parent, BookBuilding.TAB_WIDTH, BookBuilding.TAB_HEIGHT);
        tab._iconImage = tab.AddAddressableImage("Icon", Layout.Left(66, 66).Moved(32, 2));
        // Starts at 106, as the icon takes up the space from 32 to 98.
        tab._tabText = tab.AddLabel(
            "Name", "", TextStyle.Detail.At(0, 0.5f).Fitted() with { LineHeight = 0.88f }, Layout.Fill(106, 8, 36, 12));
        tab.AddBadge();
        return tab;
    }

    [Inject]
    public void Init(ID recipeGroupID, DataStore dataStore, ILocalisationProvider localisationProvider) =>
        (RecipeGroupID, Object.Name, _dataStore, _localisationProvider) = (recipeGroupID, recipeGroupID, dataStore, localisationProvider);

    /// <summary>
    /// Needs Init to have run. It reads RecipeGroupID and the name afresh, so it can be called
    /// again after the ID has changed. For an unknown page it logs and leaves the tab as it was.
    /// </summary>
    public void RefreshSetup()
    {
        if (!_dataStore.Get<RecipeGroupData>().TryGet(RecipeGroupID, out var group))
        {
            CLog.LogError($"RecipeGroupTab: there is no page of recipes {RecipeGroupID}.");
            return;
        }

        _tabText.Text = _localisationProvider.GetString(group.Name);
        // The picture is found by the page's ID, not by its ImagePath.
        _iconImage.LoadSpriteAsyncVoid(RecipeGroupID);
    }

    protected override void OnStart() => RefreshSetup();

    public sealed class Factory : Factory<ID, RecipeGroupTab>;
}
