using System.Text;
using Amberlea.ContentBuild.Tables;
using Engine;
using Quillon.Extensions;
using Quillon.Keystrand.DLC;
using Quillon.Lists;

namespace Amberlea.ContentBuild;

/// <summary>Packs built design data and texts for players who have the game already. They take the place of what came with it.</summary>
public static class Parcel
{
    private const string TEXTS = "LocalisationDLC_";

    /// <param name="folder">Where the files go, with the manifest that lists them.</param>
    /// <param name="names">The files to pack, such as "ItemData" or "LocalisationDLC_English"; all of them if there are none.</param>
    /// <returns>The names that were packed.</returns>
    public static IReadOnlyList<string> Write(ContentTree content, string folder, string key, IReadOnlyList<string> names)
    {
        var files = Directory.EnumerateFiles(Path.Combine(content.Built, "data"), "*.json").ToDictionary(
            file => Path.GetFileNameWithoutExtension(file), File.ReadAllText);
        foreach (var (language, texts) in Texts(content))
            files.Add(TEXTS + language, texts);
        if (names.FirstOrDefault(name => !files.ContainsKey(name)) is { } unknown)
            throw new ContentException(
                unknown, $"nothing of this name can be packed. There are {string.Join(", ", files.Keys.Order(StringComparer.Ordinal))}.");

        var encryption = new EncryptionProvider(key);
        Directory.CreateDirectory(folder);
        var packed = names.Count > 0 ? names : [.. files.Keys.Order(StringComparer.Ordinal)];
        var items = packed.Select(name =>
        {
            var text = encryption.Encrypt(files[name]);
            File.WriteAllText(Path.Combine(folder, name + ".json"), text);
            return new ManifestItemData { id = name, file = name, type = "json", md5 = SumOf(files[name]), md5enc = SumOf(text) };
        });
        File.WriteAllText(Path.Combine(folder, DLCDataManager.MANIFEST_ASSET_NAME), encryption.Encrypt(JsonHelper.ToJson(items.ToArray())));
        return packed;
    }

    /// <summary>The texts of each language in one table.</summary>
    private static IEnumerable<(string Language, string Texts)> Texts(ContentTree content) =>
        from file in Directory.EnumerateFiles(Path.Combine(content.Built, new TextsStep().Folder), "*.json").Order(StringComparer.Ordinal)
        group file by Path.GetFileNameWithoutExtension(file).Split('_')[1] into language
        select (language.Key, PlainJson.Write(Joined(language)));

    private static SerializableStringDictionary Joined(IEnumerable<string> files)
    {
        var texts = new SerializableStringDictionary();
        foreach (var file in files)
        {
            var table = new SerializableStringDictionary();
            table.LoadJson(File.ReadAllText(file));
            foreach (var entry in table)
                texts.AddKeyValue(entry.K, entry.V);
        }

        return texts;
    }

    private static string SumOf(string text) => DLCDataManager.MD5Of(Encoding.UTF8.GetBytes(text));
}
