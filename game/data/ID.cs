/*
 * Wraps a string so that equality, hash code and order all ignore case by the same ordinal rule.
 * The three must change together, or dictionaries and sorted lists would disagree on which IDs are
 * the same. The nested converters let an ID be read and written as plain text, JsonConverter where
 * it is a value and TypeConverter where it is a dictionary key.
 */
using System.ComponentModel;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Newtonsoft.Json;

namespace Amberlea.Data;

/// <summary>Names a record, an item or a kind of thing, such as "ITEM_HC". Letter case doesn't count.</summary>
[JsonConverter(typeof(JsonConverter))]
[TypeConverter(typeof(TypeConverter))]
public sealed class ID(string value) : IEquatable<ID>, IComparable<ID>
{
    public string Value { get; } = value;

    /// <summary>
    /// Two nulls are equal, and "item_a" equals "ITEM_A".
    /// </summary>
    public static bool operator ==(ID? left, ID? right) => left is null ? right is null : left.Equals(right);
    public static bool operator !=(ID? left, ID? right) => !(left == right);
    /// <summary>
    /// Without this pair, comparing an ID with a string would turn the ID into a string through the
    /// implicit conversion and then heed case.
    /// </summary>
    public static bool operator ==(ID? left, string? right) => left is null ? right is null : left.Equals(right);
    public static bool operator !=(ID? left, string? right) => !(left == right);

    [return: NotNullIfNotNull(nameof(id))]
    public static implicit operator string?(ID? id) => id?.Value;

    public bool Equals([NotNullWhen(true)] ID? other) =>
        other is not null && string.Equals(Value, other.Value, StringComparison.OrdinalIgnoreCase);

    public bool Equals([NotNullWhen(true)] string? other) =>
        other is not null && string.Equals(Value, other, StringComparison.OrdinalIgnoreCase);

    public override bool Equals([NotNullWhen(true)] object? obj) => Equals(obj as ID);

    /// <summary>
    /// Has to ignore case because Equals does; otherwise equal IDs could land in different buckets.
    /// It throws if Value is null, so such an ID can't be a key.
    /// </summary>
    public override int GetHashCode() => StringComparer.OrdinalIgnoreCase.GetHashCode(Value);

    /// <summary>
    /// A null ID counts as a null text, which sorts before any other.
    /// </summary>
    public int CompareTo(ID? other) => string.Compare(Value, other?.Value, StringComparison.OrdinalIgnoreCase);

    public override string ToString() => Value;

    /// <summary>An ID is a bare text in every file.</summary>
    public sealed class JsonConverter : JsonConverter<ID>
    {
        public override void WriteJson(JsonWriter writer, ID? value, JsonSerializer serializer) =>
            writer.WriteValue(value?.Value);

        /// <summary>
        /// An object or array has no single value and would pass for a missing ID, so it throws. A
        /// number is read as its text, 12 as "12", in the invariant culture so that the device's
        /// language doesn't matter. Null and empty text give null, not an ID without a name.
        /// </summary>
        public override ID? ReadJson(
            JsonReader reader, Type objectType, ID? existingValue, bool hasExistingValue, JsonSerializer serializer) =>
            reader.TokenType is JsonToken.StartObject or JsonToken.StartArray
                ? throw new JsonSerializationException($"{reader.Path} holds no ID.")
                : Convert.ToString(reader.Value, CultureInfo.InvariantCulture) is { Length: > 0 } text ? new ID(text) : null;
    }

    /// <summary>Lets an ID be the key of a saved dictionary.</summary>
    public sealed class TypeConverter : System.ComponentModel.TypeConverter
    {
        public override bool CanConvertFrom(ITypeDescriptorContext? context, Type sourceType) =>
            sourceType == typeof(string) || base.CanConvertFrom(context, sourceType);

        public override object? ConvertFrom(ITypeDescriptorContext? context, CultureInfo? culture, object value) =>
            value is string text ? new ID(text) : base.ConvertFrom(context, culture, value);
    }
}
