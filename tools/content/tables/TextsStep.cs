using Amberlea.Data;
using Engine;

namespace Amberlea.ContentBuild.Tables;

/// <summary>
/// All texts, as one file for each language and tab. The files of <c>content/texts/</c> that are named after a system tab
/// stand alone, since they are read before the game starts; all others join the texts of the tables and scripts in one tab.
/// </summary>
public sealed class TextsStep : IContentStep
{
    public const string GAME_TAB = "Game";

    private const string FOLDER = "texts";
    private const string KEY = "Key";

    private static readonly string[] SYSTEM_TABS = ["Core", "GameCore"];

    public string Folder => "Localisation";

    public IReadOnlyList<string> Sources => [FOLDER, ContentTables.FOLDER, ScriptStep.SOURCE];

    public string Program => Fingerprints.OfPrograms(typeof(BaseData));

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
        var faults = new Faults();
        var tabs = new Dictionary<(string Tab, string Language), Dictionary<string, string>>();
        foreach (var (key, text) in DesignRecords.Make(ContentTables.Read(content, faults), faults).Texts)
            Tab(GAME_TAB, "English").Add(key, text);

        foreach (var speech in ScriptStep.Read(content).Scenes.SelectMany(scene => scene.Steps.OfType<DialogueSpeech>()))
        {
            if (!Tab(GAME_TAB, "English").TryAdd(speech.Key, speech.Text))
                faults.Add(speech.Place, $"The key {speech.Key} has a text already.");
        }

        foreach (var path in content.Files(FOLDER, "*.tsv"))
        {
            var name = Path.GetFileNameWithoutExtension(path);
            faults.Guard(() => Read(Table.Read(path, content.NameOf(path)), SYSTEM_TABS.Contains(name) ? name : GAME_TAB));
        }

        faults.ThrowIfAny();
        return tabs.Select(tab =>
        {
            var text = Json.Write(
                new StringTable([.. tab.Value.Select(pair => new StringTable.Pair(pair.Key, pair.Value))]),
                new JsonOptions { Indented = true });
            return new BuiltFile($"{tab.Key.Tab}_{tab.Key.Language}.json", Fingerprints.Of(text), file => File.WriteAllText(file, text));
        });

        void Read(Table table, string tab)
        {
            faults.AddIf(
                !table.Columns.Contains(KEY), table, $"Its first line must name the columns: {KEY}, a tab and English.");
            foreach (var language in table.Columns.Where(column => column != KEY))
            {
                foreach (var row in table.Rows.Where(row => row[language].Length > 0))
                    faults.AddIf(!Tab(tab, language).TryAdd(row[KEY], row[language]), row, $"The key {row[KEY]} has a text already.");
            }
        }

        Dictionary<string, string> Tab(string tab, string language)
        {
            if (!tabs.TryGetValue((tab, language), out var texts))
                tabs.Add((tab, language), texts = new(StringComparer.OrdinalIgnoreCase));
            return texts;
        }
    }

    private sealed record StringTable(IReadOnlyList<StringTable.Pair> _dict)
    {
        public sealed record Pair(string K, string V);
    }
}
