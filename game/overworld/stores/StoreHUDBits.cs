using System.Globalization;
using System.Numerics;
using Amberlea.HUD;
using Amberlea.Shop;

namespace Amberlea.Overworld;

/// <summary>Counts the player's tokens of a store. When they run low, a button leads to their pack in the shop.</summary>
public sealed class StoreHUDBits : Component
{
    private const int PLENTY = 2;
    private const double SCALE_DURATION = 0.3;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ShopPanelSceneController _shop = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private Label _quantityText = null!;
    private Button _getMoreButton = null!;
    private bool _offersMore;

    public required ID TokenID { get; init; }

    public static StoreHUDBits Build(IPlaced parent, ID tokenID)
    {
        var bits = parent.AddPanel("Tokens", HUDPlaces.StoreTokens).Add(new StoreHUDBits { TokenID = tokenID });
        var counter = bits.AddImage("Counter", "ui-counter", Layout.Fill(42, -4, 0, -4));
        bits.AddImage("Icon", tokenID, Layout.Left(88, 88).About(0.5f, 0.5f).Moved(0, 2)).Object
            .Add(new ViewContextProvider { ContextID = new(tokenID) });
        bits._quantityText = counter.AddLabel("Amount", "", TextStyle.Counter.OneLine(), Layout.Fill(48, 0, 64, 6));
        bits._getMoreButton = counter.AddButton("More", "", ButtonStyle.Of("ui-plus"), Layout.Right(60, 60).About(0.5f, 0.5f).Moved(-8, 2));
        bits._getMoreButton.OnClicked += bits.HandleTokenButtonTapped;
        (bits._getMoreButton.Object.Active, bits._getMoreButton.Transform.LocalScale) = (false, Vector3.Zero);
        return bits;
    }

    protected override void OnStart()
    {
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => Refresh());
        Refresh();
    }

    private void Refresh()
    {
        var tokens = _inventory.GetAmount(TokenID);
        _quantityText.Text = tokens.ToString(CultureInfo.InvariantCulture);
        if (_offersMore == tokens < PLENTY)
            return;

        _offersMore = !_offersMore;
        _getMoreButton.Object.Active = true;
        Tweens.Kill(_getMoreButton.Transform);
        _getMoreButton.ScaleTo(_offersMore ? 1 : 0, SCALE_DURATION, Ease.InOutQuart)
            .OnCompleted(() => _getMoreButton.Object.Active = _offersMore);
    }

    private void HandleTokenButtonTapped()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Change_Scene");
        _shop.OpenMenuAsync(StoreItemSpotListController.GetPackOfTokens(TokenID)).Forget();
    }
}
