using Engine;

namespace Quillon.Extensions;

/// <summary>Lists as plain JSON, which needs an object around them: {"Items":[…]}.</summary>
public static class JsonHelper
{
    /// <returns>Null when the text has no list.</returns>
    public static List<T>? FromJson<T>(string json) => PlainJson.Read<Wrapper<T>>(json)?.Items?.ToList();

    public static string ToJson<T>(T[] array) => PlainJson.Write(new Wrapper<T> { Items = array });

    public sealed class Wrapper<T>
    {
        public T[]? Items;
    }
}
