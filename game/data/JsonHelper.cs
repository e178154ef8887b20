/*
 * FromJson reads a text into a Wrapper and hands out its Items, and ToJson writes the same shape.
 * Both use DESERIALISER_SETTINGS, so a converter added there works in both directions.
 */
using Amberlea.Cutscenes;
using Amberlea.Friends;

namespace Amberlea.Data;

/// <summary>Reads and writes a file of design data: an object whose "Items" are the records.</summary>
public static class JsonHelper
{
    /// <summary>
    /// Files are parsed beside each other on other threads with these same converters, so the
    /// converters shouldn't keep state between calls.
    /// </summary>
    public static readonly JsonOptions DESERIALISER_SETTINGS = new()
    {
        SkipDefaults = true,
        Converters = [new CutsceneData.JsonConverter(), new QuipData.JsonConverter()],
    };

    public static T[] FromJson<T>(string json)
    {
        var wrapper = Json.Read<Wrapper<T>>(json, DESERIALISER_SETTINGS) ?? throw Failure("Returned Wrapper is null!");
        var items = wrapper.Items ?? throw Failure("Returned Wrapper's Items is null!");
        // A file without records counts as broken: {"Items":[]} throws, so callers always get at
        // least one.
        return items.Length > 0 ? items : throw Failure("Returned Wrapper's Items is empty!");

        static InvalidOperationException Failure(string reason) => new($"Failed to deserialise data of type ({typeof(T).Name})\n{reason}");
    }

    /// <summary>For the programs that make these files.</summary>
    public static string ToJson<T>(IEnumerable<T> items) =>
        Json.Write(new Wrapper<T> { Items = [.. items] }, DESERIALISER_SETTINGS with { Indented = true });

    private sealed class Wrapper<T>
    {
        public T[]? Items { get; init; }
    }
}
