/*
 * Keeps at most one offer alive, in a cycle of token on the table, answer, cooldown and next
 * token. Grid changes, a loaded hive scene, a new player level and the end of the cooldown lead to
 * TryGenerateOffer, which does nothing while an offer or a cooldown exists. A tap on the token
 * opens the dialog, whose view calls OfferAccepted or OfferDeclined; once either ends the offer,
 * the cooldown starts. Token and cooldown are kept in the saved model.
 */
using Amberlea.Levels;
using Amberlea.Services;
using Amberlea.Shop;
using Quillon.Extensions;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Hive;

/// <summary>Lays a parcel on the merge table when one more piece would make a merge, and sells that piece.</summary>
public sealed class MergeGridOfferController(
    MergeTableOfferModel model,
    MergeGridController table,
    ModalDialogController modalDialogController,
    MergeTableOfferModalDialogSceneController offerDialog,
    HiveSceneController hiveSceneController,
    DataStore dataStore,
    Timer.Factory timerFactory,
    Timer.ExistingFactory existingTimerFactory,
    HiveManager hiveManager,
    IRestartCancellationTokenProvider restart,
    MilestoneManager milestoneManager,
    ShopPrompt shopPrompt,
    AnalyticsManager analyticsManager,
    IRewardedAdController rewardedAdController,
    RewardVideoABTestController rewardVideoABTestController,
    IWaits waits) : IGameInitialisationCompleteListener
{
    private const int MIN_PLAYER_LEVEL = 5;
    private const double COOLDOWN_DURATION = 7200;
    private const int ONE_SHORT_OF_THREE = 2;
    private const int ONE_SHORT_OF_FIVE = 4;

    private bool _isRefreshPending;

    public MergeTableOfferModel Model => model;

    /// <summary>The token that lies on the table.</summary>
    public ID? CurrentMergeTableOffer
    {
        get => model.CurrentMergeTableOffer;
        private set => model.CurrentMergeTableOffer = value;
    }

    /// <summary>
    /// The setter puts the timer's model into the save along with the field, so null clears both.
    /// </summary>
    public Timer? CooldownTimer
    {
        get;
        private set => (field, model.OfferTimerCooldown) = (value, value?.Model);
    }

    /// <summary>Each token, and what it sells.</summary>
    public IReadOnlyDictionary<ID, ID> MergeTableOfferLookup => Data.OfferLookup;

    private MergeGridOfferData Data => dataStore.Get<MergeGridOfferData>().Get(MergeHelper.MERGE_TABLE_OFFERS_DATA_ID);

    public void OnGameInitialisationCompleted() => InitialiseAsync().Forget();

    public void TryGenerateOffer()
    {
        if (CurrentMergeTableOffer is not null || CooldownTimer is not null || milestoneManager.PlayerLevel < MIN_PLAYER_LEVEL)
            return;

        // Groups the tokens by how many of the sold item lie on the table. A count of four is
        // served before a count of two; a count that no token has gives an empty group.
        var byCount = MergeTableOfferLookup.Where(offer => IsWorthOffering(offer.Value))
            .ToLookup(o => table.GetItemCount(o.Value), o => o.Key);
        if ((byCount[ONE_SHORT_OF_FIVE].RandomItem() ?? byCount[ONE_SHORT_OF_THREE].RandomItem()) is not { } token)
            return;
        // A result above zero counts as a failure to place the token, so no offer is recorded and
        // a later trigger tries again.
        if (table.AddItems(token, count: 1, MergeGridItemOrigin.BUNDLE) > 0)
            return;

        CurrentMergeTableOffer = token;
        analyticsManager.LogEvent("MergeTableOfferGenerated");
        if (rewardVideoABTestController.CanShowAds())
            VideoRewardButton.PreloadAsync(rewardedAdController).Forget();
    }

    public void ShowOfferDialog(ID token)
    {
        var offered = MergeTableOfferLookup[token];
        if (PriceOf(offered) == 0)
            throw new InvalidOperationException($"Attempted to spawn merge grid offer for {offered} which has an HC cost of zero!");

        modalDialogController.Enqueue(new MergeTableOfferModalDialog(
            "MERGE_TABLE_OFFER_TITLE", "MERGE_TABLE_OFFER_DESCRIPTION", offerDialog, PriceOf(offered), offered)
        {
            // While it waits behind others, the parcel may be sold or give way to a dearer one.
            IsOver = () => CurrentMergeTableOffer != token,
        });
    }

    public void OfferAccepted(bool rewardGrantedByAd)
    {
        // Without a current offer nothing is paid or given, so a second answer to the same offer
        // has no effect.
        if (CurrentMergeTableOffer is not { } token)
            return;

        var offered = MergeTableOfferLookup[token];
        if (!rewardGrantedByAd && !shopPrompt.TryPayAmber(PriceOf(offered), "MergeTableOffer"))
            return;

        // The token goes first, which frees its cell for the sold piece.
        EndOffer("MergeTableOfferAccepted");
        table.AddItems(offered, count: 1, MergeGridItemOrigin.BUNDLE);
    }

    public void OfferDeclined()
    {
        if (CurrentMergeTableOffer is not null)
            EndOffer("MergeTableOfferDeclined");
    }

    private async Task InitialiseAsync()
    {
        await hiveManager.InitialiseAsync();
        // The cooldown has to be back before the handlers are attached, or one of them could lay a
        // token while it still runs.
        CooldownTimer = existingTimerFactory.Resume(model.OfferTimerCooldown, OnCooldownTimerCompleted);
        table.OnGridChanged += _ => RefreshNextFrameAsync().Forget();
        table.OnMergeTableOfferTapped += cell => ShowOfferDialog(table.AllGridItems[cell]);
        hiveSceneController.OnSceneLoaded += TryGenerateOffer;
        milestoneManager.OnPlayerLevelChanged += (_, _) => TryGenerateOffer();
    }

    /// <summary>Not at once: the table is in the middle of telling its change, and a bundle brings several in one frame.</summary>
    private async Task RefreshNextFrameAsync()
    {
        if (_isRefreshPending)
            return;

        _isRefreshPending = true;
        await waits.NextFrame(restart.CancellationToken);
        // An offer withdrawn here starts no cooldown, so another token may take its place at once.
        if (CurrentMergeTableOffer is { } token && !IsStillWanted(token))
            RemoveExistingOffer();
        TryGenerateOffer();
        // Lowered last, so grid changes raised during the removal or the new offer above start no
        // further refresh.
        _isRefreshPending = false;
    }

    /// <summary>
    /// Two or four pieces keep the offer; one or three end it. A token that the data no longer
    /// lists counts as unwanted too.
    /// </summary>
    private bool IsStillWanted(ID token) =>
        MergeTableOfferLookup.TryGetValue(token, out var offered) && table.GetItemCount(offered) is ONE_SHORT_OF_THREE or ONE_SHORT_OF_FIVE;

    /// <summary>Not what a waiting bundle brings anyway, nor what the player has merged further already.</summary>
    private bool IsWorthOffering(ID itemID) =>
        !(Data.BundleLookup.TryGetValue(itemID, out var bundleID)
        && hiveManager.ProcessedItemBundleDataList.Any(b => b.BundleID == bundleID))
        && !(dataStore.Get<ItemData>().Get(itemID).MergeResultID is { } next && table.GetItemCount(next) > 0);

    /// <summary>
    /// Rounds up, so a cost of 0.2 asks for 1 amber.
    /// </summary>
    private int PriceOf(ID itemID) => (int)MathF.Ceiling(dataStore.Get<ItemData>().Get(itemID).HCCost);

    private void EndOffer(string analyticsEvent)
    {
        // The new cooldown is in place before the token is removed, so that no trigger set off by
        // the removal can lay another one.
        CooldownTimer?.Stop();
        CooldownTimer = timerFactory.Create(COOLDOWN_DURATION, OnCooldownTimerCompleted);
        RemoveExistingOffer();
        analyticsManager.LogEvent(analyticsEvent);
    }

    private void RemoveExistingOffer()
    {
        // Copied to a list first, because RemoveItem changes the table that is being searched.
        foreach (var (cell, _) in table.AllGridItems.Where(entry => entry.Value == CurrentMergeTableOffer).ToList())
            table.RemoveItem(cell);
        CurrentMergeTableOffer = null;
    }

    private void OnCooldownTimerCompleted()
    {
        // Cleared first, since TryGenerateOffer gives up while a timer is set.
        CooldownTimer = null;
        TryGenerateOffer();
    }
}
