using Amberlea.Garden;

namespace Amberlea.Bees;

/// <summary>Keeps a view for each gardener, and switches their trails on while nectar flows fast.</summary>
public sealed class GardenBeeViewListController : BeeViewListControllerBase
{
    private readonly NectarCollectionController _nectarCollectionController;
    private readonly GardenBeeView.Factory _beeViewFactory;

    public GardenBeeViewListController(
        BeeListController beeListController,
        NectarCollectionController nectarCollectionController,
        GardenBeeView.Factory beeViewFactory)
        : base(beeListController)
    {
        (_nectarCollectionController, _beeViewFactory) = (nectarCollectionController, beeViewFactory);
        nectarCollectionController.OnFastNectarStateChanged += SetTrails;
    }

    public override void Dispose()
    {
        _nectarCollectionController.OnFastNectarStateChanged -= SetTrails;
        base.Dispose();
    }

    protected override bool ShouldBeeViewExist(ID beeID) => BeeListController.AllBees[beeID.Value].Job == BeeJob.Gardener;

    protected override BeeView CreateBeeView(ID beeID)
    {
        var view = _beeViewFactory.Create(BeeListController.AllBees[beeID.Value]);
        view.SetTrailParticlesActive(_nectarCollectionController.FastNectarToCollect > 0);
        return view;
    }

    private void SetTrails(bool active)
    {
        foreach (var view in AllBeeView.Values.Cast<GardenBeeView>())
        {
            Log.Warning("Setting trails for bee");
            view.SetTrailParticlesActive(active);
        }
    }
}
