using System.Numerics;
using Amberlea.Bees;

namespace Amberlea.Hive;

/// <summary>A bee that flies about in the hive. None does so far: those at home are <see cref="HiveWorkshopBeeView"/>s.</summary>
public sealed class HiveBeeView : BeeView
{
    public static HiveBeeView Build(SceneObject parent)
    {
        var view = Build<HiveBeeView>(parent, HiveLayers.SHADOWS, HiveLayers.FIGURES);
        view.Object.Add<HiveBeeAI>();
        return view;
    }

    [Inject]
    public void Init(BeeController bee) => Bee = bee;

    public sealed class Factory : Factory<BeeController, HiveBeeView>;
}

/// <summary>Knows how high a bee flies in the hive, and nothing that she could do there.</summary>
public sealed class HiveBeeAI : BeeAIBase
{
    [Inject] private readonly Settings _settings = null!;

    protected override void ChangeCurrentAction() => throw new NotImplementedException("Bees have no actions in the hive.");

    protected override Vector2 GetFlightHeightTargetPosition() => new(0, _settings.DefaultYHeight);

    public sealed record Settings(float DefaultYHeight);
}

public sealed class HiveBeeViewListController(BeeListController beeListController, HiveBeeView.Factory factory)
    : BeeViewListControllerBase(beeListController)
{
    protected override BeeView CreateBeeView(ID beeID) => factory.Create(BeeListController.AllBees[beeID]);

    protected override bool ShouldBeeViewExist(ID beeID) => false;
}
