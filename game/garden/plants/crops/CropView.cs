namespace Amberlea.Garden;

/// <summary>Shows a vegetable in its bed. The last harvest pulls it out in a shower of petals.</summary>
public sealed class CropView : PlantView
{
    private AddressableSpriteRenderer _topSoil = null!;

    public new CropController Entity => (CropController)base.Entity;

    protected override Color Tint => SeedlingTint;

    public static CropView Build(SceneObject parent)
    {
        var view = Build<CropView, CropEntityUI, PlantAnimations>(parent);
        view._topSoil = AddPicture(view.Object, "Top soil", isOverlay: true);
        view.RendererPivot.Parent!.Add<Sway>();
        return view;
    }

    protected override void OnGardenReady()
    {
        base.OnGardenReady();
        _topSoil.LoadSpriteAsyncVoid($"{Entity.ItemID}_TopSoil");
    }

    protected override async Task PlayLeavingAsync()
    {
        if (Entity.Model.IsComplete)
        {
            await Await(Animations.PlantFinalClearingAnimation());
            Animations.ReactionColor = Palette.WAX.Light;
            await Animations.PlayReactionAnimation("Petal", "Clearing_Petals", isLooping: false).WaitAsync(Destroyed);
        }

        _topSoil.ScaleTo(0, 0.2, Ease.InOutQuart);
        await base.PlayLeavingAsync();
    }

    /// <summary>Takes the crop, and whether it has just been planted.</summary>
    public sealed class Factory : Factory<CropController, bool, CropView>;
}

/// <summary>No power item does anything for a ripe crop.</summary>
public sealed class CropEntityUI : PlantEntityUI
{
    protected override Marker? HarvestingMarker() => SelectedPowerItem is null ? InteractionRewardMarker() ?? VisitMarker() : null;
}
