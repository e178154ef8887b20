namespace Amberlea.Garden;

/// <summary>Shows a fruit tree in one of its five sizes, with its fruit or, while it rests, without.</summary>
public sealed class TreeView : PlantView
{
    private const float DEFAULT_SPARKLE_RADIUS = 0.7f;
    private const float STAGE_ZERO_SCALE = 0.3f;

    private AddressableSpriteRenderer _harvest = null!;

    /// <summary>What hangs in the crown.</summary>
    public SpriteRenderer Fruit => _harvest.SpriteRenderer;

    public new TreeController Entity => (TreeController)base.Entity;

    protected override string PlantSpriteAddress => AddressOf(TreeState.Growing);

    protected override string MoundAddress => Entity.Model.CurrentStageIndex < Entity.SequenceModel.LastElementIndex
        ? Entity.GrowingMoundSpriteAddressable
        : Entity.ActiveMoundSpriteAddressable;

    protected override bool IsRevealed => TreeStageHelper.GetTreeStage(Entity.GetVisualTreeStageIndex()) == FlowerStage.Harvesting;

    public static TreeView Build(SceneObject parent)
    {
        var view = Build<TreeView, TreeEntityUI, TreeAnimations>(parent);
        view._harvest = AddPicture(view.Picture.Object, "Harvest", isOverlay: true);
        view.RendererPivot.Parent!.Add<Sway>();
        return view;
    }

    protected override SheerPicture AddSheer() => Object.Add(new SheerCrown { View = this });

    protected override void UpdatePlantSprite()
    {
        base.UpdatePlantSprite();
        _harvest.LoadSpriteAsyncVoid(AddressOf(Entity.InteractionCooldownTimer is null ? TreeState.Harvest : TreeState.Cooldown));
        DrawnStage = Entity.Stage;
    }

    protected override void ReactToCollection() => UI.TryResetInteractionTimeStamp();

    /// <summary>The sparkle fills the crown, whatever its size.</summary>
    protected override void PlaceCooldownSparkle()
    {
        var size = ((float)Entity.Model.CurrentStageIndex / Entity.SequenceModel.LastElementIndex) + STAGE_ZERO_SCALE;
        CooldownSparkle?.Transform.LocalPosition = new(0, PictureHeight - (size * DEFAULT_SPARKLE_RADIUS), 0);
        CooldownSparkle?.Transform.LocalScale = new(size, size, 0);
    }

    private string AddressOf(TreeState state) => $"{Entity.ItemID}_{GrowStageHelper.GetTreeSuffix(state, Entity.Model.CurrentStageIndex)}";

    /// <summary>Takes the tree, and whether it has just been planted.</summary>
    public sealed class Factory : Factory<TreeController, bool, TreeView>;
}

/// <summary>Only a young tree moves for a bee.</summary>
public sealed class TreeAnimations : PlantAnimations
{
    public override float OffsetYPosition => 1;

    protected override void PlayHarvestAnimation()
    {
    }
}
