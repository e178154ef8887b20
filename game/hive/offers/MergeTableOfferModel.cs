namespace Amberlea.Hive;

/// <summary>What the save keeps of the offers on the merge table.</summary>
[SavedObject]
public sealed class MergeTableOfferModel
{
    [Saved] public TimerBaseModel? OfferTimerCooldown { get; set; }

    /// <summary>The token that lies on the table.</summary>
    [Saved] public ID? CurrentMergeTableOffer { get; set; }

    public void Clear() => (OfferTimerCooldown, CurrentMergeTableOffer) = (null, null);
}
