/*
 * Matches the set of bee views to the bee list, leaving it to the subclass to decide which bees
 * belong and how a view is made. Initialize starts the work without waiting for it: once the bee
 * list is ready, the class subscribes to its events and checks the bees already there. The events
 * and that first pass all lead to UpdateBeeViewExistence, which creates or destroys one view as
 * needed.
 */
namespace Amberlea.Bees;

/// <summary>Keeps a view for each bee that belongs in a world, as bees join, are sent out and come back.</summary>
public abstract class BeeViewListControllerBase(BeeListController beeListController) : IInitialisable, IDisposable
{
    private readonly Dictionary<string, BeeView> _allBeeViews = new(StringComparer.Ordinal);
    private readonly TaskCompletionSource _initialised = new();
    private bool _isDisposed;

    public IReadOnlyDictionary<string, BeeView> AllBeeView => _allBeeViews;

    protected BeeListController BeeListController => beeListController;

    /// <summary>Ends when the bees that were there from the start have their views.</summary>
    public Task GetInitialisationAwaiter() => _initialised.Task;

    public void SetBeesVisibility(bool visible)
    {
        foreach (var view in _allBeeViews.Values)
            view.SetVisibility(visible);
    }

    public virtual void Initialize() => InitialiseAsync().Forget();

    public virtual void Dispose()
    {
        _isDisposed = true;
        // Removing a handler that was never added does nothing, so this also works before the
        // subscription has happened.
        beeListController.OnBeeCreated -= UpdateBeeViewExistence;
        beeListController.OnBeeTaskUpdated -= HandleBeeTaskUpdated;
        _initialised.TrySetCanceled();
        GC.SuppressFinalize(this);
    }

    protected abstract BeeView CreateBeeView(ID beeID);

    /// <summary>Asked anew whenever the bee's task changes.</summary>
    protected abstract bool ShouldBeeViewExist(ID beeID);

    private async Task InitialiseAsync()
    {
        await beeListController.InitialiseAsync();
        // Dispose may have run during the wait. Subscribing now would tie the bee list to a
        // disposed controller.
        if (_isDisposed)
            return;

        beeListController.OnBeeCreated += UpdateBeeViewExistence;
        beeListController.OnBeeTaskUpdated += HandleBeeTaskUpdated;
        foreach (var bee in beeListController.AllBees.Values)
            UpdateBeeViewExistence(bee.BeeModel.EntityID);
        // Comes last because waiting code may resume inside this call and expects the views to
        // exist.
        _initialised.SetResult();
    }

    private void HandleBeeTaskUpdated(ID beeID, string? taskID) => UpdateBeeViewExistence(beeID);

    private void UpdateBeeViewExistence(ID beeID)
    {
        if (!ShouldBeeViewExist(beeID))
        {
            if (_allBeeViews.Remove(beeID.Value, out var view))
                view.Object.Destroy();
        }
        else if (!_allBeeViews.ContainsKey(beeID.Value))
        {
            // Reached only when she has no view yet, so repeated reports about one bee don't give
            // her a second.
            _allBeeViews.Add(beeID.Value, CreateBeeView(beeID));
        }
    }
}
