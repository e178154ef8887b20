/*
 * Checks dialogue scripts against the commands, words, pictures and figures that the game really
 * has. Run passes speeches to TextChecks and commands to Check, which finds the method behind a
 * command by reflection and tests the arguments against its parameters. FindUnwritten works
 * separately and looks for cutscene rows without a script. Faults in a script are added at the
 * place of the step, so one bad command doesn't hide the next.
 */
using System.Reflection;
using Amberlea.ContentBuild.Tables;
using Amberlea.Cutscenes;
using Engine;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Proves that the stage understands what scripts ask of it, and that all they show was drawn.</summary>
public static class ScriptChecks
{
    /// <summary>
    /// Collects the public methods marked as script commands in the controller's assembly. Names
    /// must be unique, since ToDictionary throws on a second one, and upper and lower case must
    /// match the script.
    /// </summary>
    private static readonly Dictionary<string, MethodInfo> COMMANDS = typeof(CutsceneController).Assembly.GetTypes()
        .SelectMany(type => type.GetMethods())
        .Where(method => method.IsDefined(typeof(ScriptCommandAttribute)))
        .ToDictionary(method => method.GetCustomAttribute<ScriptCommandAttribute>()!.Name, StringComparer.Ordinal);

    private static readonly CutsceneControllerTools WORDS = new();

    public static void Run(DialogueScript script, PictureIndex pictures, SkeletonLibrary figures, Faults faults)
    {
        foreach (var speech in script.Scenes.SelectMany(scene => scene.Steps.OfType<DialogueSpeech>()))
            TextChecks.CheckSigns(speech.Text, speech.Place, faults);

        foreach (var command in script.Scenes.SelectMany(scene => scene.Steps.OfType<DialogueCommand>()))
        {
            try
            {
                Check(command, pictures, figures, reason => faults.Add(command.Place, reason));
            }
            catch (FormatException wrong)
            {
                // The message must begin with the command's place and two more characters. They
                // are cut off because the place is passed separately: for a place of 10 characters
                // the text starts at index 12.
                faults.Add(command.Place, wrong.Message[(command.Place.Length + 2)..]);
            }
        }
    }

    /// <summary>Every cutscene that the game may play has a script.</summary>
    public static void FindUnwritten(DialogueScript script, ContentTables tables, Faults faults)
    {
        foreach (var row in tables["cutscenes"].Rows)
            faults.AddIf(
                script.Find(row["CutsceneID"]) is null, row, $"The cutscene {row["CutsceneID"]} has no script in content/scripts.");
    }

    private static void Check(DialogueCommand command, PictureIndex pictures, SkeletonLibrary figures, Action<string> complain)
    {
        if (!COMMANDS.TryGetValue(command.Name, out var method))
        {
            complain($"There is no command {command.Name}.");
            return;
        }

        foreach (var (parameter, value) in method.GetParameters().Zip(command.ArgumentsFor(method)))
        {
            // Arguments that were converted to another type have no vocabulary to be checked
            // against.
            if (value is not string word)
                continue;

            try
            {
                // The lookup is made only to see whether it throws; its result is dropped. The
                // parameter's name picks the vocabulary, so renaming easeType in a command's
                // method would silently end the check for it.
                _ = parameter.Name switch
                {
                    "easeType" => (object)WORDS.GetEaseFromStringID(word),
                    "transitionType" => WORDS.GetTransitionType(word),
                    "stagePosition" => WORDS.GetStagePosition(word),
                    _ => word,
                };
            }
            catch (ArgumentOutOfRangeException)
            {
                complain($"{command.Name} doesn't know the word {word} for {parameter.Name}.");
            }
        }

        if (command.Name == "RegisterProp" && !pictures.Pictures.ContainsKey(command.Arguments[0]))
            complain($"There is no picture {command.Arguments[0]}.");
        // The figure is the second argument. A skin is looked up only if the figure exists and
        // exactly three arguments are given.
        if (command.Name == "RegisterSkeletonProp" && !figures.Keys.Contains(command.Arguments[1]))
            complain($"There is no figure {command.Arguments[1]}.");
        else if (command.Name == "RegisterSkeletonProp" && command.Arguments is [_, var figure, var skin]
            && !figures.Find(figure).Skins.ContainsKey(skin))
            complain($"The figure {figure} has no skin {skin}.");
    }
}
