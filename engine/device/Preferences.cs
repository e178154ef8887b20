namespace Engine;

/// <summary>Small texts that the device keeps by name, apart from any save.</summary>
public sealed class Preferences(Device device)
{
    private readonly string _path = Path.Combine(device.DataFolder, "preferences.json");
    private Dictionary<string, string>? _values;

    private Dictionary<string, string> Values => _values ??= Read();

    public string? Get(string key) => Values.GetValueOrDefault(key);

    public void Set(string key, string value)
    {
        Values[key] = value;
        SafeFile.TryWrite(_path, Json.Write(Values));
    }

    public void Delete(string key)
    {
        if (Values.Remove(key))
            SafeFile.TryWrite(_path, Json.Write(Values));
    }

    private Dictionary<string, string> Read()
    {
        try
        {
            return File.Exists(_path) ? Json.Read<Dictionary<string, string>>(File.ReadAllText(_path)) ?? [] : [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonReadException)
        {
            Log.Warning($"The preferences can't be read and begin anew. {exception.Message}");
            return [];
        }
    }
}
