using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Shows a decoration as a picture or as a moving figure. It is dimmed as long as obstacles shut it in.</summary>
public sealed class DecorationView : GridEntityView
{
    private const float ENTITY_SELECTOR_OFFSET = 0.2f;

    private static readonly Color CLOSED_TINT = new(0.5f, 0.5f, 0.5f);

    private AddressableSkeletonAnimation _figure = null!;
    private string _rotationID = "";

    /// <summary>It was dropped, on a new cell or on its old one.</summary>
    public event Action? OnDecorationPlaced;

    public new DecorationController Entity => (DecorationController)base.Entity;

    public bool IsAnimated => Entity.IsAnimated;

    protected override float EntitySelectorMultiplier => IsAnimated ? 0.65f : 0.8f;

    public static DecorationView Build(SceneObject parent)
    {
        var view = Build<DecorationView>(parent);
        view.TakesTapsOnPicture = false; // It would do nothing with them, and the nectar bowl may stand behind it.
        var figure = view.RendererPivot.AddChild("Figure");
        figure.Add(new SkeletonRenderer { SortingLayer = GardenLayers.THINGS });
        view._figure = figure.Add<AddressableSkeletonAnimation>();
        return view;
    }

    /// <summary>Loads what it looks like from that side.</summary>
    public void HandleRotationChanged(RotationDirection direction)
    {
        _rotationID = RotationDirectionHelper.GetRotationDirectionSuffix(Entity.ItemID, direction);
        (IsAnimated ? ShowFigureAsync(_rotationID) : ShowPictureAsync(_rotationID)).Forget();
    }

    public void TriggerOnDecorationPlaced() => OnDecorationPlaced?.Invoke();

    public override async Task<float> GetEntitySelectorYOffsetAsync(CancellationToken cancellationToken)
    {
        var height = await base.GetEntitySelectorYOffsetAsync(cancellationToken);
        return IsAnimated ? (_figure.SkeletonAnimation.Bounds.Height * EntitySelectorMultiplier) + ENTITY_SELECTOR_OFFSET : height;
    }

    protected override void OnGardenReady()
    {
        HandleRotationChanged(Entity.Model.RotationDirection);
        IsOpen();
        UpdateDecorationOpenState();
    }

    protected override void OnOpened()
    {
        UpdateDecorationOpenState();
        Garden.MarkEntityAsDiscovered(Entity.ItemID, Entity.EntityID);
    }

    private void UpdateDecorationOpenState() =>
        Picture.SpriteRenderer.Color = _figure.SkeletonAnimation.Color = EntityIsOpen ? Color.White : CLOSED_TINT;

    private async Task ShowFigureAsync(string rotationID)
    {
        var data = Entity.Data;
        IsAssetLoaded = false;
        await Await(_figure.LoadSkeletonDataAssetAsync(rotationID, data.GetSkinName(rotationID)));
        if (rotationID != _rotationID || _figure.SkeletonAnimation.Skeleton is not { } skeleton)
            return;

        skeleton.Play(data.GetAnimationName(rotationID), loop: true);
        _figure.Transform.LocalPosition = new Vector3(data.GetOffset(rotationID), 0);
        FitTo(skeleton.Bounds);
        IsAssetLoaded = true;
    }

    public sealed class Factory : Factory<DecorationController, DecorationView>;
}
