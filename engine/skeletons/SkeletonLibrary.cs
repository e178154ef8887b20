namespace Engine;

/// <summary>Every moving figure by its key, which is its file's name. Each is read when it's first asked for.</summary>
public sealed class SkeletonLibrary(string folder, PictureIndex pictures)
{
    private readonly Dictionary<string, string> _files = Directory.Exists(folder)
        ? Directory.EnumerateFiles(folder, "*.json").ToDictionary(f => Path.GetFileNameWithoutExtension(f), StringComparer.Ordinal)
        : [];

    private readonly Dictionary<string, SkeletonData> _read = new(StringComparer.Ordinal);

    public IEnumerable<string> Keys => _files.Keys;

    /// <summary>A missing figure is a warning and a placeholder that shows nothing.</summary>
    public SkeletonData Find(string key)
    {
        if (_read.TryGetValue(key, out var known))
            return known;

        if (!_files.TryGetValue(key, out var file))
        {
            Log.Warning($"There is no skeleton \"{key}\".");
            return _read[key] = SkeletonData.Placeholder(key);
        }

        return _read[key] = SkeletonReader.Read(key, File.ReadAllText(file), pictures);
    }
}
