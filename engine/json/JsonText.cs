using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;

namespace Engine;

/// <summary>The one way from objects to text and back that both JSON contracts take.</summary>
internal static class JsonText
{
    public static string Write(object? value, IContractResolver members, JsonOptions? options)
    {
        using var text = new StringWriter(CultureInfo.InvariantCulture) { NewLine = "\n" };
        Serialiser(members, options).Serialize(text, value);
        return text.ToString();
    }

    public static T? Read<T>(string text, IContractResolver members, JsonOptions? options)
    {
        if (options?.OnError is null && TryReadInOnePass<T>(text, members, options, out var value))
            return value;

        using var reader = Parse(text).CreateReader();
        return Guarded(() => Serialiser(members, options).Deserialize<T>(reader));
    }

    public static void Fill(object target, string text, IContractResolver members, JsonOptions? options)
    {
        var root = Parse(text);
        if (root.Type == JTokenType.Null)
            return;

        using var reader = root.CreateReader();
        Guarded(() =>
        {
            Serialiser(members, options).Populate(reader, target);
            return target;
        });
    }

    /// <summary>
    /// The whole text before any of it is used: a text that is cut off changes no object,
    /// and a member that doesn't fit can be stepped over safely.
    /// </summary>
    public static JToken Parse(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return JValue.CreateNull();

        using var source = new StringReader(text);
        using var reader = new JsonTextReader(source) { DateParseHandling = DateParseHandling.None };
        try
        {
            var root = JToken.Load(reader);
            while (reader.Read()) { } // refuses what stands behind the end
            return root;
        }
        catch (JsonReaderException e)
        {
            throw new InvalidJsonException(e.Message, e);
        }
    }

    /// <summary>
    /// Twice as fast as by way of <see cref="Parse"/>, but it can't tell a text that is no JSON from one that doesn't fit.
    /// </summary>
    private static bool TryReadInOnePass<T>(string text, IContractResolver members, JsonOptions? options, out T? value)
    {
        using var source = new StringReader(text);
        using var reader = new JsonTextReader(source);
        try
        {
            value = Serialiser(members, options).Deserialize<T>(reader);
            return !reader.Read();
        }
        catch (Exception e) when (e is JsonException or OverflowException)
        {
            value = default;
            return false;
        }
    }

    private static T Guarded<T>(Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception e) when (e is JsonException or OverflowException)
        {
            throw new JsonReadException(e.Message, e);
        }
    }

    private static JsonSerializer Serialiser(IContractResolver members, JsonOptions? options)
    {
        var settings = new JsonSerializerSettings
        {
            ContractResolver = members,
            Culture = CultureInfo.InvariantCulture,
            DateParseHandling = DateParseHandling.None,
            FloatFormatHandling = FloatFormatHandling.DefaultValue,
            ObjectCreationHandling = ObjectCreationHandling.Replace,
            ConstructorHandling = ConstructorHandling.AllowNonPublicDefaultConstructor,
            MetadataPropertyHandling = MetadataPropertyHandling.Ignore,
        };
        if (options is not null)
        {
            settings.Formatting = options.Indented ? Formatting.Indented : Formatting.None;
            settings.NullValueHandling = options.SkipNulls ? NullValueHandling.Ignore : NullValueHandling.Include;
            settings.DefaultValueHandling = options.SkipDefaults ? DefaultValueHandling.IgnoreAndPopulate : DefaultValueHandling.Include;
            settings.MissingMemberHandling = options.RefuseUnknown ? MissingMemberHandling.Error : MissingMemberHandling.Ignore;
            settings.Converters = [.. options.Converters];
            if (options.OnError is { } onError)
                settings.Error = (_, e) => Skip(e.ErrorContext, onError);
        }

        return JsonSerializer.Create(settings);
    }

    private static void Skip(ErrorContext error, Action<string> onError)
    {
        // An error of the whole text has no member to skip.
        if (error.Path.Length == 0)
            return;

        onError(error.Error.Message);
        error.Handled = true;
    }
}
