/*
 * Offers one JSON file for each kind of record, with a fingerprint of its finished text, so that a
 * changed table touches just the files whose text it changes.
 */
using Amberlea.ContentBuild.Checks;
using Amberlea.Data;

namespace Amberlea.ContentBuild.Tables;

/// <summary>The tables as the files of records that the game loads.</summary>
public sealed class DesignDataStep : IContentStep
{
    public string Folder => "data";

    public IReadOnlyList<string> Sources => [ContentTables.FOLDER];

    public string Program => Fingerprints.OfPrograms(typeof(BaseData));

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
        var faults = new Faults();
        var tables = ContentTables.Read(content, faults);
        var records = DesignRecords.Make(tables, faults);
        ContentChecks.Run(tables, faults);
        // Stands before the files are handed out, so gathered faults keep them from being written.
        faults.ThrowIfAny();
        return records.Files.Select(
            file => new BuiltFile($"{file.Key}.json", Fingerprints.Of(file.Value), path => File.WriteAllText(path, file.Value)));
    }
}
