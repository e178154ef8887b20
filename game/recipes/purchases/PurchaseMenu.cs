using System.Collections.ObjectModel;

namespace Amberlea.Recipes;

/// <summary>Lists things that the player can have for other things.</summary>
public sealed class PurchaseMenu : Component
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly PurchaseMenuCell.Factory _purchaseMenuCellFactory = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private PanelFrame _frame = null!;
    private Label _subtitleText = null!;
    private SceneObject _craftingBundleScrollViewContent = null!;
    private bool _isReady;
    private bool _rebuildInterface;

    /// <summary>What is offered; the rows are built anew after the frame.</summary>
    public ReadOnlyCollection<PuchaseMenuItem>? PuchaseMenuItemList
    {
        get;
        set => (field, _rebuildInterface) = (value, true);
    }

    public static PurchaseMenu Build(Canvas canvas)
    {
        var menu = canvas.Object.Add<PurchaseMenu>();
        var frame = menu._frame = PanelFrame.Build(canvas, title: "", width: 1300, height: 880);
        menu._subtitleText = frame.Body.AddLabel("Subtitle", "", TextStyle.Body.At(0.5f, 0.5f).Fitted(), Layout.TopStrip(70, 20));
        var card = frame.Body.AddImage("Card", "ui-card", Layout.Fill(0, 78, 0, 0));
        var rows = card.AddScrollList("Rows", Layout.Fill(18, 12, 18, 12), spacing: 14, padding: new(0, 4));
        menu._craftingBundleScrollViewContent = rows.Content.Object;
        return menu;
    }

    /// <summary>Shows finished texts, no keys.</summary>
    public void SetTitleAndSubtitle(string title, string subtitle) => (_frame.Title.Label!.Text, _subtitleText.Text) = (title, subtitle);

    protected override void OnStart() => OpenAsync().Forget();

    protected override void OnAfterFrame()
    {
        if (!_isReady || !_rebuildInterface)
            return;

        _rebuildInterface = false;
        _craftingBundleScrollViewContent.DestroyChildren();
        foreach (var item in PuchaseMenuItemList ?? [])
            _purchaseMenuCellFactory.Create(item).Object.SetParent(_craftingBundleScrollViewContent, keepPlace: false);
    }

    protected override void OnDestroyed() => _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private async Task OpenAsync()
    {
        await Await(_inventory.InitialisationAwaiter);
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => _rebuildInterface = true);
        _isReady = true;
    }

    /// <param name="CostList">What one of it costs.</param>
    public readonly record struct PuchaseMenuItem(ID ResultID, ReadOnlyItemCollection CostList);
}
