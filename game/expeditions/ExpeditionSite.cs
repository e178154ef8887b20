/*
 * Runs a repeatable expedition whose times, costs and rewards follow its current level. The
 * factory sets a site up from the design data, hands it to the manager and registers it as an
 * expedition once it is discovered; until then the site watches the inventory for its token. After
 * a collected run it counts progress, loads the data of the level it now stands at and registers
 * again, ready for the next visit.
 */
using System.Globalization;

namespace Amberlea.Expeditions;

/// <summary>A place that explorers visit again and again. Every collected run, a failed one too, counts towards its next level.</summary>
public sealed class ExpeditionSite(ExpeditionSiteModel model) : Expedition(model)
{
    /// <summary>
    /// Null until Setup has run; IsDiscovered and UpdateExpeditionData depend on it.
    /// </summary>
    private SiteExpeditionData _data = null!;

    public ExpeditionSiteModel Model { get; } = model;

    public ExpeditionSiteProgressionSequenceModel Progression => Model.Progression;

    /// <summary>Counted from 1.</summary>
    public int CurrentLevel => Progression.CurrentElementIndex + 1;

    /// <summary>Nothing at the last level.</summary>
    public int? RunsToNextLevel => Progression.CurrentElementIndex < Progression.LastElementIndex && Progression.IsCurrentElementFinite
        ? Math.Max(1, Progression.CurrentElement.InteractionTarget - Progression.InteractionCount)
        : null;

    /// <summary>Nobody has been there yet.</summary>
    public bool IsPristine => Progression.IsDefault;

    /// <summary>
    /// A site without a token is discovered from the start.
    /// </summary>
    public bool IsDiscovered => _data.RequiredDiscoverTokenID is not { } token || Inventory.HasAny(token);

    public override AttentionLevel GetAttentionLevel() =>
        !IsDiscovered || !CanStartAndCanAfford() ? AttentionLevel.None
        : IsPristine ? AttentionLevel.High
        : AttentionLevel.Low;

    protected override void OnCompleteConfirmed(bool showsSequenceOnCollect)
    {
        // Goes first, while the outcome of the run is still set; the success flags are cleared
        // below.
        base.OnCompleteConfirmed(showsSequenceOnCollect);
        Cleanup();
        (WasSuccessful, WasSuccessfulBonus) = (false, false);
        // Must precede UpdateExpeditionData, which reads the level. If a level asks for 3 runs,
        // the third sets the count back to 0 and raises the index from 0 to 1, so Levels[1] is
        // loaded next.
        Progression.CountSingleInteraction();
        UpdateExpeditionData();
        // The manager knows the site already, so this only announces that it is ready again.
        Manager.Register(this);
    }

    private void Setup(DataStore dataStore)
    {
        _data = dataStore.Get<SiteExpeditionData>().Get(ExpeditionID);
        // The levels come from the design data and must be in place before UpdateExpeditionData
        // asks whether the sequence is finished.
        Progression.SetProgressionElementsAfterLoading(ExpeditionSiteProgressionSequenceModel.CreateProgressionSequence(_data));
        UpdateExpeditionData();
        Resume();
        if (!IsDiscovered)
            Inventory.OnItemChanged += OnItemChanged;
        // Raised when counted runs lift the level; ForceCurrentElementIndexChange doesn't raise
        // it.
        Progression.OnSequenceIndexChanged += () => Analytics.LogEvent(
            "ExpeditionSiteLevelUp",
            [new("ExpeditionID", ExpeditionID.Value), new("NewLevel", CurrentLevel.ToString(CultureInfo.InvariantCulture))]);
    }

    private void UpdateExpeditionData()
    {
        // A site never closes: behind its last level lies the last level again.
        if (Progression.IsFinished)
            Progression.ForceCurrentElementIndexChange(Progression.LastElementIndex);

        // With LEVELS at 3 the index runs from 0 to 2 here; a finished index of 3 has just been
        // set back to 2.
        var level = _data.Levels[Progression.CurrentElementIndex];
        SetFromData(
            _data.Name,
            _data.Description,
            locationID: ExpeditionID,
            level.ExpeditionTime,
            level.BeePower,
            level.BeePowerBonus,
            level.RequiredItems,
            level.RewardItems,
            level.BonusItems,
            ExpeditionType.SITE,
            locationIcon: null);
    }

    private void OnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (itemID != _data.RequiredDiscoverTokenID)
            return;

        // Dropped before registering, so later changes to the token's amount don't announce the
        // site again.
        Inventory.OnItemChanged -= OnItemChanged;
        Manager.Register(this);
    }

    /// <summary>Makes sites known to the manager. One that is discovered is also registered as an expedition.</summary>
    public sealed class Factory(Lazy<ExpeditionManager> expeditionManager, DataStore dataStore)
        : Factory<ExpeditionSiteModel, ExpeditionSite>
    {
        public ExpeditionSite Create(ID expeditionID) => Create(new ExpeditionSiteModel { ExpeditionID = expeditionID });

        public override ExpeditionSite Create(ExpeditionSiteModel argument1)
        {
            var site = base.Create(argument1);
            // Comes before the IsDiscovered check below, which reads the data that Setup loads.
            site.Setup(dataStore);
            expeditionManager.Value.RegisterExpeditionSite(site);
            if (site.IsDiscovered)
                expeditionManager.Value.Register(site);
            return site;
        }
    }
}
