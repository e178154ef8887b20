/*
 * Writes a colour as eight hex digits in the order red, green, blue, alpha, and reads a string
 * back through Color.Hex.
 */
using Newtonsoft.Json;

namespace Amberlea.Data;

/// <summary>Lets a record hold a colour, written as "#B9E06AFF". No colour is white.</summary>
public sealed class ColorJsonConverter : JsonConverter<Color>
{
    public override void WriteJson(JsonWriter writer, Color value, JsonSerializer serializer) =>
        writer.WriteValue($"#{Byte(value.R):X2}{Byte(value.G):X2}{Byte(value.B):X2}{Byte(value.A):X2}");

    public override Color ReadJson(
        JsonReader reader, Type objectType, Color existingValue, bool hasExistingValue, JsonSerializer serializer) =>
        reader.Value is string text ? Color.Hex(text) : Color.White;

    /// <summary>
    /// Clamping first keeps the cast in range: 1.2 becomes 255, and 0.25 becomes 63.75 and then 64.
    /// </summary>
    private static byte Byte(float part) => (byte)MathF.Round(Math.Clamp(part, 0, 1) * 255);
}
