using Amberlea.Cutscene;
using Amberlea.ForestFriends;
using Newtonsoft.Json;

namespace Amberlea.DataManagement.Loading;

/// <summary>Reads and writes a file of design data: an object whose "Items" are the records.</summary>
public static class JsonHelper
{
    public static readonly JsonSerializerSettings DESERIALISER_SETTINGS = new()
    {
        NullValueHandling = NullValueHandling.Include,
        DefaultValueHandling = DefaultValueHandling.IgnoreAndPopulate,
        Converters = { new CutsceneData.JsonConverter(), new QuipData.JsonConverter() },
    };

    public static T[] FromJson<T>(string json)
    {
        var wrapper = JsonConvert.DeserializeObject<Wrapper<T>>(json, DESERIALISER_SETTINGS) ?? throw Failure("Returned Wrapper is null!");
        var items = wrapper.Items ?? throw Failure("Returned Wrapper's Items is null!");
        return items.Length > 0 ? items : throw Failure("Returned Wrapper's Items is empty!");

        static InvalidOperationException Failure(string reason) => new($"Failed to deserialise data of type ({typeof(T).Name})\n{reason}");
    }

    /// <summary>For the programs that make these files.</summary>
    public static string ToJson<T>(IEnumerable<T> items) =>
        JsonConvert.SerializeObject(new Wrapper<T> { Items = [.. items] }, Formatting.Indented, DESERIALISER_SETTINGS);

    private sealed class Wrapper<T>
    {
        public T[]? Items { get; init; }
    }
}
