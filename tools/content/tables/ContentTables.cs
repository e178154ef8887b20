namespace Amberlea.ContentBuild.Tables;

/// <summary>All tables of <c>content/data/</c>.</summary>
public sealed class ContentTables
{
    public const string FOLDER = "data";

    /// <summary>What can lie in the inventory. These tables share one set of IDs.</summary>
    public static readonly IReadOnlyList<string> INVENTORY =
        ["items", "plants", "upgrade_tokens", "discovery_tokens", "bundles", "recipes", "friends", "bees", "trees", "decorations"];

    private static readonly (string Table, string Column)[] OTHER_KEYS =
    [
        ("places", "LocationID"),
        ("cutscenes", "CutsceneID"),
        ("settings", "Name"),
    ];

    private readonly Dictionary<string, Table> _tables;

    private ContentTables(Dictionary<string, Table> tables, Faults faults)
    {
        _tables = tables;
        foreach (var table in tables.Values.Where(t => t.Columns.Contains("ID")))
            table.Index("ID", faults);
        foreach (var (table, column) in OTHER_KEYS)
            this[table].Index(column, faults);
    }

    public IEnumerable<Table> All => _tables.Values;

    public Table this[string name] => _tables.TryGetValue(name, out var table)
        ? table
        : throw new ContentException($"content/{FOLDER}/{name}.tsv", "The table is missing.");

    public static ContentTables Read(ContentTree content, Faults faults) => new(
        content.Files(FOLDER, "*.tsv").ToDictionary(
            path => Path.GetFileNameWithoutExtension(path), path => Table.Read(path, content.NameOf(path))),
        faults);

    /// <summary>The row of a thing that can be held, wherever it stands; nothing for any other ID.</summary>
    public Row? Held(string id) => INVENTORY.Select(table => this[table].Find(id)).FirstOrDefault(row => row is not null);

    /// <summary>The table of a thing that can be held.</summary>
    public string? KindOf(string id) => INVENTORY.FirstOrDefault(table => this[table].Has(id));

    public Row Setting(string name) =>
        this["settings"].Find(name) ?? throw new ContentException(this["settings"].File, $"The setting {name} is missing.");
}
