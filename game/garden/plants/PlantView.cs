using System.Numerics;
using Amberlea.Shop;

namespace Amberlea.Garden;

/// <summary>Shows a plant on its mound as its controller changes. A tap collects what waits, or else opens the status panel.</summary>
public abstract class PlantView : ProgressableEntityView
{
    /// <summary>At full strength the cool shadow turns the brown of the mound grey.</summary>
    private const float SHADOW_ON_SOIL = 0.55f;

    /// <summary>Over a plant that nobody can reach yet.</summary>
    private static readonly Color HAZE = Palette.FOG_SHADE.WithAlpha(0.35f);

    [Inject] private readonly ShopPrompt _shopPrompt = null!;
    private SceneObject? _undiscoveredEffect;

    public new PlantController Entity => (PlantController)base.Entity;

    public PlantAnimations Animations { get; private set; } = null!;

    /// <summary>The soil under the plant.</summary>
    protected AddressableSpriteRenderer Mound { get; private set; } = null!;

    /// <summary>It was planted while the garden was shown.</summary>
    protected bool IsNew { get; private set; }

    /// <summary>While the stage is the one that a kind has noted here, a collection redraws the plant without a bounce.</summary>
    protected FlowerStage? DrawnStage { get; set; }

    protected SceneObject? CooldownSparkle { get; private set; }

    /// <summary>The key of the picture for the plant's present growth.</summary>
    protected virtual string PlantSpriteAddress => GrowthAddress(hasActiveStateVariations: false);

    protected virtual string MoundAddress =>
        Entity.Stage == FlowerStage.Harvesting ? Entity.ActiveMoundSpriteAddressable : Entity.GrowingMoundSpriteAddressable;

    /// <summary>The colour of the plant once it is open.</summary>
    protected virtual Color Tint => Color.White;

    /// <summary>A seedling that rests is a little pale and cool.</summary>
    protected Color SeedlingTint => Entity.InteractionCooldownTimer is null ? Color.White : Palette.SKY.Light;

    /// <summary>The plant has come far enough to give its kind away.</summary>
    protected virtual bool IsRevealed => Entity.Stage == FlowerStage.Harvesting;

    [Inject]
    public void Init(bool isNew) => IsNew = isNew;

    public override void HandleTap()
    {
        if (Entity.HasLeft)
            return;

        Audio.FireAndForget("event:/SFX/GardenScene/Plant_Interact");
        if (!EntityIsOpen)
            return;

        var model = Entity.Model;
        if (UI.IsTimerDisplaying && !model.IsAwaitingInteractionRewardCollection && Milestones.CanShowPlantHurry && HurryPrice() == 0)
            HurryTimer();

        if (model.IsAwaitingInteractionRewardCollection)
            Entity.CollectInteractionRewards();
        else if (model.IsAwaitingInteractionCooldownRewardCollection)
            Entity.CollectInteractionCooldownRewards();
        else
            base.HandleTap();
    }

    public override void HurryTimer()
    {
        if (HurryPrice() is not { } price || !_shopPrompt.TryPayAmber(price, "HurryPlant"))
            return;

        Entity.HurryCooldownTimer();
        Audio.FireAndForget("event:/SFX/BasicUI/Button_Hurry");
    }

    public override void SetEffectsVisibility(bool newIsVisible) => Animations.SetEffectsVisibility(newIsVisible);

    public override void SignalDestruction()
    {
        CleanupUndiscoveredEffects();
        LeaveAsync().Forget();
    }

    public void ForceCoolDownTimerTextToDisplay() => UI.TryResetInteractionTimeStamp();

    public void CleanupUndiscoveredEffects()
    {
        _undiscoveredEffect?.Destroy();
        _undiscoveredEffect = null;
    }

    /// <summary>Shows what a collection has made of the plant. During its discovery that waits for the great moment.</summary>
    public void OnRewardsCollected()
    {
        if (Animations.PlantDiscoveredAnimationPlaying || Entity.Model.IsComplete)
            return;

        if (DrawnStage == Entity.Stage)
        {
            Redraw();
        }
        else
        {
            Tweens.Sequence(this)
                .Append(Picture.ScaleTo(0.65f, 0.15, Ease.InOutSine))
                .CallAt(0.1, Redraw)
                .Append(Picture.ScaleTo(1, 0.4, Ease.OutBack));
        }

        ReactToCollection();
    }

    /// <summary>Puts a plant together with the UI and the animations of its kind.</summary>
    protected static TView Build<TView, TUI, TAnimations>(SceneObject parent)
        where TView : PlantView, new()
        where TUI : PlantEntityUI, new()
        where TAnimations : PlantAnimations, new()
    {
        var view = Build<TView, TUI>(parent);
        view.Mound = AddPicture(view.Object, "Mound");
        (view.Mound.SpriteRenderer.SortingLayer, view.Mound.SpriteRenderer.OrderInLayer) = (GardenLayers.GROUND, GardenLayers.MOUND_ORDER);
        view.Shadow.Color = Color.White.WithAlpha(SHADOW_ON_SOIL);
        view.Animations = GridEntityAnimations.Build<TAnimations>(view);
        return view;
    }

    protected override void OnGardenReady()
    {
        var plant = Entity;
        Observe(h => plant.OnInteractionStarted += h, h => plant.OnInteractionStarted -= h, OnInteractionStarted);
        Observe(h => plant.OnInteractionCooldownStarted += h, h => plant.OnInteractionCooldownStarted -= h, Redraw);
        Observe(h => plant.OnInteractionCooldownCompleted += h, h => plant.OnInteractionCooldownCompleted -= h, Redraw);
        Observe(h => plant.OnStageCompleted += h, h => plant.OnStageCompleted -= h, UpdateIsDiscovered);
        Observe(h => plant.OnRewardsCollected += h, h => plant.OnRewardsCollected -= h, OnRewardsCollected);
        Observe(h => Garden.OnEntityDiscovered += h, h => Garden.OnEntityDiscovered -= h, Animations.OnEntityDiscovered);
        IsOpen();
        Animations.ChangeAnimation();
        Redraw();
        if (IsNew)
            GrowIn();
    }

    protected override void OnOpened()
    {
        Picture.SpriteRenderer.Cover = Mound.SpriteRenderer.Cover = Color.Clear;
        Redraw();
    }

    protected override void OnPictureShown()
    {
        base.OnPictureShown();
        PlaceCooldownSparkle();
    }

    protected virtual void OnInteractionStarted() => GardenEffects.PlayInteraction(Object, Heart);

    /// <summary>Brings pictures, tint, effects and marker up to date.</summary>
    protected void Redraw()
    {
        if (Entity.HasLeft || Entity.Model.IsComplete || Animations.PlantDiscoveredAnimationPlaying)
            return;

        UpdatePlantSprite();
        Picture.SpriteRenderer.Color = Tint;
        if (!EntityIsOpen)
            Picture.SpriteRenderer.Cover = Mound.SpriteRenderer.Cover = HAZE;
        UpdateEffects();
        UI.MarkDirty();
    }

    /// <summary>Loads the pictures for the plant's present state.</summary>
    protected virtual void UpdatePlantSprite()
    {
        ShowPictureAsync(PlantSpriteAddress).Forget();
        Mound.LoadSpriteAsyncVoid(MoundAddress);
    }

    /// <summary>A seedling has half a mound, unless it has just grown in on a whole one.</summary>
    protected void SizeMoundByStage()
    {
        if (Entity.Stage == FlowerStage.Harvesting)
            Mound.Transform.LocalScale = Vector3.One;
        else if (!IsNew && Entity.FootprintID == FootprintHelper.ONE_CELL_FOOTPRINT_ID)
            Mound.Transform.LocalScale = new(0.5f);
    }

    protected virtual void ReactToCollection()
    {
        if (Entity.Stage == FlowerStage.Harvesting)
            Animations.PlayReactionAnimation("HarvestNectar", "Harvesting_Nectar", isLooping: false);
    }

    protected virtual void PlaceCooldownSparkle() => CooldownSparkle?.Transform.LocalPosition = new(Heart, 0);

    /// <summary>What is seen before the view goes.</summary>
    protected virtual Task PlayLeavingAsync() => Await(Tweens.Sequence(this)
        .Append(Mound.ScaleTo(0, 0.3, Ease.InOutQuart))
        .Join(RendererPivot.Parent!.ScaleTo(0, 0.3, Ease.InOutQuart))
        .Join(Shadow.FadeTo(0, 0.3)));

    protected string GrowthAddress(bool hasActiveStateVariations)
    {
        var stage = (GrowStage)Entity.Model.CurrentStageIndex;
        return $"{Entity.ItemID}_{GrowStageHelper.GetPlantSuffix(stage, Entity.SequenceModel.InteractionCount, hasActiveStateVariations)}";
    }

    /// <returns>Nothing unless the plant rests.</returns>
    private int? HurryPrice() =>
        Entity.InteractionCooldownTimer is { } rest ? MonetizationManager.GetHurryHCCostForTrivialCooldown(rest.SecondsRemaining) : null;

    private void UpdateIsDiscovered()
    {
        if (!Entity.Model.IsComplete && IsRevealed)
            Garden.MarkEntityAsDiscovered(Entity.ItemID, Entity.EntityID);
    }

    private void UpdateEffects()
    {
        if (Entity.IsDiscovered || Entity.Stage == FlowerStage.Harvesting)
            CleanupUndiscoveredEffects();
        else
            _undiscoveredEffect ??= GardenEffects.AddUndiscovered(Object);

        if (Entity.InteractionCooldownTimer is null)
        {
            CooldownSparkle?.Destroy();
            CooldownSparkle = null;
        }
        else
        {
            CooldownSparkle ??= GardenEffects.AddCooldownSparkle(Object);
            PlaceCooldownSparkle();
        }
    }

    private void GrowIn()
    {
        Mound.Transform.LocalScale = Vector3.Zero;
        Picture.Transform.LocalScale = new(0.15f, 0, 1);
        Tweens.Sequence(this)
            .Append(Mound.ScaleTo(1, 0.2))
            .Insert(0.15, Picture.ScaleYTo(1, 0.5, Ease.OutBack))
            .CallAt(0.35, () => GardenEffects.PlaySeedGrowing(Object, new(0, 0.2f)))
            .Insert(0.35, Picture.ScaleXTo(1, 0.4, Ease.OutBack));
    }

    private async Task LeaveAsync()
    {
        UI.Enabled = false;
        UI.EntityActionMarker.HideMarker();
        await PlayLeavingAsync();
        Object.Destroy();
    }
}
