using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>A plant that is harvested again and again. After the rest that follows a harvest it is ready without a tap.</summary>
public sealed class ShrubController : PlantController
{
    public ShrubController(ShrubModel model, DataStore dataStore, BeeActionSettings beeActionSettings)
        : this(model, dataStore.Get<FlowerData>().Get(model.ItemID), beeActionSettings)
    {
    }

    private ShrubController(ShrubModel model, FlowerData data, BeeActionSettings bees)
        : base(model, data) =>
            SequenceModel.FixProgressionElements(() => ShrubProgressionSequenceModel.CreateProgressionSequence(data, bees));

    public new ShrubModel Model => (ShrubModel)base.Model;

    protected override bool RewardsCooldown => Stage == FlowerStage.Nurturing;

    public sealed class ExistingFactory : Factory<ShrubModel, ShrubController>;

    public sealed class NewFactory(
        ExistingFactory controllers, GardenGridEntityListController garden, DataStore dataStore, BeeActionSettings bees)
        : EntityControllerFromIDFactory<ShrubController>
    {
        public override ShrubController Create(ID itemID, Vector2Int gridPosition)
        {
            var stages = ShrubProgressionSequenceModel.CreateProgressionSequence(dataStore.Get<FlowerData>().Get(itemID), bees);
            var shrub = controllers.Create(new(itemID, gridPosition, new(stages)));
            garden.Register(shrub);
            return shrub;
        }
    }
}
