using Engine;

namespace Quillon.Extensions.Managers;

/// <summary>
/// Assets that travel in one file: a zip archive with an index, "bundle.json", that names each asset and its place.
/// Texts are files; pictures are a folder as the content build makes it. Here the archive is unpacked already.
/// </summary>
public sealed class AssetBundle
{
    public const string INDEX = "bundle.json";

    private readonly string _folder;
    private readonly Dictionary<string, string> _places;

    private AssetBundle(string folder, Dictionary<string, string> places) => (_folder, _places) = (folder, places);

    public IReadOnlyCollection<string> AssetNames => _places.Keys;

    public static AssetBundle Open(string folder)
    {
        var places = Json.Read<Dictionary<string, string>>(File.ReadAllText(Path.Combine(folder, INDEX))) ?? [];
        return new(folder, places);
    }

    public bool Contains(string assetName) => _places.ContainsKey(assetName);

    /// <summary>
    /// A <see cref="TextAsset"/>, <see cref="SpriteAtlas"/> or <see cref="AssetBundleManifest"/>; null if the asset is of another kind,
    /// and, with a warning, if it's damaged.
    /// </summary>
    public T? Load<T>(string assetName)
        where T : class
    {
        try
        {
            return Read<T>(assetName);
        }
        catch (Exception exception) when (exception
            is IOException or UnauthorizedAccessException or InvalidDataException or JsonReadException
            or FormatException or OverflowException or ArgumentException or IndexOutOfRangeException)
        {
            Log.Warning($"The asset \"{assetName}\" can't be read. {exception.Message}");
            return null;
        }
    }

    private T? Read<T>(string assetName)
        where T : class
    {
        var place = Path.GetFullPath(Path.Combine(_folder, _places[assetName]));
        if (!place.StartsWith(Path.GetFullPath(_folder) + Path.DirectorySeparatorChar, StringComparison.Ordinal))
            throw new InvalidDataException($"The asset \"{assetName}\" lies outside its bundle.");

        if (typeof(T) == typeof(SpriteAtlas))
            return Directory.Exists(place) ? new SpriteAtlas(PictureIndex.Read(place)) as T : null;

        var isManifest = Path.GetExtension(place) == AssetBundleManifest.ENDING;
        if (!File.Exists(place) || isManifest != (typeof(T) == typeof(AssetBundleManifest)))
            return null;

        var text = File.ReadAllText(place);
        return isManifest ? Json.Read<AssetBundleManifest>(text) as T : new TextAsset(assetName, text) as T;
    }
}

/// <summary>The bundles of a folder on the server and the version of each.</summary>
public sealed record AssetBundleManifest(IReadOnlyDictionary<string, string> Bundles)
{
    public const string ENDING = ".manifest";
}

/// <summary>Pictures that came together.</summary>
public sealed class SpriteAtlas(PictureIndex pictures)
{
    public Picture? GetSprite(string name) => pictures.Pictures.GetValueOrDefault(name);
}
