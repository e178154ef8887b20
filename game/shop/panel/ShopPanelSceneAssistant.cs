using System.Numerics;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.Services;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Shop;

/// <summary>Odile at her packing table, and beside her the shelf with what there is to take. It is stocked once, when it opens.</summary>
public sealed class ShopPanelSceneAssistant : SceneAssistant
{
    private const int MIN_LEVEL_FOR_COUPON = 6;

    /// <summary>What the margins would leave between the posy and the card that it stands on.</summary>
    private const float POSY_GAP = 13;

    [Inject] private readonly ShopCatalogue _catalogue = null!;
    [Inject] private readonly ShopPackFeatureCard.Factory _featuredCards = null!;
    [Inject] private readonly ShopCard.Factory _smallCards = null!;
    [Inject] private readonly ShopTallCard.Factory _tallCards = null!;
    [Inject] private readonly MilestoneManager _milestones = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly CouponModalDialogSceneController _couponDialog = null!;
    [Inject] private readonly SupportDeskConfigSettings _supportSettings = null!;
    [Inject] private readonly AudioController _audio = null!;
    private readonly Dictionary<ID, ShopCard> _cards = [];
    private PanelFrame _frame = null!;
    private SkeletonImage _odile = null!;
    private ScrollView _scrollView = null!;
    private Group _emptyNotice = null!;
    private Button _couponButton = null!;

    internal SceneObject Shelf => _scrollView.Content.Object;

    public static ShopPanelSceneAssistant Build(Canvas canvas)
    {
        var shop = canvas.Object.Add<ShopPanelSceneAssistant>();
        shop._frame = PanelFrame.Build(canvas, "SHOP_TITLE", width: 1790, height: 930);
        shop._frame.OpensAtStart = false;
        var room = shop._frame.Paper.AddImage("Room", "shop-room", Layout.Fill(30, 30, 30, 38));
        room.Object.SiblingIndex = 0;
        ItemCounter.Build(room, "Amber", Layout.TopRight(250, 66).Moved(-60, -18));
        shop.BuildPackingTable(room.AddPanel("Corner", Layout.LeftStrip(500)));
        shop.BuildShelf(room.AddPanel("Shelf", Layout.Fill(510, 96, 0, 104)));
        return shop;
    }

    /// <summary>Stocks the shelf and slides in.</summary>
    /// <param name="id">The pack whose card is to be in the middle.</param>
    public async Task SetupAsync(ID? id)
    {
        await Await(_catalogue.InitialiseAsync());
        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        _frame.OnCloseRequested += HandleCloseRequested;
        _couponButton.OnClicked += RedeemCoupon;
        ShowCouponButton();
        Observe<MilestoneManager.OnPlayerLevelChangedHandler>(
            h => _milestones.OnPlayerLevelChanged += h, h => _milestones.OnPlayerLevelChanged -= h, (_, _) => ShowCouponButton());
        _odile.Show(Object.Runtime.Skeletons.Find("friend"), skin: "HC_CHARACTER");
        _odile.Skeleton!.Play("Idle", loop: true);

        CreateCards();
        if (id is not null && _cards.TryGetValue(id, out var wanted))
            FocusScrollViewOnItem((UiRect)wanted.Transform);
        await _frame.AnimateInAsync();
    }

    private void BuildPackingTable(SceneObject corner)
    {
        corner.AddSpeechBubble("SHOP_GREETING", Layout.Top(440, 180).Moved(10, -50), tailX: -130);
        _odile = corner.AddPanel("Odile", Layout.Bottom(0, 0).Moved(10, 232)).Add<SkeletonImage>();
        corner.AddImage("Table", "shop-table", Layout.Bottom(0, 0).Moved(10, 8));
        _couponButton = corner.AddTextButton("Coupon", "SHOP_COUPON", ButtonStyle.Secondary, Layout.Bottom(340, 80).Moved(10, 70));
    }

    private void BuildShelf(SceneObject shelf)
    {
        _emptyNotice = shelf.AddPanel("Empty", Layout.Fill()).Add(new Group { Alpha = 0, TakesTaps = false });
        _emptyNotice.AddImage("Things", "shop-empty", Layout.Bottom(0, 0));
        _emptyNotice.AddText("Notice", "SHOP_EMPTY", TextStyle.Notice, Layout.Centre(620, 120).Moved(0, 60));

        _scrollView = shelf.AddScrollRow("Cards", padding: new(20, 0, 20, 0));
        Shelf.Get<LineLayout>()!.Align = Vector2.Zero;
        shelf.AddImage("Post", "shop-post", Layout.BottomLeft(0, 0).Moved(-18, -90)).TakesTaps = false;
    }

    private void CreateCards()
    {
        var packs = _catalogue.GetAvailablePacks();
        foreach (var pack in packs[ShopCardGroup.Featured])
            Keep(_featuredCards.Create(pack)).Object.SiblingIndex = 0;
        foreach (var pair in packs[ShopCardGroup.Small].Chunk(2))
            Stack(pair);
        foreach (var pack in packs[ShopCardGroup.Tall])
            Keep(_tallCards.Create(pack));
        _emptyNotice.Alpha = _cards.Count == 0 ? 1 : 0;
    }

    private void Stack(ShopPackData[] smallPacks)
    {
        var stack = Shelf.AddPanel("Stack", Layout.Centre(0, 0));
        stack.Add(new LineLayout { IsColumn = true, Align = new(0.5f, 0), Spacing = smallPacks.Length == 1 ? -POSY_GAP : 0 });
        stack.Add<SizeFitter>();
        if (smallPacks.Length == 1)
            stack.AddImage("Posy", "shop-posy", Layout.Centre(0, 0)).TakesTaps = false;
        foreach (var pack in smallPacks)
            Keep(_smallCards.Create(pack)).Object.SetParent(stack, keepPlace: false);
    }

    private ShopCard Keep(ShopCard card)
    {
        _cards.Add(card.SkuID, card);
        card.OnTaken += () => CheerAsync().Forget();
        card.OnCardDestroyed += sku =>
        {
            _cards.Remove(sku);
            if (_cards.Count == 0)
                _emptyNotice.FadeTo(1, 0.4).After(0.3);
        };
        return card;
    }

    private async Task CheerAsync()
    {
        await Await(_odile.Skeleton!.Play("Happy").WaitAsync(Destroyed));
        _odile.Skeleton.Play("Idle", loop: true);
    }

    private void FocusScrollViewOnItem(UiRect card)
    {
        var (content, viewport) = (_scrollView.Content.WorldRect, _scrollView.Viewport.WorldRect);
        var way = content.Size.X - viewport.Size.X;
        if (way <= 0)
            return;

        var share = (card.WorldRect.Centre.X - content.X - (viewport.Size.X / 2)) / way;
        _scrollView.NormalisedPosition = _scrollView.NormalisedPosition with { X = Math.Clamp(share, 0, 1) };
    }

    /// <summary>Where nobody keeps a desk, nobody gives out codes.</summary>
    private void ShowCouponButton() =>
        _couponButton.Object.Active = _supportSettings.HasDesk && _milestones.PlayerLevel >= MIN_LEVEL_FOR_COUPON;

    private void RedeemCoupon()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Special");
        _dialogs.Enqueue(new CouponModalDialog(_couponDialog));
    }

    private void HandleCloseRequested()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
    }
}
