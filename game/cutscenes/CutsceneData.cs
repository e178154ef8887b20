/*
 * Holds a cutscene's ID and its overlay flag, and turns them into one string and back. The nested
 * converter writes that string and reads it through Parse.
 */
using Newtonsoft.Json;

namespace Amberlea.Cutscenes;

/// <summary>A cutscene to play, over the open screen or in place of it. Written as "CUTSCENE_NEWGAME:False".</summary>
[JsonConverter(typeof(JsonConverter))]
public sealed record CutsceneData(string CutsceneID, bool DisplayCutsceneAsOverlay)
{
    /// <summary>
    /// Exactly one colon is allowed, so an ID can't contain one: "A:B:True" gives three parts and
    /// throws. The flag may be in any case, but other words make bool.Parse throw.
    /// </summary>
    public static CutsceneData Parse(string text) => text.Split(':') is [var cutscene, var overlay]
        ? new CutsceneData(cutscene, bool.Parse(overlay))
        : throw new InvalidOperationException($"A cutscene is written as its ID, one colon, and True or False. Data provided: \"{text}\"");

    public sealed class JsonConverter : JsonConverter<CutsceneData>
    {
        public override void WriteJson(JsonWriter writer, CutsceneData? value, JsonSerializer serializer) =>
            writer.WriteValue(value is null ? null : $"{value.CutsceneID}:{value.DisplayCutsceneAsOverlay}");

        /// <summary>
        /// JSON null gives null; a number or an object isn't a string and throws.
        /// </summary>
        public override CutsceneData? ReadJson(
            JsonReader reader, Type objectType, CutsceneData? existingValue, bool hasExistingValue, JsonSerializer serializer) =>
            reader.TokenType == JsonToken.Null ? null
            : Parse(reader.Value as string ?? throw new JsonSerializationException("Cannot deserialise CutsceneData! No data found!"));
    }
}
