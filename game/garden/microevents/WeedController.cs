using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>A weed that has sprung up on a free cell. It is gone when its reward has been collected.</summary>
public sealed class WeedController : ProgressableEntityController
{
    public WeedController(WeedModel model, BeeActionSettings beeActionSettings)
        : base(model) =>
            SequenceModel.FixProgressionElements(() => WeedProgressionSequenceModel.CreateProgressionSequence(beeActionSettings));

    public new WeedModel Model => (WeedModel)base.Model;

    public new WeedProgressionSequenceModel SequenceModel => Model.ProgressionSequenceModel;

    protected override void OnCollectedInteractionRewards() => CountVisit();

    public sealed class ExistingFactory : Factory<WeedModel, WeedController>;

    /// <summary>Unlike those of the other kinds, it leaves the registration to its caller.</summary>
    public sealed class NewFactory(ExistingFactory controllers, BeeActionSettings bees) : EntityControllerFromIDFactory<WeedController>
    {
        public override WeedController Create(ID itemID, Vector2Int gridPosition) =>
            controllers.Create(new(itemID, gridPosition, new(WeedProgressionSequenceModel.CreateProgressionSequence(bees))));
    }
}
