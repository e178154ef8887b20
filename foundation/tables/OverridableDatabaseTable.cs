using Engine;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Utilities;

namespace Quillon.Keystrand.Data;

/// <summary>A table of which single records can be replaced for a while. What was replaced or put back stands at the end.</summary>
public sealed class OverridableDatabaseTable<T>(
    DLCDataManager dlcDataManager, AssetLoader assetLoader, AssetStore assets, string addressablePath)
    : DatabaseTable<T>(dlcDataManager, assetLoader, assets, addressablePath)
    where T : class, IDatabaseRecord
{
    private T[]? _originalList;

    public async Task LoadOverrides(IReadOnlyList<T>? overrides, CancellationToken cancellationToken)
    {
        await EnsureAssetLoaded(cancellationToken);
        foreach (var record in overrides ?? [])
        {
            RemoveFirst(record.ID);
            Items.Add(record);
        }
    }

    /// <summary>Brings back the records as they were first loaded; those that only an override had added go.</summary>
    public async Task UnloadOverrides(IReadOnlyList<T>? overrides, CancellationToken cancellationToken)
    {
        await EnsureAssetLoaded(cancellationToken);
        foreach (var record in overrides ?? [])
        {
            RemoveFirst(record.ID);
            if (Array.Find(_originalList!, i => i.ID == record.ID) is { } original)
                Items.Add(original);
        }
    }

    protected override async Task EnsureAssetLoaded(CancellationToken cancellationToken)
    {
        await base.EnsureAssetLoaded(cancellationToken);
        _originalList ??= [.. Items];
    }

    private void RemoveFirst(string id)
    {
        if (GetItemSynchronous(id) is { } record)
            Items.Remove(record);
    }
}
