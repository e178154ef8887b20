using System.Collections.ObjectModel;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Recipes;

/// <summary>Lists things that the player can have for other things.</summary>
public sealed class PurchaseMenu : Component
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly PurchaseMenuCell.Factory _purchaseMenuCellFactory = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly PurchaseMenuSceneController _purchaseMenuSceneController = null!;

    private Label _titleText = null!;
    private Label _subtitleText = null!;
    private SceneObject _craftingBundleScrollViewContent = null!;
    private InputBlocker _inputBlocker = null!;
    private bool _isReady;
    private bool _isClosing;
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
        menu._inputBlocker = InputBlocker.Build(canvas, 0.74f);
        var panel = canvas.AddImage("Menu", "ui-panel", Layout.Centre(1300, 880).Moved(0, -24));
        panel.AddCloseButton().OnClicked += menu.OnCloseRequested;
        panel.Object.Add(new BackNavigationComponent { BackEvent = menu.OnCloseRequested });
        menu._titleText = panel.AddRibbon(width: 800).Label!;
        menu._subtitleText = panel.AddLabel("Subtitle", "", TextStyle.Body.At(0.5f, 0.5f) with { MinSize = 18 }, Layout.TopStrip(70, 60).Moved(0, -78));
        var rows = panel.AddImage("Card", "ui-card", Layout.Fill(40, 156, 40, 40)).AddScrollView("Rows", Layout.Fill(18, 12, 18, 12));
        rows.Content.Object.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 14, Padding = new(0, 4, 0, 4) });
        rows.Content.Object.Add(new SizeFitter { FitsWidth = false });
        menu._craftingBundleScrollViewContent = rows.Content.Object;
        return menu;
    }

    /// <summary>Shows finished texts, no keys.</summary>
    public void SetTitleAndSubtitle(string title, string subtitle) => (_titleText.Text, _subtitleText.Text) = (title, subtitle);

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
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => _rebuildInterface = true);
        _isReady = true;

        // Not before, or the second tap of a quick finger would close the menu that the first has opened.
        await Seconds(_inputBlocker.FadeInDuration);
        Observe(h => _inputBlocker.OnTapped += h, h => _inputBlocker.OnTapped -= h, OnCloseRequested);
    }

    private void OnCloseRequested()
    {
        if (_isClosing)
            return;

        _isClosing = true;
        _purchaseMenuSceneController.CloseMenuAsync().Forget();
    }

    /// <param name="CostList">What one of it costs.</param>
    public readonly record struct PuchaseMenuItem(ID ResultID, ReadOnlyItemCollection CostList);
}
