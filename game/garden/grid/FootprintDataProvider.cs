/*
 * Maps an item ID to the record of the cells that the item covers, in two steps. The item's
 * inventory category decides which data table names its footprint, and that name is then looked up
 * among the FootprintData records. Both the category lookup and the tables must have loaded, so
 * InitialiseAsync has to be awaited before TryGet or Get is called.
 */
using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Garden;

/// <summary>Finds the footprint of an item before it stands in the garden. Wait for <see cref="InitialiseAsync"/> first.</summary>
public sealed class FootprintDataProvider(DataStore dataStore, InventoryCategoryLookup inventoryCategoryLookup, IWaits waits)
{
    public Task InitialiseAsync() => waits.All(dataStore.InitialisationAwaiter, inventoryCategoryLookup.InitialisationAwaiter);

    /// <param name="rotationDirection">Matters only for decorations.</param>
    /// <returns>False if the item names a footprint that has no record.</returns>
    public bool TryGet(ID id, [MaybeNullWhen(false)] out FootprintData footprintData, RotationDirection rotationDirection = default)
    {
        if (string.IsNullOrEmpty(id?.Value))
            throw new ArgumentNullException(
                nameof(id), $"{nameof(FootprintDataProvider)}: Received {(id?.Value is null ? "null" : "empty")} id!");

        // False comes from this last lookup alone. A decoration without a footprint for the
        // direction throws in FootprintIDOf before it gets here.
        return dataStore.Get<FootprintData>().TryGet(FootprintIDOf(id, rotationDirection), out footprintData);
    }

    public FootprintData Get(ID id, RotationDirection rotationDirection = default) => TryGet(id, out var footprintData, rotationDirection)
        ? footprintData
        : throw new InvalidOperationException($"Unable to provide {nameof(FootprintData)} for id: {id}");

    /// <summary>
    /// A flower that names no footprint covers one cell. Categories without a case of their own are
    /// looked up as mines.
    /// </summary>
    private ID FootprintIDOf(ID id, RotationDirection direction) => inventoryCategoryLookup[id] switch
    {
        InventoryCategoryType.Decoration =>
            dataStore.Get<DecorationData>().Get(id).TryGetFootprintID(RotationDirectionHelper.GetRotationDirectionSuffix(id, direction))
            ?? throw new InvalidOperationException($"Unable to determine footprint for decoration: {id}"),
        InventoryCategoryType.Tree => dataStore.Get<TreeData>().Get(id).FootprintID,
        InventoryCategoryType.Flower => dataStore.Get<FlowerData>().Get(id).FootprintID ?? FootprintHelper.ONE_CELL_FOOTPRINT_ID,
        _ => dataStore.Get<MineData>().Get(id).FootprintID,
    };
}
