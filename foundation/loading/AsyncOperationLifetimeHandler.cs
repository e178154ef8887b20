using Engine;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.Utilities;

/// <summary>What giving a load back means.</summary>
public enum AddressableReleaseType
{
    Asset = 0,

    /// <summary>The object that was made from it goes too.</summary>
    Instance = 1,
}

/// <summary>When a load is given back.</summary>
public enum AsyncOperationHandleLifetime
{
    WhenDestroyed = 0,
    WhenDisabled = 1,
    Manual = 2,
}

/// <summary>Holds a load for its object and gives it back in time.</summary>
public sealed class AsyncOperationLifetimeHandler : Component
{
    private AssetHandle? _handle;
    private AddressableReleaseType _addressableReleaseType;

    public AsyncOperationHandleLifetime Lifetime { get; set; }

    public void SetHandle(AssetHandle handle, AddressableReleaseType addressableReleaseType = AddressableReleaseType.Asset) =>
        (_handle, _addressableReleaseType) = (handle, addressableReleaseType);

    public void Release()
    {
        CLog.LogFormat("Releasing AsyncOperationHandle for object: {0} - handle is valid: {1}", Object.Name, _handle is { IsValid: true });
        _handle?.Dispose();
        if (_addressableReleaseType == AddressableReleaseType.Instance)
            Object.Destroy();
    }

    protected override void OnSwitchedOff()
    {
        if (Lifetime == AsyncOperationHandleLifetime.WhenDisabled)
            Release();
    }

    protected override void OnDestroyed()
    {
        if (Lifetime == AsyncOperationHandleLifetime.WhenDestroyed)
            Release();
    }
}
