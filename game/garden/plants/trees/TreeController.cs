using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>A fruit tree. Every visit helps it grow, and from its third stage on a visit brings fruit.</summary>
public sealed class TreeController : PlantController
{
    public TreeController(TreeModel model, DataStore dataStore, BeeActionSettings beeActionSettings)
        : this(model, dataStore.Get<TreeData>().Get(model.ItemID), beeActionSettings)
    {
    }

    private TreeController(TreeModel model, TreeData data, BeeActionSettings bees)
        : base(model, RarityType.Legendary, data.GrowingMoundSpriteAddressable, data.ActiveMoundSpriteAddressable)
    {
        FootprintID = data.FootprintID;
        SequenceModel.FixProgressionElements(() => TreeProgressionSequenceModel.CreateProgressionSequence(data, bees));
    }

    public new TreeModel Model => (TreeModel)base.Model;

    public override FlowerStage Stage => TreeStageHelper.GetTreeStage(Model.CurrentStageIndex);

    protected override bool RestsAfterCollecting => false;

    /// <summary>With one visit of a stage left, the tree is told as being in the next.</summary>
    public int GetVisualTreeStageIndex()
    {
        var target = SequenceModel.CurrentElement.InteractionTarget;
        return Model.CurrentStageIndex + (target >= 1 && SequenceModel.InteractionCount + 1 >= target ? 1 : 0);
    }

    public sealed class ExistingFactory : Factory<TreeModel, TreeController>;

    public sealed class NewFactory(
        ExistingFactory controllers, GardenGridEntityListController garden, DataStore dataStore, BeeActionSettings bees)
        : EntityControllerFromIDFactory<TreeController>
    {
        public override TreeController Create(ID itemID, Vector2Int gridPosition)
        {
            var stages = TreeProgressionSequenceModel.CreateProgressionSequence(dataStore.Get<TreeData>().Get(itemID), bees);
            var tree = controllers.Create(new(itemID, gridPosition, new(stages)));
            garden.Register(tree);
            return tree;
        }
    }
}
