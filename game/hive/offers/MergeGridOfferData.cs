namespace Amberlea.Hive;

/// <summary>The parcels that now and then lie on the merge table.</summary>
/// <param name="OfferLookup">The parcel, and what it sells.</param>
/// <param name="BundleLookup">What is sold, and the bundle that brings it too.</param>
public sealed record MergeGridOfferData(
    ID ID,
    IReadOnlyDictionary<ID, ID> OfferLookup,
    IReadOnlyDictionary<ID, ID> BundleLookup) : BaseData(ID);
