/*
 * Pairs a picture key with a text key and, through the nested converter, writes the pair as one
 * JSON string such as "smile|HELLO" and reads it back.
 */
using Newtonsoft.Json;

namespace Amberlea.Friends;

/// <summary>A line that a character says, and the picture beside it. Written as "picture key|text key".</summary>
[JsonConverter(typeof(JsonConverter))]
public readonly record struct QuipData(string ImageAddress, string QuipText)
{
    public sealed class JsonConverter : JsonConverter<QuipData>
    {
        public override void WriteJson(JsonWriter writer, QuipData value, JsonSerializer serializer) =>
            writer.WriteValue($"{value.ImageAddress}|{value.QuipText}");

        public override QuipData ReadJson(
            JsonReader reader, Type objectType, QuipData existingValue, bool hasExistingValue, JsonSerializer serializer)
        {
            // A JSON null or a number is no string, so it ends here with an exception.
            var text = reader.Value as string ?? throw new JsonSerializationException("Cannot deserialise QuipData! No data found!");
            // Exactly two parts are accepted: "smile|" gives an empty text, while "smile" and
            // "a|b|c" both throw.
            return text.Split('|') is [var image, var quip]
                ? new QuipData(image, quip)
                : throw new InvalidOperationException(
                    $"Serialised QuipData must contain a single '|' separating a sprite filename (lhs) and a quip (rhs). Data provided: \"{text}\"");
        }
    }
}
