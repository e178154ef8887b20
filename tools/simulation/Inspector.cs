using System.Text.RegularExpressions;
using Amberlea.App;
using Amberlea.Tests;
using Newtonsoft.Json.Linq;

namespace Amberlea.Simulation;

/// <summary>Looks over the player's shoulder: at the log, at the texts on the screen, and at what becomes of the save.</summary>
internal sealed partial class Inspector
{
    /// <summary>Warnings that tell of ordinary things. All others are faults: a missing picture, figure or sound is one.</summary>
    private static readonly string[] CHATTER =
    [
        "Setting trails for bee",
        "EventDirector starting",
        "TryStartNewShipmentEvent",
        "expectedRate",
    ];

    private readonly HeadlessGame _game;
    private readonly Journal _journal;
    private JToken? _written;
    private bool _isReadBack;

    public Inspector(HeadlessGame game, Journal journal)
    {
        (_game, _journal) = (game, journal);
        game.OnRestarting += () =>
        {
            var save = game.Runtime.Project.Resolve<MellixGameData>();
            save.OnPostGameDataAppliedComplete += () =>
            {
                Compare(_written, JToken.Parse(save.ToJson()));
                _isReadBack = true;
            };
        };
    }

    /// <summary>A text that is missing shows its key, and one without its arguments their numbers.</summary>
    public void Read(Scene scene)
    {
        foreach (var label in scene.FindAll<Label>().Where(label => label.IsOn && Unfinished().IsMatch(label.ShownText)))
            _journal.NoteFault($"{scene.Name} shows \"{label.ShownText}\"");
    }

    /// <summary>The player turns away from the window, and the game saves. The frames are so short that nothing else happens.</summary>
    public void SeeOff()
    {
        if (_written is not null && !_isReadBack)
            _journal.NoteFault("The game started without reading its save");
        foreach (var scene in _game.Runtime.Scenes.Loaded)
            Read(scene);

        _game.Frames(3, seconds: 0).Runtime.ChangeFocus(false);
        _game.Frames(10, seconds: 0);
        (_written, _isReadBack) = (JToken.Parse(_game.Get<MellixGameData>().ToJson()), false);
        foreach (var line in _game.Lines.Where(line => line.Level is LogLevel.Warning or LogLevel.Error))
        {
            if (line.Level == LogLevel.Error || !CHATTER.Any(words => line.Text.Contains(words, StringComparison.Ordinal)))
                _journal.NoteFault($"{line.Level}: {line.Text}");
        }
    }

    [GeneratedRegex(@"[A-Z0-9]{2}_[A-Z0-9]|\{\d\}|\[\[")]
    private static partial Regex Unfinished();

    private void Compare(JToken? written, JToken? read)
    {
        if (JToken.DeepEquals(written, read))
            return;

        if (written is JObject before && read is JObject after)
        {
            foreach (var name in before.Properties().Concat(after.Properties()).Select(member => member.Name).Distinct())
                Compare(before[name], after[name]);
            return;
        }

        _journal.NoteFault($"The save reads back differently at {(written ?? read)!.Path}");
    }
}
