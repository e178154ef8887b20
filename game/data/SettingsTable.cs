using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using Newtonsoft.Json.Linq;

namespace Amberlea.Data;

/// <summary>
/// The numbers that belong to no record. Controllers take theirs when they are made, which is before the design data have loaded,
/// so this table is packaged on its own and read at once.
/// </summary>
public sealed class SettingsTable(AssetStore assets)
{
    public const string FILE = "packaged/SettingsTable";

    private readonly Row[] _rows = JsonHelper.FromJson<Row>(
        assets.Resource("data/" + FILE)?.Text ?? throw new InvalidOperationException($"The content has no {FILE}."));

    /// <summary>Fills a settings record: each parameter and settable property takes the row of its name.</summary>
    /// <param name="prefix">Stands before a member's name in the table, where several records share a group.</param>
    public T Read<T>(string group, string prefix = "")
    {
        var members = new JObject();
        var parameters = typeof(T).GetConstructors().MaxBy(c => c.GetParameters().Length)!.GetParameters();
        foreach (var parameter in parameters)
            Take(parameter.Name!, parameter.ParameterType, isRequired: !parameter.HasDefaultValue);
        foreach (var property in typeof(T).GetProperties().Where(p => p.CanWrite))
            Take(property.Name, property.PropertyType, property.IsDefined(typeof(RequiredMemberAttribute), inherit: true));
        foreach (var parameter in parameters.Where(p => p.DefaultValue is not (null or DBNull) && !members.ContainsKey(p.Name!)))
            members[parameter.Name!] = JToken.FromObject(parameter.DefaultValue!);
        return Json.Read<T>(members.ToString())!;

        void Take(string name, Type type, bool isRequired)
        {
            if ((Find(group, prefix + name) ?? Find(group, name)) is { } row)
                members[name] = row.As(type);
            else if (isRequired)
                throw new KeyNotFoundException($"{typeof(T).FullName} needs the setting {prefix}{name} in the group \"{group}\".");
        }
    }

    private Row? Find(string group, string name) => Array.Find(_rows, row => row.Group == group && row.Name == name);

    /// <summary>One line of the table. Its value is text until a member says what it is.</summary>
    public sealed record Row(string Group, string Name, string Value, string? Unit)
    {
        internal JToken As(Type type) =>
            type == typeof(TimeSpan) ? Unit == "min" ? TimeSpan.FromMinutes(Number(Value)) : TimeSpan.FromSeconds(Number(Value))
            : type == typeof(ContextID) ? new JObject { [nameof(ContextID.Value)] = Value }
            : type == typeof(Vector2) || type == typeof(Vector3)
                ? new JObject(Value.Split(',').Select((v, i) => new JProperty($"{"xyz"[i]}", Number(v))))
            : type != typeof(string) && type.IsAssignableTo(typeof(IEnumerable)) ? new JArray(Value.Split(';'))
            : Value;

        private static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
    }
}

public static class SettingsBindings
{
    /// <summary>Binds a settings record that is filled from one group of the <see cref="SettingsTable"/>.</summary>
    /// <inheritdoc cref="SettingsTable.Read{T}"/>
    public static Binding Settings<T>(this Bindings bindings, string group, string prefix = "")
        where T : class => bindings.Bind<T>().From(container => container.Resolve<SettingsTable>().Read<T>(group, prefix));
}
