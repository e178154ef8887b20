using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>An obstacle: a rock, a log or overgrowth, which gardeners clear with tools in one or more visits.</summary>
public sealed class MineController : ProgressableEntityController
{
    public MineController(MineModel model, BeeActionSettings beeActionSettings, DataStore dataStore)
        : base(model)
    {
        var data = dataStore.Get<MineData>().Get(model.ItemID);
        (MineType, FootprintID) = (data.MineType, data.FootprintID);
        SequenceModel.FixProgressionElements(
            () => MineProgressionSequenceModel.CreateProgressionSequence(data, beeActionSettings), mayBeFinished: true);
    }

    public new MineModel Model => (MineModel)base.Model;

    public new MineProgressionSequenceModel SequenceModel => Model.ProgressionSequenceModel;

    public MineType MineType { get; }

    protected override void OnCollectedInteractionRewards() => CountVisit();

    protected override void ProgressionComplete()
    {
        Garden.RegisterModifiedTile(GridPosition);
        base.ProgressionComplete();
    }

    public sealed class ExistingFactory : Factory<MineModel, MineController>;

    public sealed class NewFactory(
        ExistingFactory controllers, GardenGridEntityListController garden, DataStore dataStore, BeeActionSettings bees)
        : EntityControllerFromIDFactory<MineController>
    {
        public override MineController Create(ID itemID, Vector2Int gridPosition)
        {
            var stages = MineProgressionSequenceModel.CreateProgressionSequence(dataStore.Get<MineData>().Get(itemID), bees);
            var mine = controllers.Create(new(itemID, gridPosition, new(stages)));
            garden.Register(mine);
            return mine;
        }
    }
}
