namespace Quillon.Extensions.Managers;

/// <summary>A bundle that can be loaded, and what is known of it.</summary>
public sealed class AssetBundleDefinition(
    string bundleID, string? bundleHash, uint bundleCRC, string assetURL, bool autoLoadOnStartup, bool autoUnloadAfterUse)
{
    /// <summary>In small letters.</summary>
    public string BundleID { get; } = bundleID.ToLowerInvariant();

    /// <summary>Its version; bundles without one are fetched anew each time.</summary>
    public string? BundleHash { get; } = bundleHash;

    /// <summary>0 when nothing is checked.</summary>
    public uint BundleCRC { get; } = bundleCRC;

    /// <summary>A packaged file, or an address.</summary>
    public string AssetURL { get; internal set; } = assetURL;

    public bool AutoLoadOnStartup { get; } = autoLoadOnStartup;

    /// <summary>Given up as soon as an asset was taken from it.</summary>
    public bool AutoUnloadAfterUse { get; internal set; } = autoUnloadAfterUse;

    /// <summary>How many want it to stay loaded.</summary>
    public int ReferenceCount { get; internal set; }

    public AssetBundle? Bundle { get; internal set; }
}
