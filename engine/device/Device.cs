using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>What the game may ask of the device that it runs on. The host tells it.</summary>
/// <param name="dataFolder">Where the game keeps its files; made when it's missing.</param>
public sealed class Device(string dataFolder)
{
    private const string ID_FILE = "device.id";

    private readonly Lazy<string> _uniqueId = new(() => ReadOrMakeId(Path.Combine(dataFolder, ID_FILE)));

    /// <summary>Memory runs short, and the device may end the game any moment. Only phones warn.</summary>
    public event Action? OnLowMemory;

    public string DataFolder { get; } = Directory.CreateDirectory(dataFolder).FullName;

    /// <summary>Tells this installation from all others.</summary>
    public string UniqueId => _uniqueId.Value;

    /// <summary>Some network can be reached, whatever lies behind it.</summary>
    public bool HasNetwork { get; set; } = true;

    /// <summary>Language and customs of the player.</summary>
    public CultureInfo Culture { get; init; } = CultureInfo.CurrentCulture;

    /// <summary>Opens an address outside the game. Without it nothing happens.</summary>
    public Action<string>? AddressOpener { get; init; }

    public Haptics Haptics { get; } = new();

    public Notifications Notifications { get; } = new();

    public Adverts Adverts { get; } = new();

    public Attribution Attribution { get; } = new();

    public SocialNetwork SocialNetwork { get; } = new();

    public string Manufacturer { get; init; } = "";
    public string Model { get; init; } = "";

    /// <summary>The version that players see.</summary>
    public string ApplicationVersion { get; init; } = "";

    public void OpenAddress(string address)
    {
        if (AddressOpener is { } open)
            open(address);
        else
            Log.Warning($"Nothing here opens \"{address}\".");
    }

    /// <summary>Passes the device's warning on.</summary>
    public void WarnOfLowMemory() => OnLowMemory?.Invoke();

    private static string ReadOrMakeId(string path) => Encoding.UTF8.GetString(LastingFile.ReadOrMake(
        path,
        kept => Guid.TryParse(Encoding.UTF8.GetString(kept), out _),
        () => Encoding.UTF8.GetBytes(Guid.NewGuid().ToString()))).Trim();
}
