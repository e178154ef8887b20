using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Newtonsoft.Json.Linq;

namespace Amberlea.ContentBuild.Tables;

/// <summary>
/// Turns a row into the members of a record: each constructor parameter of the record takes the cell under its name,
/// or a value that was put together from other tables. Columns without a parameter are notes for people.
/// </summary>
internal sealed class RecordCells(TextList texts)
{
    // What players read stands in English in the table; the record holds its key.
    private static readonly HashSet<string> TEXTS =
    [
        "Name", "Plural", "FullName", "HouseholdName", "LongName", "LocationName", "SciName", "NameKey",
        "Description", "DescriptionKey", "UseDescription", "GetDescription", "Quip",
        "ItemTypeRequestText", "RankName", "RelationshipTitle", "CutsceneTitle",
    ];

    private static readonly ConcurrentDictionary<Type, (ParameterInfo Parameter, bool MayBeAbsent)[]> _members = new();

    /// <param name="key">What the keys of its texts begin with: the record's ID.</param>
    /// <param name="number">Ends the keys of rows that have no ID of their own.</param>
    /// <param name="folded">Members that come from elsewhere.</param>
    public JObject Read<T>(Row row, string key, int? number = null, params (string Member, JToken Value)[] folded)
    {
        var record = new JObject();
        foreach (var (member, value) in folded)
            record.Add(member, value);

        foreach (var (parameter, mayBeAbsent) in _members.GetOrAdd(typeof(T), MembersOf))
        {
            var name = parameter.Name!;
            if (record.ContainsKey(name))
                continue;

            var cell = row[name];
            if (IsList(parameter.ParameterType))
            {
                if (cell.Length > 0 || !mayBeAbsent)
                    record.Add(name, new JArray(row.List(name)));
            }
            else if (cell.Length > 0)
            {
                record.Add(name, TEXTS.Contains(name) ? Text(row, name, key, number) : cell);
            }
            else if (!mayBeAbsent)
            {
                throw new ContentException(row.Place, $"{name} is empty.");
            }
        }

        return record;
    }

    /// <summary>Keeps the text of a cell and gives its key, such as ITEM_101_NAME.</summary>
    public string Text(Row row, string column, string key, int? number = null)
    {
        var member = (column.EndsWith("Key", StringComparison.Ordinal) ? column[..^3] : column).ToUpperInvariant();
        return texts.Add(row, number is null ? $"{key}_{member}" : $"{key}_{member}_{number}", row[column]);
    }

    private static (ParameterInfo Parameter, bool MayBeAbsent)[] MembersOf(Type record)
    {
        var nullability = new NullabilityInfoContext();
        return
        [
            .. record.GetConstructors().MaxBy(c => c.GetParameters().Length)!.GetParameters()
                .Select(p => (p, nullability.Create(p).WriteState == NullabilityState.Nullable)),
        ];
    }

    private static bool IsList(Type type) => type != typeof(string) && typeof(IEnumerable).IsAssignableFrom(type);
}
