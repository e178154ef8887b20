using Amberlea.HUD;

namespace Amberlea.Overworld;

/// <summary>Keeps a store's goods and its list in step with its spots, and leads back to the map. What it shows counts as seen.</summary>
public sealed class StoreFunctionGeneric : Component
{
    [Inject] private readonly StoreItemSpotListController _spots = null!;
    [Inject] private readonly ISceneControllerBackNavigator _navigator = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private IReadOnlyList<StoreItemView> _views = [];
    private StoreItemSummary _summary = null!;
    private Button _backButton = null!;

    public static StoreFunctionGeneric Build(Canvas canvas, IReadOnlyList<StoreItemView> views, StoreItemSummary summary)
    {
        var store = canvas.Object.Add<StoreFunctionGeneric>();
        (store._views, store._summary, summary.Views) = (views, summary, views);
        store._backButton = HUDButton.Build(canvas, "Back", "icon-back", HUDPlaces.Back);
        store._backButton.OnClicked += store.OnBackButtonTapped;
        store._backButton.Object.Add(new BackNavigationComponent { BackEvent = store.OnBackButtonTapped });
        summary.OnItemsRefresh += store.RefreshAllItems;
        foreach (var view in views)
            view.OnOfferOutdated += store.RefreshAllItems;
        return store;
    }

    public void RefreshAllItems()
    {
        foreach (var view in _views)
            RefreshStoreItemSpot(view);
        RefreshSummary();
    }

    protected override void OnStart() => Observe<StoreItemSpotListController.StoreItemSpotStateChanged>(
        h => _spots.OnStoreItemRefreshed += h, h => _spots.OnStoreItemRefreshed -= h, OnStoreItemRefreshed);

    private void OnStoreItemRefreshed(ID storeItemSpotID)
    {
        if (_views.FirstOrDefault(view => view.StoreItemSpotID == storeItemSpotID) is not { } sold)
            return;

        RefreshStoreItemSpot(sold);
        RefreshSummary();
    }

    private void RefreshStoreItemSpot(StoreItemView view)
    {
        view.Setup(_spots.AllStoreItemSpots[view.StoreItemSpotID].CurrentItemID);
        if (view.ItemID is not null)
            _spots.MarkStoreItemSpotAsSeen(view.StoreItemSpotID);
    }

    private void RefreshSummary() => _summary.Setup([.. _views.Select(view => view.ItemID).OfType<ID>()]);

    private void OnBackButtonTapped()
    {
        if (!_backButton.Interactable)
            return;

        _backButton.Interactable = false;
        _navigator.NavigateBack();
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _audioController.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Leave");
    }
}
