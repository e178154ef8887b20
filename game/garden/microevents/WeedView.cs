namespace Amberlea.Garden;

/// <summary>Shows a weed. Collecting its reward pulls it out.</summary>
public sealed class WeedView : ProgressableEntityView
{
    private WeedAnimations _weedAnimations = null!;

    public static WeedView Build(SceneObject parent)
    {
        var view = Build<WeedView, WeedEntityUI>(parent);
        view._weedAnimations = GridEntityAnimations.Build<WeedAnimations>(view);
        view.RendererPivot.Parent!.Add<Sway>();
        return view;
    }

    public override void HandleTap()
    {
        if (Entity.Model.IsAwaitingInteractionRewardCollection)
            Entity.CollectInteractionRewards();
        else if (!Entity.Model.IsComplete)
            base.HandleTap();
    }

    public override void SignalDestruction()
    {
        if (Entity.Model.IsComplete)
            ClearAsync().Forget();
        else
            base.SignalDestruction();
    }

    protected override void OnGardenReady()
    {
        IsOpen();
        ShowPictureAsync("weed").Forget();
    }

    private async Task ClearAsync()
    {
        Shadow.Enabled = false;
        var pulling = _weedAnimations.PlantFinalClearingAnimation();
        await _weedAnimations.PlayReactionAnimation("Dirt", "Clearing_Dirt", isLooping: false).WaitAsync(Destroyed);
        await Await(pulling);
        await Seconds(0.2);
        Object.Destroy();
    }

    public sealed class Factory : Factory<WeedController, WeedView>;
}

/// <summary>A weed's marker: a call to work while a gardener is free, then its reward. A power item in hand hides it.</summary>
public sealed class WeedEntityUI : ProgressableEntityUI
{
    protected override bool ShouldHideMarker() =>
        base.ShouldHideMarker() || View.Entity.InteractionTimer is not null || !View.IsOpen() || SelectedPowerItem is not null;

    protected override void RefreshEntityActionMarker()
    {
        if (View.Entity is { Model.IsAwaitingInteractionRewardCollection: true, SequenceModel.InteractionRewardItemID: { } reward })
            EntityActionMarker.SetupMarker(ActionMarkerType.Collect, ActionMarkerIcons.Collect, reward);
        else if (CanSendBee)
            EntityActionMarker.SetupMarker(ActionMarkerType.DoAction, ActionMarkerIcons.Clear);
        else
            EntityActionMarker.HideMarker();
    }
}
