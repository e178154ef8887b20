/*
 * Puts up a button that opens the garden store's order board and shows whether something waits
 * there. Build makes the object and keeps its badge and close mark. OnStart then hooks RefreshUI
 * to changes of the inventory and to the board's loading and unloading. RefreshUI works out the
 * whole look anew from the managers each time, so it keeps no state of its own and may run as
 * often as events come.
 */
using System.Numerics;
using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Overworld;

/// <summary>Opens the garden store's bouquet orders, once the player has held her first sprig. The first time it explains them.</summary>
public sealed class GardenStoreOrderButton : Component
{
    [Inject] private readonly OrderManager _orderManager = null!;
    [Inject] private readonly OrderBoardSceneController _orderBoard = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly TutorialManager _tutorialManager = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly GenericModalDialogSceneController _genericDialog = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private AttentionBadgeUI _attentionBadge = null!;
    private SceneObject _closeMark = null!;

    public static GardenStoreOrderButton Build(IPlaced parent, Layout layout)
    {
        var button = parent.AddTextButton("Bouquets", "BOUQUET_BOARD_TITLE", ButtonStyle.Primary, layout.About(0.5f, 0.5f));
        var orders = button.Object.Add<GardenStoreOrderButton>();
        button.Label!.Rect.Apply(Layout.Fill(112, 6, 28, 14));
        button.AddImage("Icon", "LargeBouquet_NoOutline", Layout.Left(108, 108).Moved(12, 12));
        orders._attentionBadge = AttentionBadgeUI.Build(button, Layout.TopRight(50, 50).Moved(4, 10));
        orders._closeMark = button.AddImage("CloseMark", "icon-close", Layout.TopRight(56, 56).Moved(4, 10)).Object;
        button.OnClicked += orders.DisplayGardenStoreOrderBoard;
        return orders;
    }

    protected override void OnStart()
    {
        // The arguments are ignored, so a change in any category refreshes the button.
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => RefreshUI());
        Observe(h => _orderBoard.OnSceneLoaded += h, h => _orderBoard.OnSceneLoaded -= h, RefreshUI);
        Observe(h => _orderBoard.OnSceneUnloaded += h, h => _orderBoard.OnSceneUnloaded -= h, RefreshUI);
        // The events only tell of later changes, so the first state has to be set by hand.
        RefreshUI();
    }

    private void DisplayGardenStoreOrderBoard()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
        // The task isn't awaited, so the click returns at once. The close mark follows later, when
        // OnSceneLoaded calls RefreshUI.
        _orderBoard.OpenMenuAsync(OrderBoardSceneController.OrderBoardType.GardenStore).Forget();
    }

    private void RefreshUI()
    {
        // While the orders are locked nothing below runs, so the introduction isn't queued and its
        // flag stays unset.
        if (!_orderManager.AreBouquetOrdersUnlocked)
        {
            Transform.LocalScale = Vector3.Zero;
            return;
        }

        // The flag is set as soon as the dialog is queued, not when it is read. Otherwise the next
        // item change would queue it a second time.
        if (!_tutorialManager.ShownBouquetOrderIntroScreen)
        {
            _dialogs.Enqueue(new("INTRO_TO_BOUQUET_ORDERS_TITLE", "INTRO_TO_BOUQUET_ORDERS_BODY", [new("OKAY")], _genericDialog));
            _tutorialManager.ShownBouquetOrderIntroScreen = true;
        }

        // The mark and the badge share the top right corner, so the badge's level is None while
        // the board is loaded.
        _closeMark.Active = _orderBoard.IsLoaded;
        _attentionBadge.SetAttentionBadgeLevel(
            _orderBoard.IsLoaded ? AttentionLevel.None : _orderManager.GetAttentionLevelForBuildingID(BuildingSceneLookup.GARDEN_STORE));
    }
}
