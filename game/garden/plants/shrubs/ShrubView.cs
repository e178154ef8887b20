namespace Amberlea.Garden;

/// <summary>Shows a shrub, and on a grown one whether its berries are ripe.</summary>
public sealed class ShrubView : PlantView
{
    private AddressableSpriteRenderer _harvest = null!;

    public new ShrubController Entity => (ShrubController)base.Entity;

    public static ShrubView Build(SceneObject parent)
    {
        var view = Build<ShrubView, PlantEntityUI, PlantAnimations>(parent);
        view._harvest = AddPicture(view.Picture.Object, "Harvest", isOverlay: true);
        view.RendererPivot.Parent!.Add<Sway>();
        return view;
    }

    protected override void UpdatePlantSprite()
    {
        base.UpdatePlantSprite();
        SizeMoundByStage();
        if (Entity.Stage == FlowerStage.Harvesting)
            _harvest.LoadSpriteAsyncVoid($"{Entity.ItemID}_{(Entity.InteractionCooldownTimer is null ? "Harvest" : "HarvestCooldown")}");
    }

    /// <summary>Takes the shrub, and whether it has just been planted.</summary>
    public sealed class Factory : Factory<ShrubController, bool, ShrubView>;
}
