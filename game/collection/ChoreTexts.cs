using Amberlea.Bees;
using Amberlea.Expeditions;
using Quillon.Keystrand.Localisation;
using static Amberlea.Bees.ChoreLocalizationKey;

namespace Amberlea.Collection;

/// <summary>Writes a chore's line from a verb, a noun and what the chore is narrowed to.</summary>
internal sealed class ChoreTexts(ILocalisationProvider localisationProvider, BasicDetailsProvider basicDetailsProvider, DataStore dataStore)
{
    private static readonly Dictionary<ID, (string Verb, string Noun, Detail Detail)> WORDS = new()
    {
        [IDNurtureFlower] = (KeyNuture, KeyFlowers, Detail.Plant),
        [IDHarvestFlower] = (KeyCollect, KeyFlowers, Detail.Plant),
        [IDRefreshFlower] = (KeyRefresh, KeyFlowers, Detail.Plant),
        [IDClearFlower] = (KeyGather, KeyFlowers, Detail.Plant),
        [IDNurtureShrub] = (KeyNuture, KeyShrubs, Detail.Plant),
        [IDHarvestShrub] = (KeyHarvestFrom, KeyShrubs, Detail.Plant),
        [IDNurtureCrop] = (KeyNuture, KeyVegetables, Detail.Plant),
        [IDHavestCrop] = (KeyHarvest, KeyVegetables, Detail.Plant),
        [IDNurtureTree] = (KeyNuture, KeyTrees, Detail.Plant),
        [IDHarvestTree] = (KeyHarvestFrom, KeyTrees, Detail.Plant),
        [IDClearWeed] = (KeyClear, KeyWeeds, Detail.Ignored),
        [IDClearMine] = (KeyClear, KeyMines, Detail.Ignored),
        [IDClearLog] = (KeyClear, KeyLogs, Detail.Ignored),
        [IDClearOvergrowth] = (KeyClear, KeyOvergrowth, Detail.Ignored),
        [IDClearRock] = (KeyClear, KeyRocks, Detail.Ignored),
        [IDCompleteExpedition] = (KeyComplete, KeyExpeditions, Detail.Expedition),
        [IDTravelTime] = (KeyTravelTime, "", Detail.Ignored),
        [IDCompleteResearch] = (KeyComplete, KeyResearch, Detail.Ignored),
        [IDCraftItem] = (KeyCraft, KeyItems, Detail.Recipe),
        [IDMergeItems] = (KeyMerge, KeyItems, Detail.MergedItem),
        [IDPerfectMergeItems] = (KeyPerfectMerge, KeyItems, Detail.Unsupported),
    };

    /// <summary>What a chore's detail names.</summary>
    private enum Detail
    {
        Ignored,
        Plant,
        Expedition,
        Recipe,
        MergedItem,
        Unsupported,
    }

    public string GetLocalisedChoreText(BeeChoreData chore) =>
        LanguageConnectionOperator.GetPolishedConnectedLocalizedContent(Compose(chore), localisationProvider.LanguageCode);

    private static string Highlight(string words) => UIConstants.OPEN_HIGHLIGHT + words + UIConstants.CLOSE_HIGHLIGHT;

    /// <summary>A recipe's name may mark its main word with quotation marks.</summary>
    private static string HighlightQuoted(string text) => text
        .Replace("‘", UIConstants.OPEN_HIGHLIGHT)
        .Replace("「", UIConstants.OPEN_HIGHLIGHT)
        .Replace("’", UIConstants.CLOSE_HIGHLIGHT)
        .Replace("」", UIConstants.CLOSE_HIGHLIGHT);

    private string Compose(BeeChoreData chore)
    {
        var words = WORDS[chore.ChoreID];
        var (verb, noun) = (Localise(words.Verb), Localise(words.Noun));
        if (chore.DetailArg is not { Value.Length: > 0 } detail)
            return $"{verb} {noun}";

        basicDetailsProvider.TryGet(detail, out var item);
        return words.Detail switch
        {
            Detail.Plant when item is not null => $"{verb} {Highlight(Localise(item.Name))}",
            Detail.Plant => $"{verb} {Highlight(Localise(detail))} {noun}",
            Detail.Expedition when dataStore.Get<SiteExpeditionData>().TryGet(detail, out var site) =>
                $"{verb} {Highlight(Localise(site.Name))} {noun}",
            Detail.Expedition => $"{verb} {Localise(detail)} {noun}",
            Detail.Recipe when item is not null => HighlightQuoted($"{verb}: {Localise(item.Name)}"),
            Detail.MergedItem when item is not null => $"{verb} {Highlight(Localise(item.Plural))}",
            Detail.Ignored or Detail.Recipe or Detail.MergedItem => $"{verb} {noun}",
            Detail.Unsupported => "",
        };
    }

    private string Localise(string key) => localisationProvider.GetString(key);
}
