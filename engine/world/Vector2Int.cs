/*
 * Holds a whole-numbered grid position and converts it to and from text such as "3,-2". ToString
 * writes the form that ConvertFrom reads, so the two must change together.
 */
using System.ComponentModel;
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A cell of a grid, or a step from one cell to another. Written as "3,-2", also as the key of a saved dictionary.</summary>
[TypeConverter(typeof(GridPositionTypeConverter))]
public readonly record struct Vector2Int(int X, int Y)
{
    public static Vector2Int Zero => default;

    public static Vector2Int operator +(Vector2Int left, Vector2Int right) => new(left.X + right.X, left.Y + right.Y);
    public static Vector2Int operator -(Vector2Int left, Vector2Int right) => new(left.X - right.X, left.Y - right.Y);
    /// <summary>
    /// Floats hold whole numbers exactly only up to 16,777,216 either way; beyond that neighbouring
    /// cells can merge.
    /// </summary>
    public static implicit operator Vector2(Vector2Int value) => new(value.X, value.Y);

    /// <summary>
    /// Replaces the record's own text, which the converter couldn't read, and keeps the minus sign
    /// the same in every culture.
    /// </summary>
    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{X},{Y}");
}

/// <summary>Turns a grid position into its text and back.</summary>
public sealed class GridPositionTypeConverter : TypeConverter
{
    public override bool CanConvertFrom(ITypeDescriptorContext? context, Type sourceType) =>
        sourceType == typeof(string) || base.CanConvertFrom(context, sourceType);

    /// <summary>
    /// Needs exactly two whole numbers; spaces around them are allowed. Other text, such as "3" or
    /// "1,2,3", goes to the base class, which throws.
    /// </summary>
    public override object? ConvertFrom(ITypeDescriptorContext? context, CultureInfo? culture, object value) =>
        value is string text && text.Split(',') is [var x, var y]
        && int.TryParse(x, NumberStyles.Integer, CultureInfo.InvariantCulture, out var column)
        && int.TryParse(y, NumberStyles.Integer, CultureInfo.InvariantCulture, out var row)
            ? new Vector2Int(column, row)
            : base.ConvertFrom(context, culture, value);

    /// <summary>
    /// CanConvertTo needs no override, as the base class already accepts string.
    /// </summary>
    public override object? ConvertTo(ITypeDescriptorContext? context, CultureInfo? culture, object? value, Type destinationType) =>
        value is Vector2Int position && destinationType == typeof(string)
            ? position.ToString()
            : base.ConvertTo(context, culture, value, destinationType);
}
