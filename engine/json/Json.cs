using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Engine;

/// <summary>
/// Objects as JSON text, for the save, the design data and the server.
/// A class marked <see cref="SavedObjectAttribute"/> gives its marked members, any other type its public ones.
/// Types with a text conversion (<see cref="System.ComponentModel.TypeConverter"/>) stand as that text, as dictionary keys too;
/// for other forms a type names its converter with <see cref="JsonConverterAttribute"/>.
/// </summary>
public static class Json
{
    private static readonly MemberResolver MEMBERS = new(fieldsOnly: false);

    public static string Write(object? value, JsonOptions? options = null) => JsonText.Write(value, MEMBERS, options);

    /// <returns>Null when the text is empty or says null.</returns>
    /// <exception cref="JsonReadException">The text doesn't fit the type, or is no JSON at all.</exception>
    public static T? Read<T>(string text, JsonOptions? options = null) => JsonText.Read<T>(text, MEMBERS, options);

    /// <summary>Reads the text into an object that exists; members that the text lacks stay as they are.</summary>
    /// <inheritdoc cref="Read{T}"/>
    public static void Fill(object target, string text, JsonOptions? options = null) => JsonText.Fill(target, text, MEMBERS, options);

    /// <summary>Learns ahead how these types and all that they hold are read, which is most of the cost of a first reading.</summary>
    public static void Prepare(IEnumerable<Type> types)
    {
        var (open, seen) = (new Queue<Type?>(types), new HashSet<Type>());
        while (open.TryDequeue(out var type))
        {
            if (type is null || !seen.Add(type))
                continue;

            foreach (var held in TypesIn(MEMBERS.ResolveContract(type)))
                open.Enqueue(held);
        }
    }

    private static IEnumerable<Type?> TypesIn(JsonContract contract) => contract switch
    {
        JsonObjectContract members => members.Properties.Where(member => !member.Ignored).Select(member => member.PropertyType),
        JsonArrayContract list => [list.CollectionItemType],
        JsonDictionaryContract map => [map.DictionaryKeyType, map.DictionaryValueType],
        _ => [],
    };
}

/// <summary>
/// The plain form of tables and settings: an object whose public or marked fields stand under their names.
/// Properties don't take part.
/// </summary>
public static class PlainJson
{
    private static readonly MemberResolver FIELDS = new(fieldsOnly: true);

    public static string Write(object value)
    {
        var text = JsonText.Write(value, FIELDS, null);
        return text.StartsWith('{')
            ? text
            : throw new ArgumentException($"{value.GetType().Name} isn't written as an object. Put it into a field of one.", nameof(value));
    }

    /// <returns>Null when the text is empty or says null.</returns>
    /// <exception cref="JsonReadException">The text holds no object, or doesn't fit the type.</exception>
    public static T? Read<T>(string text, JsonOptions? options = null) => JsonText.Read<T>(Checked(text), FIELDS, options);

    /// <inheritdoc cref="Json.Fill"/>
    public static void Fill(object target, string text) => JsonText.Fill(target, Checked(text), FIELDS, null);

    private static string Checked(string text) =>
        text.AsSpan().TrimStart() is ['[' or '"', ..]
            ? throw new JsonReadException("The text must hold an object at its top level.")
            : text;
}

/// <summary>What a caller of <see cref="Json"/> wants done differently.</summary>
public sealed record JsonOptions
{
    public bool Indented { get; init; }

    /// <summary>Members that hold null aren't written.</summary>
    public bool SkipNulls { get; init; }

    /// <summary>Treats every member as <see cref="SavedAttribute.SkipDefault"/> does.</summary>
    public bool SkipDefaults { get; init; }

    public IReadOnlyList<JsonConverter> Converters { get; init; } = [];

    /// <summary>A member that the type doesn't have makes the text unreadable. Otherwise it is passed over.</summary>
    public bool RefuseUnknown { get; init; }

    /// <summary>
    /// Takes the message for a member that can't be read; the member is skipped and reading goes on. Without it reading fails.
    /// </summary>
    public Action<string>? OnError { get; init; }
}

/// <summary>The text can't be read as the type that was asked for.</summary>
public class JsonReadException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>The text is no JSON.</summary>
public sealed class InvalidJsonException(string message, Exception? inner = null) : JsonReadException(message, inner);
