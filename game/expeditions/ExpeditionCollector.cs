using Amberlea.Cutscenes;
using Amberlea.Overworld;

namespace Amberlea.Expeditions;

/// <summary>
/// Collects an expedition for the panel, and hands over to the map if it brought something to see there: lifted fog, a discovery, a
/// rebuilt house or a site's new level.
/// </summary>
public sealed class ExpeditionCollector(
    OverworldManager overworld,
    OverworldSceneController map,
    CutsceneSceneController cutscenes,
    ModalDialogController dialogs,
    DataStore dataStore,
    InventoryCategoryLookup categories,
    IRestartCancellationTokenProvider restart,
    IWaits waits)
{
    /// <summary>Pays at once. Ends when the story's cutscene is over and the map has been asked for its sequence.</summary>
    public async Task CollectAsync(Expedition expedition)
    {
        // What the rewards bring, a new level or a new bee, waits for its turn.
        using var stash = dialogs.CreateDialogStashScope(new object());
        ForgetCutscene();
        var news = FindNews(expedition.RewardItems);
        var hasCutscene = expedition is ExpeditionStory { CompleteCutscene: not null };
        Pay(expedition, showsSequence: hasCutscene || news.IsShown);

        // A site has forgotten its success by now.
        if (!expedition.WasSuccessful)
            return;

        if (hasCutscene)
            await WaitForCutsceneAsync(expedition);
        HandOver(expedition, news);
    }

    internal static bool IsDiscovery(ID itemID) => itemID.Value.Contains("DISCOVERY", StringComparison.Ordinal);

    private News FindNews(ReadOnlyItemCollection rewards)
    {
        var news = default(News);
        foreach (var itemID in rewards.Select(reward => reward.ItemID))
        {
            var category = categories[itemID];
            if (category is InventoryCategoryType.Recipe or InventoryCategoryType.Bee)
            {
                news = news with { IsShown = true };
            }
            else if (category == InventoryCategoryType.UpgradeToken)
            {
                var type = dataStore.Get<UpgradeTokenData>().Get(itemID).UpgradeSequenceType;
                var isShown = type is UpgradeSequenceType.CLEARFOG or UpgradeSequenceType.OVERWORLD_REBUILD
                    or UpgradeSequenceType.RECIPEGROUP;
                news = news with { Upgrade = itemID, UpgradeType = type, IsShown = news.IsShown || isShown };
            }
            else if (IsDiscovery(itemID))
            {
                return news with { HasDiscovery = true, IsShown = true };
            }
        }

        return news;
    }

    private void Pay(Expedition expedition, bool showsSequence)
    {
        if (expedition is not ExpeditionSite { RunsToNextLevel: 1 } site)
        {
            expedition.MarkMissionCompleteAndRewardPlayer(showsSequence);
            return;
        }

        // The map has to know before the level rises, or the site would show its new look at once.
        overworld.AutoPanAnimationPlaying = true;
        overworld.SiteUpgradedAnimationPlayingID = site.LocationID.Value;
        site.MarkMissionCompleteAndRewardPlayer(showsSequenceOnCollect: true);
        Play(() => overworld.SetSiteUpgradedForAnimation(site.LocationID));
    }

    private async Task WaitForCutsceneAsync(Expedition expedition)
    {
        overworld.AutoPanAnimationPlaying = true;
        overworld.DiscoverAnimationCutscene = true;
        overworld.DiscoverAnimationCutsceneExpeditionID = expedition.ExpeditionID;
        await waits.NextFrame(restart.CancellationToken);
        await waits.Until(() => !cutscenes.IsLoadingOrLoaded, restart.CancellationToken);
        overworld.AutoPanAnimationPlaying = false;
    }

    private void HandOver(Expedition expedition, News news)
    {
        var place = expedition.LocationID;
        if (news.UpgradeType == UpgradeSequenceType.OVERWORLD_REBUILD)
            (overworld.AutoPanAnimationPlaying, overworld.RebuildAnimationPlayingID) = (true, place.Value);

        if (news.HasDiscovery)
        {
            (overworld.AutoPanAnimationPlaying, overworld.DiscoveryAnimationPlayingID) = (true, place.Value);
            Play(() => overworld.SetDiscoverLocationForAnimation(expedition.ExpeditionID, place));
        }
        else if (news is { Upgrade: { } house, UpgradeType: UpgradeSequenceType.OVERWORLD_REBUILD })
        {
            Play(() => overworld.SetRebuildLocationForAnimation(house, place));
        }
        else if (news is { Upgrade: { } quarter, UpgradeType: UpgradeSequenceType.CLEARFOG })
        {
            // A map that has yet to load must leave the fog where it is.
            overworld.SetFogUnlockTransitionID(quarter.Value);
            Play(() => overworld.UnlockFogSection(quarter.Value, place));
        }
        else if (news.Upgrade is null)
        {
            overworld.DiscoveryAnimationPlayingID = null;
        }
    }

    /// <summary>Holds the dialogs back for a sequence; the map lets them go at its end.</summary>
    private void Play(Action sequence) => OnTheMap(() =>
    {
        dialogs.AddDialogStash(OverworldManager.SEQUENCE_STASH);
        sequence();
    });

    private void OnTheMap(Action action)
    {
        if (map.IsLoaded)
        {
            action();
            return;
        }

        map.OnSceneLoaded += Arrive;
        map.SwitchToSceneAsync().Forget();

        void Arrive()
        {
            map.OnSceneLoaded -= Arrive;
            ForgetCutscene();
            action();
        }
    }

    private void ForgetCutscene() => (overworld.DiscoverAnimationCutscene, overworld.DiscoverAnimationCutsceneExpeditionID) = (false, null);

    /// <summary>What a list of rewards changes in the world.</summary>
    /// <param name="Upgrade">The last of its upgrade tokens.</param>
    /// <param name="IsShown">A sequence or a dialog will tell of it.</param>
    private readonly record struct News(ID? Upgrade, UpgradeSequenceType UpgradeType, bool HasDiscovery, bool IsShown);
}
