using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;
using Engine;
using Quillon.Extensions;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Utilities;

namespace Quillon.Keystrand.DLC;

/// <summary>One file of the downloaded content.</summary>
public sealed class ManifestItemData
{
    private static readonly string[] OWN_FILES =
    [
        "_manifest.json", "localSaveData.json", "FoundationUserData.json", "MellixUserData.json", "preferences.json", "WorldInstance.json",
        "device.id", "device.id.copy", "cache.key", "cache.key.copy",
    ];

    public string id = "";
    public string file = "";
    public string type = "";

    /// <summary>Without one, whatever arrives is taken, at every start anew.</summary>
    public string? md5 = "";
    public string md5enc = "";

    public string FullPath => $"{file}.{type}";

    /// <summary>Whether the name can stand in the game's folder without leaving it or hiding one of the game's own files.</summary>
    public bool IsSafe => IsSafeName(file, type);

    public static bool IsSafeName(string? file, string? type)
    {
        var name = $"{file}.{type}";
        return !string.IsNullOrEmpty(file) && name.AsSpan().IndexOfAny("/\\:") < 0 && !IsOwnFile(name);
    }

    /// <summary>Whether the game itself keeps something under this name, beside its content.</summary>
    public static bool IsOwnFile(string name) =>
        OWN_FILES.Contains(name, StringComparer.OrdinalIgnoreCase) || name.EndsWith(".save", StringComparison.OrdinalIgnoreCase);

    public override string ToString() => $"{nameof(ManifestItemData)}({id})";
}

/// <summary>A list of records that can be exchanged as a whole.</summary>
public sealed class ItemProvider<T>
{
    public List<T> Items { get; private set; } = [];

    public List<T> GetAllItems() => Items;

    public void SetItems(List<T> items) => Items = items;

    public T GetRandomItem(IRandom random) => Items[random.Below(Items.Count)];
}

/// <summary>
/// Reads content that replaces what is packaged. A file that is damaged counts as missing: the game goes on with what came
/// with it.
/// </summary>
/// <remarks>Downloads wait under names of their own until all are there, so one that breaks off leaves the old content whole.</remarks>
public sealed class DLCDataManager(JsonDataUtility files, EncryptionProvider encryption)
{
    public const string MANIFEST_ASSET_NAME = "_manifest.json";

    public ItemProvider<ManifestItemData> DLCManifestItems { get; } = new();

    public bool IsManifestLoaded { get; private set; }

    /// <summary>The manifest lists files whose names aren't allowed. They are left out.</summary>
    public bool HasRefusedItems { get; private set; }

    /// <returns>Whether there is a manifest.</returns>
    public bool LoadDLCManifest()
    {
        var items = ReadManifest(MANIFEST_ASSET_NAME);
        IsManifestLoaded = items is not null;
        DLCManifestItems.SetItems(items?.FindAll(item => item.IsSafe) ?? []);
        HasRefusedItems = DLCManifestItems.Items.Count < items?.Count;
        return IsManifestLoaded;
    }

    /// <summary>What a manifest lists, with a warning for each name that isn't allowed; nothing if it can't be read.</summary>
    public List<ManifestItemData>? ReadManifest(string assetName)
    {
        var items = Load(assetName, text => JsonHelper.FromJson<ManifestItemData>(encryption.Decrypt(text)))?.FindAll(i => i is not null);
        foreach (var item in items?.FindAll(item => !item.IsSafe) ?? [])
            CLog.LogWarning($"The content file \"{item.FullPath}\" is refused: its name isn't allowed.");
        return items;
    }

    /// <summary>The text of a downloaded file; nothing if it's missing, empty or damaged.</summary>
    public string? LoadAndDecrypt(string assetName) => Load(assetName, encryption.Decrypt);

    public T? LoadAndDecrypt<T>(string blobName)
        where T : class => Load(blobName, text => PlainJson.Read<T>(encryption.Decrypt(text)));

    public byte[] LoadAndDecryptToBytes(string assetName) => Load(assetName, encryption.DecryptBytes) ?? [];

    /// <summary>The downloaded file if the manifest lists it, else the packaged one.</summary>
    public T? LoadDLC<T>(string blobName)
        where T : class => ManifestContains(blobName) ? LoadAndDecrypt<T>(blobName) : files.LoadFromResources<T>("Data/" + blobName);

    public bool IsOnDevice(string assetName) => files.ExistsInPersistentDataPath(assetName);

    /// <summary>
    /// The sum by which a manifest knows what a file holds once it's decrypted; nothing for one that is missing, empty or damaged.
    /// </summary>
    public string? GetContentMD5(string assetName) => LoadAndDecryptToBytes(assetName) is { Length: > 0 } content ? MD5Of(content) : null;

    /// <summary>The sum of a file as it stands on the device, encrypted.</summary>
    public string? GetStoredMD5(string assetName) =>
        files.LoadFromPersistentDataPath(assetName) is { } text ? MD5Of(Encoding.UTF8.GetBytes(text)) : null;

    /// <summary>A sum as manifests give it.</summary>
    [SuppressMessage("Security", "CA5351", Justification = "The sum finds damaged files; it keeps no secret.")]
    public static string MD5Of(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    public bool SaveDLCToFile(string assetName, string text) => files.SaveToPersistentDataPath(assetName, text);

    public bool SaveDLCToFile(string assetName, byte[] bytes) => files.SaveToPersistentDataPath(assetName, bytes);

    /// <summary>Whether the device has the file that a manifest means.</summary>
    public bool Has(string assetName, string? md5) => GetContentMD5(assetName) is { } sum && sum == md5;

    /// <summary>The name under which the download of a file waits for <see cref="Install"/>.</summary>
    public static string Waiting(string assetName) => assetName + ".download";

    /// <summary>Puts those files in place that wait with the right sum, and their manifest last.</summary>
    public bool Install(IEnumerable<(string AssetName, string? MD5)> downloads) =>
        downloads.Where(d => Has(Waiting(d.AssetName), d.MD5)).Select(d => d.AssetName).Append(MANIFEST_ASSET_NAME)
            .All(name => files.MoveInPersistentDataPath(Waiting(name), name));

    /// <summary>Goes back to what came with the game.</summary>
    public void Withdraw()
    {
        if (ReadManifest(MANIFEST_ASSET_NAME) is not null)
            SaveDLCToFile(MANIFEST_ASSET_NAME, "");
    }

    /// <summary>Whether the manifest lists a file; what follows the first dot of the name doesn't count.</summary>
    public bool ManifestContains(string blobName) => DLCManifestItems.Items.Exists(i => i.file == blobName.Split('.', 2)[0]);

    private T? Load<T>(string assetName, Func<string, T?> read)
        where T : class
    {
        if (files.LoadFromPersistentDataPath(assetName) is not { Length: > 0 } text)
            return null;

        try
        {
            return read(text);
        }
        catch (Exception exception) when (exception is CryptographicException or FormatException or ArgumentException or JsonReadException)
        {
            CLog.LogWarning($"The content file \"{assetName}\" is damaged and left out: {exception.Message}");
            return null;
        }
    }
}
