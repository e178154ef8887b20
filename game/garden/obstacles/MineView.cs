using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Shows an obstacle. One that the bees can't reach yet sleeps under wisps of fog and takes no taps.</summary>
public sealed class MineView : ProgressableEntityView
{
    public const int LEVEL_TO_ALLOW_TAPS = 4;

    private const float FOG_BREATH_SECONDS = 4;
    private const float FOG_THINNEST = 0.3f;
    private const float FOG_SINKING = -0.02f;
    private const float SHRINK_SECONDS = 0.3f;

    [Inject] private readonly Settings _settings = null!;
    private AddressableSpriteRenderer _fog = null!;

    public new MineController Entity => (MineController)base.Entity;

    public bool IsInFog => _fog.SpriteRenderer.Picture is not null;

    public static MineView Build(SceneObject parent)
    {
        var view = Build<MineView, MineEntityUI>(parent);
        view._fog = AddPicture(view.Object, "Fog", isOverlay: true);
        return view;
    }

    public override void HandleTap()
    {
        if (Milestones.PlayerLevel < LEVEL_TO_ALLOW_TAPS || !IsOpen() || Entity.Model.IsComplete)
            return;

        if (Entity.Model.IsAwaitingInteractionRewardCollection)
            Entity.CollectInteractionRewards();
        else
            base.HandleTap();
    }

    public override void SignalDestruction()
    {
        UI.EntityActionMarker.HideMarker();
        GardenEffects.PlaySeedGrowing(Object.Parent!, Transform.Position.AsVector2());
        Shadow.FadeTo(0, SHRINK_SECONDS);
        Picture.ScaleTo(0, SHRINK_SECONDS, Ease.InOutQuart).OnCompleted(base.SignalDestruction);
    }

    protected override SheerPicture AddSheer() => Object.Add(new SheerPicture { View = this });

    protected override void OnGardenReady()
    {
        var mine = Entity;
        Observe(h => mine.OnInteractionStarted += h, h => mine.OnInteractionStarted -= h, LogInteraction);
        Observe(h => mine.OnInteractionCompleted += h, h => mine.OnInteractionCompleted -= h, UI.MarkDirty);
        if (mine.MineType == MineType.Overgrowth)
            RendererPivot.Parent!.Add<Sway>();
        UpdateMineVisualStatus();
        if (!EntityIsOpen)
            ShowFogAsync().Forget();
    }

    /// <summary>Free ground opens an obstacle, and so does an open plant or decoration; another obstacle never does.</summary>
    protected override bool IsReachedThrough(Vector2Int cell) =>
        !ViewList.HasEntity(cell, out var neighbour) || (neighbour is not MineView && neighbour.IsOpen());

    protected override void OnMineDestroyed(string entityID)
    {
        if (entityID == Entity.EntityID)
            return;

        UpdateMineVisualStatus();
        UI.MarkDirty();
    }

    private void LogInteraction() => Analytics.LogEvent("MineChopped", [new("ItemID", Entity.ItemID.Value)]);

    private void UpdateMineVisualStatus()
    {
        var key = IsOpen() ? $"{Entity.ItemID}_OPEN" : Entity.ItemID.Value;
        if (Picture.SpriteRenderer.Picture?.Key != key)
            ShowPictureAsync(key).Forget();
        if (!EntityIsOpen)
            return;

        Tweens.Kill(_fog);
        if (IsInFog)
        {
            Tweens.Sequence(_fog)
                .Append(_fog.SpriteRenderer.FadeTo(0, SHRINK_SECONDS))
                .Join(_fog.MoveLocalYTo(0.15f, SHRINK_SECONDS))
                .Call(_fog.Clear);
        }
    }

    private async Task ShowFogAsync()
    {
        await _fog.LoadSpriteAsync($"{Entity.ItemID}_FOG");
        if (EntityIsOpen || IsGone)
        {
            _fog.Clear();
            return;
        }

        var fog = _fog.SpriteRenderer;
        fog.Color = Color.White.WithAlpha(_settings.FogStartingOpacity);
        Tweens.Sequence(_fog)
            .Append(fog.FadeTo(FOG_THINNEST, FOG_BREATH_SECONDS, Ease.InOutSine))
            .Join(fog.MoveLocalYTo(FOG_SINKING, FOG_BREATH_SECONDS, Ease.InOutSine))
            .After(Object.Runtime.Random.Below(4))
            .RepeatForever(backAndForth: true);
    }

    public sealed record Settings(float FogStartingOpacity);

    public sealed class Factory : Factory<MineController, MineView>;
}
