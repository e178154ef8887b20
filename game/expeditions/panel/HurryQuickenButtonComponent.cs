/*
 * Puts four ways of shortening an expedition's timer into one footer: an advert, a tailwind,
 * amber, and a free button when the price has fallen to 0. Build makes the buttons and must be
 * followed by Setup, which binds the expedition. From then on OnFrame compares the timer's price
 * with the one last shown, and a new price or a changed inventory leads to RefreshButtons. The
 * click handlers read RunningTimer anew, so once the time is over they change nothing; shortened
 * time reaches the buttons through the next price check.
 */
using Amberlea.Services;
using Amberlea.Shop;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Expeditions;

/// <summary>
/// Brings the bees home sooner: at once for amber, or for nothing in the last seconds, by half an hour with a tailwind, or
/// by a quarter with an advert.
/// </summary>
public sealed class HurryQuickenButtonComponent : Component
{
    private const string HURRY_SOUND = "event:/SFX/BasicUI/Button_Hurry";

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly ShopPrompt _shopPrompt = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private AmberButton _hurryPayButton = null!;
    private Button _hurryFreeButton = null!;
    private SceneObject _quickenPlace = null!;
    private ConfirmationButton _quickenButton = null!;
    private VideoRewardButton _adQuickenButton = null!;
    private Expedition? _expedition;
    /// <summary>
    /// Starts at -1, so that the first price differs from it even when it is 0 and RefreshButtons
    /// runs.
    /// </summary>
    private int _currentHurryHCCost = -1;

    /// <summary>Nothing once the time is over.</summary>
    private Timer? RunningTimer => _expedition?.Timer is { IsComplete: false } timer ? timer : null;

    public static HurryQuickenButtonComponent Build(SceneObject footer)
    {
        var hurry = footer.Add<HurryQuickenButtonComponent>();
        var place = Layout.Centre(400, 114);
        footer.Add(new LineLayout { Spacing = 30, Align = new(0.5f) });

        hurry._adQuickenButton = VideoRewardButton.Build(footer, placement: "ExpeditionQuicken", place, key: "EXPEDITION_AD_QUICKEN");
        hurry._adQuickenButton.OnRewarded += hurry.HandleVideoReward;
        hurry._quickenPlace = footer.AddPanel("QuickenPlace", place);
        var quicken = hurry._quickenButton = hurry._quickenPlace.AddTextButton<ConfirmationButton>(
            "Quicken", "EXPEDITION_QUICKEN", ButtonStyle.Secondary, Layout.Fill());
        // The item's picture takes 88 + 32 = 120 from the right edge, so the label stops at 126.
        quicken.Label!.Rect.Apply(Layout.Fill(30, 6, 126, 14));
        var cost = MonetizationManager.QUICKEN_EXPEDITION_COST;
        quicken.AddImage("Item", cost.ItemID, Layout.Right(88, 88).Moved(-32, 6))
            .AddLabel("Amount", $"{cost.Amount}", TextStyle.Amount.At(1, 0));
        quicken.OnClicked += hurry.QuickenExpedition;

        hurry._hurryPayButton = AmberButton.Build(footer, "Hurry", "EXPEDITION_HURRY", place);
        hurry._hurryPayButton.Button.OnClicked += hurry.HurryExpedition;
        hurry._hurryFreeButton = footer.AddTextButton("HurryFree", "EXPEDITION_HURRY_FREE", ButtonStyle.Primary, place);
        hurry._hurryFreeButton.OnClicked += hurry.HurryExpedition;
        // RefreshButtons reads whether _quickenPlace is active, so it has to begin inactive: a
        // player without a tailwind then sees no empty place.
        hurry._quickenPlace.Active = hurry._hurryPayButton.Object.Active = hurry._hurryFreeButton.Object.Active = false;
        return hurry;
    }

    public void Setup(Expedition expedition)
    {
        _expedition = expedition;
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => RefreshButtons());
        FollowPrice();
        // Needs the price that FollowPrice has just set; it is still -1 if the timer has run out,
        // and no advert is offered. The choice is made only here, so spending the last tailwind
        // later doesn't bring the advert in.
        _adQuickenButton.Offer(_currentHurryHCCost > 0 && _expeditionManager.ExpeditionAdCooldownTimer is null
            && !_inventory.HasAmount(MonetizationManager.QUICKEN_EXPEDITION_COST));
    }

    /// <summary>The player may be about to call the bees home, and the result's own button comes to the same place.</summary>
    public void IgnoreLateTaps() => Object.Runtime.Input.IgnoreTapsOn(_hurryFreeButton);

    protected override void OnFrame(float delta) => FollowPrice();

    private static int PriceOf(Timer timer) => MonetizationManager.GetHurryHCCostForNormalCooldown(timer.SecondsRemaining);

    private void FollowPrice()
    {
        if (RunningTimer is not { } timer || PriceOf(timer) == _currentHurryHCCost)
            return;

        _currentHurryHCCost = PriceOf(timer);
        RefreshButtons();
    }

    private void RefreshButtons()
    {
        var price = _currentHurryHCCost;
        _hurryPayButton.ShowPrice(price, canAfford: _inventory.HasAmount(CurrencyType.HC, price));
        _hurryPayButton.Object.Active = price > 0;
        _hurryFreeButton.Object.Active = price == 0;

        // The last tailwind leaves its place free, or the button for amber would come up under the pointer of who goes on clicking.
        var hasTailwind = _quickenButton.Object.Active = _inventory.HasAmount(MonetizationManager.QUICKEN_EXPEDITION_COST);
        // Spending the last tailwind makes hasTailwind false while the place is still active, so
        // it stays, empty. At price 0 it closes, and without a tailwind it doesn't open again.
        _quickenPlace.Active = price > 0 && (hasTailwind || _quickenPlace.Active);
    }

    private void HurryExpedition()
    {
        if (RunningTimer is not { } timer)
            return;

        var expedition = new EventParameter("ExpeditionID", _expedition!.ExpeditionID.Value);
        // Both hurry buttons end here. The price is worked out at the click and not taken from
        // _currentHurryHCCost, and a refused payment leaves timer and result untouched.
        if (!_shopPrompt.TryPayAmber(PriceOf(timer), "HurryExpedition", [expedition]))
            return;

        _audioController.FireAndForget(HURRY_SOUND);
        timer.HurryTimerFully();

        // Nobody should pay for a failure.
        _expedition.WasSuccessful = true;
    }

    private void QuickenExpedition()
    {
        if (RunningTimer is not { } timer || !_inventory.HasAmount(MonetizationManager.QUICKEN_EXPEDITION_COST))
            return;

        _audioController.FireAndForget(HURRY_SOUND);
        _inventory.RemoveAmount(MonetizationManager.QUICKEN_EXPEDITION_COST);
        timer.HurryTimeByAmount(MonetizationManager.QUICKEN_EXPEDITION_TIMESKIP);
    }

    /// <summary>What was watched counts, even if the panel has closed meanwhile.</summary>
    private void HandleVideoReward()
    {
        // The cooldown starts before any check, so it runs even when the panel is gone or the time
        // is over. Only the button needs the panel; the timer is shortened without it.
        _expeditionManager.StartExpeditionAdCooldownTimer();
        if (!IsGone)
            _adQuickenButton.Offer(isOffered: false);
        if (RunningTimer is not { } timer)
            return;

        _audioController.FireAndForget(HURRY_SOUND);
        timer.HurryTimeByAmount(MonetizationManager.AD_QUICKEN_EXPEDITION_TIMESKIP);
    }
}
