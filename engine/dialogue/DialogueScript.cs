using System.Globalization;
using System.Reflection;
using System.Text;

namespace Engine;

/// <summary>
/// Scenes written as text. "# NAME" begins a scene, "> Command with arguments" does something, and every other line is
/// spoken: "Speaker: text". "//" begins a remark.
/// </summary>
public sealed class DialogueScript
{
    private readonly Dictionary<string, DialogueScene> _scenes = new(StringComparer.Ordinal);

    /// <summary>In the order of the texts, and in these from above.</summary>
    public IReadOnlyCollection<DialogueScene> Scenes => _scenes.Values;

    public DialogueScene? Find(string name) => _scenes.GetValueOrDefault(name);

    /// <summary>Reads all scripts in a folder, by name.</summary>
    public static DialogueScript ReadAll(string folder)
    {
        var script = new DialogueScript();
        if (Directory.Exists(folder))
        {
            foreach (var file in Directory.EnumerateFiles(folder, "*.txt").Order(StringComparer.Ordinal))
                script.Add(Path.GetFileName(file), File.ReadAllText(file));
        }

        return script;
    }

    /// <summary>Adds the scenes of a text.</summary>
    /// <param name="file">Its name, for messages.</param>
    /// <exception cref="FormatException">It can't be read; the message says where and why.</exception>
    public void Add(string file, string text)
    {
        List<DialogueStep>? steps = null;
        var (name, number, spoken) = ("", 0, 0);
        foreach (var line in text.Split('\n').Select(l => l.Trim()))
        {
            var place = $"{file}, line {++number}";
            if (line.Length == 0 || line.StartsWith("//", StringComparison.Ordinal))
                continue;

            if (line[0] == '#')
            {
                (name, steps, spoken) = (line[1..].Trim(), [], 0);
                if (name.Length == 0 || name.Contains(' '))
                    throw new FormatException($"{place}: A scene needs a name in one word.");
                if (!_scenes.TryAdd(name, new(name, steps)))
                    throw new FormatException($"{place}: There is a scene {name} already.");
                continue;
            }

            if (steps is null)
                throw new FormatException($"{place}: This stands before the first scene. A scene begins with \"# NAME\".");

            steps.Add(line[0] == '>' ? ReadCommand(line[1..], place) : ReadSpeech(line, name, ++spoken, place));
        }
    }

    /// <summary>A line may begin with its own key in brackets; otherwise the key is the scene's name and the line's number.</summary>
    private static DialogueSpeech ReadSpeech(string line, string scene, int number, string place)
    {
        if (line[0] != '[')
            return new($"{scene}_{number}", line, place);

        var end = line.IndexOf(']');
        return end > 1 && end < line.Length - 1
            ? new(line[1..end], line[(end + 1)..].TrimStart(), place)
            : throw new FormatException($"{place}: A key in brackets is followed by its text.");
    }

    private static DialogueCommand ReadCommand(string line, string place)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        var (quoted, begun) = (false, false);
        foreach (var letter in line)
        {
            if (letter == '"')
            {
                (quoted, begun) = (!quoted, true);
            }
            else if (letter != ' ' || quoted)
            {
                word.Append(letter);
                begun = true;
            }
            else if (begun)
            {
                words.Add(word.ToString());
                word.Clear();
                begun = false;
            }
        }

        if (quoted)
            throw new FormatException($"{place}: A closing quotation mark is missing.");
        if (begun)
            words.Add(word.ToString());
        return words.Count > 0 ? new(words[0], words[1..], place) : throw new FormatException($"{place}: A command needs a name.");
    }
}

/// <summary>What happens one after the other under a name.</summary>
public sealed record DialogueScene(string Name, IReadOnlyList<DialogueStep> Steps);

/// <param name="Place">File and line, for messages.</param>
public abstract record DialogueStep(string Place);

/// <summary>A spoken line.</summary>
/// <param name="Key">The key of its text in the string tables.</param>
/// <param name="Text">As the script has it, the speaker's name included.</param>
public sealed record DialogueSpeech(string Key, string Text, string Place) : DialogueStep(Place)
{
    public string LineID => "line:" + Key;
}

public sealed record DialogueCommand(string Name, IReadOnlyList<string> Arguments, string Place) : DialogueStep(Place)
{
    /// <summary>The arguments as a method takes them; those that it has defaults for may be missing at the end.</summary>
    /// <exception cref="FormatException">They don't fit; the message says where and why.</exception>
    public object?[] ArgumentsFor(MethodInfo method)
    {
        var parameters = method.GetParameters();
        return Arguments.Count > parameters.Length
            ? throw new FormatException($"{Place}: {Name} takes {parameters.Length} arguments, not {Arguments.Count}.")
            : [.. parameters.Select((parameter, i) => i < Arguments.Count ? Convert(parameter, Arguments[i]) : Default(parameter))];
    }

    private object Convert(ParameterInfo parameter, string text)
    {
        if (parameter.ParameterType == typeof(string))
            return text;
        if (parameter.ParameterType == typeof(float)
            && float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            return number;
        if (parameter.ParameterType == typeof(bool) && bool.TryParse(text, out var flag))
            return flag;

        throw new FormatException(
            $"{Place}: \"{text}\" is no {(parameter.ParameterType == typeof(float) ? "number" : "\"true\" or \"false\"")} for {parameter.Name} of {Name}.");
    }

    private object? Default(ParameterInfo parameter) => parameter.HasDefaultValue
        ? parameter.DefaultValue
        : throw new FormatException($"{Place}: {Name} needs {parameter.Name}.");
}
