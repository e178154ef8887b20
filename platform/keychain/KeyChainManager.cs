using Engine;

namespace Hubline;

/// <summary>Under which names the id stands in the key chain; a setting of the build.</summary>
public sealed record KeyChainAccessGroupData(string UserIDKey, string GeneratedKeyChainAccessGroup, string GeneratedKeyChainService);

/// <summary>The key chain of the device. This one stands for devices without any.</summary>
public class KeyChain
{
    public virtual void SetService(string service) => LogAbsence();

    public virtual string? GetKeyChainValue(string key, string accessGroup)
    {
        LogAbsence();
        return null;
    }

    public virtual void SetKeyChainValue(string key, string value, string accessGroup) => LogAbsence();

    public virtual void DeleteKeyChainValue(string key, string accessGroup) => LogAbsence();

    private static void LogAbsence() => Log.Info("Keychain not available on this platform");
}

/// <summary>
/// Keeps the id of the guest account in the key chain, where it outlives the game's own files. Without an access group it keeps nothing.
/// </summary>
public sealed class KeyChainManager
{
    private readonly KeyChain _keyChain;
    private readonly KeyChainAccessGroupData? _group;

    public KeyChainManager(KeyChain keyChain, KeyChainAccessGroupData? keyChainAccessGroupData = null)
    {
        (_keyChain, _group) = (keyChain, keyChainAccessGroupData);
        if (_group is not null)
            _keyChain.SetService(_group.GeneratedKeyChainService);
    }

    public bool HasKeyChainAccessGroup => _group is not null;

    public string? GetKeyChainAccessGroup() => _group?.GeneratedKeyChainAccessGroup;

    public string? GetUserID() => _group is null ? null : _keyChain.GetKeyChainValue(_group.UserIDKey, _group.GeneratedKeyChainAccessGroup);

    public void StoreUserID(string userID)
    {
        if (_group is not null)
            _keyChain.SetKeyChainValue(_group.UserIDKey, userID, _group.GeneratedKeyChainAccessGroup);
    }

    public void ClearUserID()
    {
        if (_group is not null)
            _keyChain.DeleteKeyChainValue(_group.UserIDKey, _group.GeneratedKeyChainAccessGroup);
    }

    public bool HasUserIDStored() => !string.IsNullOrEmpty(GetUserID());
}
