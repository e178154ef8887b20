using System.Numerics;
using Amberlea.Garden;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>Shows a plant that has been discovered, with its picture and its name, and goes by itself.</summary>
public sealed class NewFlowerDiscoveredPanel : DiscoveryBanner
{
    private const float POP_DURATION = 0.5f;

    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly NewFlowerDiscoveredSceneController _sceneController = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    private InputBlocker _inputBlocker = null!;
    private AddressableImage _flowerImage = null!;
    private LocalisedText _flowerText = null!;

    public static NewFlowerDiscoveredPanel Build(Canvas canvas)
    {
        var blocker = InputBlocker.Build(canvas, opacity: 0);
        var panel = Build<NewFlowerDiscoveredPanel>(canvas, canvas);
        panel._inputBlocker = blocker;
        panel._flowerImage = panel.Card.AddAddressableImage("Plant", Layout.Left(124, 124).Moved(76, -6).About(0.5f, 0.5f));
        panel._flowerText = panel.Card.AddText("Name", "", TextStyle.Name.Fitted(), Layout.Fill(210, 70, 50, 36));
        return panel;
    }

    public void SetupPanel(PlantView plantView)
    {
        var plant = plantView.Entity;
        var isTree = _dataStore.Get<TreeData>().Contains(plant.ItemID);
        var picture = isTree ? $"{plant.ItemID}_stage{plant.Model.CurrentStageIndex + 1:D2}" : plant.ItemID.Value;
        PlaceOffScreen();
        TitleText.SetKeyAndUpdate(isTree ? "NEW_TREE_DISCOVERED" : TitleKeyOf(plant.ItemID));
        _flowerText.SetKeyAndUpdate(_basicDetailsProvider.Get(plant.ItemID).Name);
        _flowerText.Label!.Alpha = _flowerImage.Alpha = 0;
        _flowerImage.LoadSpriteAsyncVoid(picture);
        PlayAnimationSequenceAsync().Forget();
    }

    private static void Pop(Graphic graphic)
    {
        graphic.Transform.LocalScale = Vector3.Zero;
        graphic.ScaleTo(1, POP_DURATION, Ease.OutBack);
        graphic.FadeTo(1, POP_DURATION);
    }

    private string TitleKeyOf(ID plantID) => (_dataStore.Get<FlowerData>().TryGet(plantID, out var data) ? data.Group : default) switch
    {
        FlowerGroup.FLOWER => "NEW_FLOWER_DISCOVERED",
        FlowerGroup.CROP => "NEW_VEGETABLE_DISCOVERED",
        FlowerGroup.SHRUB => "NEW_SHRUB_DISCOVERED",
        FlowerGroup.UNKNOWN => "NEW_DISCOVERY",
    };

    private async Task PlayAnimationSequenceAsync()
    {
        await Seconds(0.6);
        _inputBlocker.DOFade(endValue: 0.5f, duration: 0.25f).After(0.3);
        await Await(SlideIn());
        Pop(_flowerImage);
        await Seconds(0.25);
        Pop(_flowerText.Label!);
        await Seconds(1.25);
        _inputBlocker.DOFade(endValue: 0, duration: 0.25f).After(0.25);
        await Await(SlideOut());
        await _sceneController.CloseSceneAsync();
    }
}

/// <summary>Opens the banner of a discovered plant over the garden.</summary>
public sealed class NewFlowerDiscoveredSceneController : PlaceholderSceneController<NewFlowerDiscoveredPanel>
{
    private PlantView? _entityView;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "NewFlowerDiscoveredScene";

    public Task OpenSceneAsync(PlantView plantView)
    {
        _entityView = plantView;
        return LoadSceneAsync();
    }

    public Task CloseSceneAsync() => UnloadSceneAsync();

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        if (_entityView is not null)
            TargetComponent.SetupPanel(_entityView);
        return Task.CompletedTask;
    }
}

[Scene("NewFlowerDiscoveredScene")]
public sealed class NewFlowerDiscoveredScene : SceneDescription
{
    public override void Build(Scene scene) => NewFlowerDiscoveredPanel.Build(scene.AddCanvas("Canvas", CanvasOrder.BANNER));
}
