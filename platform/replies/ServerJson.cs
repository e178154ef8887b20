using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Hubline;

/// <summary>Server texts as trees, for what has no fixed form. Texts in them stay texts, also those that look like dates.</summary>
internal static class ServerJson
{
    /// <exception cref="InvalidJsonException">The text is no JSON object.</exception>
    public static JObject Parse(string text) => Load(text, JObject.Load);

    /// <exception cref="InvalidJsonException">The text is no JSON list.</exception>
    public static JArray ParseList(string text) => Load(text, JArray.Load);

    private static T Load<T>(string text, Func<JsonReader, T> load)
    {
        try
        {
            using var source = new StringReader(text);
            using var reader = new JsonTextReader(source) { DateParseHandling = DateParseHandling.None };
            return load(reader);
        }
        catch (JsonReaderException exception)
        {
            throw new InvalidJsonException(exception.Message, exception);
        }
    }
}
