namespace Amberlea.Garden;

/// <summary>Holds what is in the garden without standing on its grid, which is at most one floating seed.</summary>
public sealed class GardenEntityListController
{
    public event Action<FloatingSeedMicroEventModel>? OnFloatingSeedCreated;

    public event Action? OnFloatingSeedDestroyed;

    public FloatingSeedMicroEventModel? FloatingSeedModel { get; private set; }

    /// <summary>Keeps a seed until its event ends.</summary>
    public void Register(FloatingSeedMicroEventModel model)
    {
        if (FloatingSeedModel is not null)
            throw new InvalidOperationException("A floating seed model already has been registered.");

        FloatingSeedModel = model;
        model.OnEventEnd += DestroyFloatingSeed;
        OnFloatingSeedCreated?.Invoke(model);
    }

    private void DestroyFloatingSeed()
    {
        FloatingSeedModel!.OnEventEnd -= DestroyFloatingSeed;
        FloatingSeedModel = null;
        OnFloatingSeedDestroyed?.Invoke();
    }
}

/// <summary>Gives the floating seed its view while the garden is shown.</summary>
public sealed class GardenEntityViewListController : Component
{
    [Inject] private readonly GardenEntityListController _entities = null!;
    [Inject] private readonly FloatingSeedView.Factory _floatingSeedViewFactory = null!;
    private FloatingSeedView? _floatingSeedView;

    protected override void OnStart()
    {
        if (_entities.FloatingSeedModel is { } model)
            CreateFloatingSeedView(model);
        Observe(h => _entities.OnFloatingSeedCreated += h, h => _entities.OnFloatingSeedCreated -= h, CreateFloatingSeedView);
        Observe(h => _entities.OnFloatingSeedDestroyed += h, h => _entities.OnFloatingSeedDestroyed -= h, OnFloatingSeedEventEnd);
    }

    private void CreateFloatingSeedView(FloatingSeedMicroEventModel model) => _floatingSeedView = _floatingSeedViewFactory.Create(model);

    private void OnFloatingSeedEventEnd()
    {
        _floatingSeedView?.SignalDestruction();
        _floatingSeedView = null;
    }
}
