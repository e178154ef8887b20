/*
 * Pairs an item ID with a count and turns the pair into text and back. The nested converter
 * carries that same text through JSON by way of ToString and Parse, so a change to the format must
 * be made in both.
 */
using System.Globalization;
using Newtonsoft.Json;

namespace Amberlea.Items;

/// <summary>So many of one item, at least one: the unit of every cost and reward. Written as "ITEM_HC:20".</summary>
[JsonConverter(typeof(JsonConverter))]
public readonly record struct ItemAmount
{
    /// <summary>
    /// A default value bypasses this constructor, as with any struct, and has an amount of 0.
    /// </summary>
    public ItemAmount(ID itemID, int amount)
    {
        if (amount < 1)
            throw new ArgumentOutOfRangeException(nameof(amount), "ItemAmount cannot have an item amount <= 0");

        ItemID = itemID;
        Amount = amount;
    }

    public ID ItemID { get; }
    public int Amount { get; }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{ItemID}:{Amount}");

    public static ItemAmount Parse(string itemAmountData)
    {
        // "ITEM_HC:20" gives two parts; "ITEM_HC" gives one and "A:B:20" three, and both are
        // refused. An ID with a colon therefore can't be read back.
        var parts = itemAmountData.Split(':');
        if (parts.Length != 2)
            throw new InvalidOperationException(
                $"Serialised ItemAmount must contain a single ':' separating an item ID (lhs) and a number (rhs). Data provided: \"{itemAmountData}\"");

        // Throws FormatException on text that is no number and OverflowException beyond the range
        // of int.
        var amount = int.Parse(parts[1], NumberStyles.Integer, CultureInfo.InvariantCulture);
        if (amount < 1)
            throw new ArgumentOutOfRangeException(
                nameof(itemAmountData), $"Serialised ItemAmount cannot have an amount <= 0. Data provided: {itemAmountData}");

        // Only counts read from text pass through LimitCount; the constructor takes its amount as
        // given.
        return new ItemAmount(new ID(parts[0]), SaveRestorer.LimitCount(amount));
    }

    public sealed class JsonConverter : Newtonsoft.Json.JsonConverter
    {
        public override bool CanConvert(Type objectType) => objectType == typeof(ItemAmount) || objectType == typeof(ItemAmount?);

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
            writer.WriteValue(value?.ToString());

        /// <summary>
        /// JSON null is accepted for the nullable type alone; a bare number throws for both.
        /// </summary>
        public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer) =>
            reader.Value is string text ? Parse(text)
            : objectType == typeof(ItemAmount?) && reader.TokenType == JsonToken.Null ? null
            : throw new JsonSerializationException("Cannot deserialise ItemAmount! No data found!");
    }
}
