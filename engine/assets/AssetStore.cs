namespace Engine;

public interface IAssets
{
    /// <summary>
    /// Loads by key. The handle is never done inside this call, but what is in memory is there before the frame is drawn.
    /// </summary>
    AssetHandle<T> Load<T>(string key)
        where T : class;
}

/// <summary>
/// Loads assets by key, each kind by its own loader. Keys come from scripts, data and mail, so a loader looks them up
/// in an index and never makes a path of them.
/// </summary>
public sealed class AssetStore : IAssets
{
    private readonly FrameContext _context;
    private readonly Dictionary<Type, object> _loaders = [];
    private readonly Dictionary<string, string> _texts = new(StringComparer.OrdinalIgnoreCase);

    internal AssetStore(FrameContext context, string folder)
    {
        _context = context;
        FindTexts(folder);
        AddLoader<TextAsset>(key => _texts.TryGetValue(key, out var file)
            ? context.Outside(
                async () => (TextAsset?)new TextAsset(Path.GetFileNameWithoutExtension(file), await File.ReadAllTextAsync(file)))
            : Task.FromResult<TextAsset?>(null));
    }

    /// <summary>How many loads were not given back yet.</summary>
    public int HeldCount => Held.Count;

    internal HashSet<AssetHandle> Held { get; } = [];

    /// <summary>Says how assets of a kind are loaded; nothing means that the key is unknown.</summary>
    public void AddLoader<T>(Func<string, Task<T?>> load)
        where T : class => _loaders[typeof(T)] = load;

    public AssetHandle<T> Load<T>(string key)
        where T : class
    {
        if (!_loaders.TryGetValue(typeof(T), out var loader))
            throw new InvalidOperationException($"Nothing loads a {typeof(T).Name}.");

        var handle = new AssetHandle<T>(key, this);
        handle.Load((Func<string, Task<T?>>)loader).Forget();
        return handle;
    }

    /// <summary>
    /// A packaged text that must be there at once, by its path without ending, such as "Localisation/Core_English"; nothing if it's
    /// missing.
    /// </summary>
    public TextAsset? Resource(string path) =>
        _texts.TryGetValue(path, out var file) ? new(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file)) : null;

    internal Task AfterCall() => _context.AfterCall();

    /// <summary>Texts answer to their file name, with and without ending, and to their path without ending.</summary>
    private void FindTexts(string folder)
    {
        if (!Directory.Exists(folder))
            return;

        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            if (Path.GetExtension(file) is not (".json" or ".txt"))
                continue;

            var path = Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/');
            _texts[path] = file;
            _texts.TryAdd(Path.GetFileName(file), file);
            _texts.TryAdd(Path.GetFileNameWithoutExtension(file), file);
        }
    }
}
