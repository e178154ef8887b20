using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>A vegetable. Once grown it is harvested a few times without a rest, and the last harvest takes it out of the garden.</summary>
public sealed class CropController : PlantController
{
    public CropController(CropModel model, DataStore dataStore, BeeActionSettings beeActionSettings)
        : this(model, dataStore.Get<FlowerData>().Get(model.ItemID), beeActionSettings)
    {
    }

    private CropController(CropModel model, FlowerData data, BeeActionSettings bees)
        : base(model, data)
    {
        IsEventCrop = data.IsEventTransientCrop;
        SequenceModel.FixProgressionElements(() => CropProgressionSequenceModel.CreateProgressionSequence(data, bees));
    }

    public new CropModel Model => (CropModel)base.Model;

    /// <summary>It leaves the garden when its timed event ends.</summary>
    public bool IsEventCrop { get; }

    protected override void OnCollectedInteractionRewards()
    {
        if (Stage == FlowerStage.Harvesting)
            CountVisit();
        else
            base.OnCollectedInteractionRewards();
    }

    protected override void CreateNewInteractionCooldownTimer()
    {
        if (Stage == FlowerStage.Nurturing)
            base.CreateNewInteractionCooldownTimer();
    }

    public sealed class ExistingFactory : Factory<CropModel, CropController>;

    public sealed class NewFactory(
        ExistingFactory controllers, GardenGridEntityListController garden, DataStore dataStore, BeeActionSettings bees)
        : EntityControllerFromIDFactory<CropController>
    {
        public override CropController Create(ID itemID, Vector2Int gridPosition)
        {
            var stages = CropProgressionSequenceModel.CreateProgressionSequence(dataStore.Get<FlowerData>().Get(itemID), bees);
            var crop = controllers.Create(new(itemID, gridPosition, new(stages)));
            garden.Register(crop);
            return crop;
        }
    }
}
