using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Levels;
using Amberlea.Overworld;
using Amberlea.Tests;
using Amberlea.Tutorials;
using Xunit.Sdk;

namespace Amberlea.Simulation;

/// <summary>
/// A typical player with ordinary luck. She comes at her hours, does whatever there is to do and closes the game again. She is given
/// nothing and changes no saved value: all goes through taps, drags and what the buttons call.
/// </summary>
internal sealed class Player : IDisposable
{
    private const double SECONDS_BETWEEN_ROUNDS = 25;

    /// <summary>After so many rounds with nothing to do she leaves early.</summary>
    private const int IDLE_ROUNDS = 4;

    private readonly DateTimeOffset _firstMidnight;
    private readonly HeadlessGame _game;
    private readonly Inspector _inspector;
    private readonly Ear _ear = new();
    private readonly Activity[] _activities;
    private DateTimeOffset _endOfVisit;

    /// <param name="firstMidnight">The beginning of the day on whose evening she finds the game.</param>
    public Player(int luck, DateTimeOffset firstMidnight)
    {
        var begin = firstMidnight.AddHours(Rhythm.FIRST_DAY[0].Hour);
        (_firstMidnight, Luck) = (firstMidnight, new(luck));
        _game = HeadlessGame.BeforeLoginAt(begin, new(luck));
        Journal = new(begin, () => Now);
        _inspector = new(_game, Journal);
        _ear.ListenTo(_game.Runtime.Audio);
        _game.OnRestarting += () => _ear.ListenTo(_game.Runtime.Audio);
        Hands = new(_game, _inspector, Luck);
        _activities =
        [
            new Gardening(this), new Merging(this), new Crafting(this), new Exploring(this), new Trading(this), new Befriending(this),
            new Shopping(this), new Reading(this),
        ];
    }

    /// <summary>Gets a line about her progress.</summary>
    public Action<string>? OnDayEnded { get; init; }

    public Random Luck { get; }
    public Journal Journal { get; }
    public Hands Hands { get; }
    public Needs Needs { get; } = new();
    public DateTimeOffset Now => _game.Runtime.Clock.DeviceTime;
    public bool HasTime => Now < _endOfVisit;

    private bool IsThrough =>
        Journal.Stories == Journal.StoryCount && Journal.Levels.Count >= _game.Get<MilestoneManager>().GetCurrentMaxLevel() - 1;

    /// <summary>Plays whenever it is time. What ends the game early is among the journal's faults.</summary>
    /// <param name="lastDay">None to play until the stories and the levels are at their end.</param>
    public void Play(Rhythm rhythm, int? lastDay)
    {
        try
        {
            for (var day = 0; day < (lastDay ?? rhythm.Days) && (day == 0 || lastDay is not null || !IsThrough); day++)
            {
                foreach (var visit in day == 0 ? Rhythm.FIRST_DAY : rhythm.Visits)
                    Play(_firstMidnight.AddDays(day).AddHours(visit.Hour), visit.Minutes);
                OnDayEnded?.Invoke($"day {day + 1}: level {Journal.Levels.Count}, {Journal.Stories} stories, hint {Journal.Hints}");
            }
        }
        catch (Exception fault)
        {
            Journal.NoteFault(fault is XunitException ? fault.Message : fault.ToString());
            _game.Picture("fault");
        }
    }

    /// <summary>Leaves the files of device and server as the desktop program expects them.</summary>
    public void Keep(string folder)
    {
        Copy(_game.Platform.FolderOf("device"), folder);
        Copy(_game.Platform.FolderOf("server"), Path.Combine(folder, "server"));

        static void Copy(string from, string to)
        {
            foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
            {
                var copy = new FileInfo(Path.Combine(to, Path.GetRelativePath(from, file)));
                copy.Directory!.Create();
                File.Copy(file, copy.FullName);
            }
        }
    }

    public void PrintSounds(TextWriter output) => _ear.Print(output, _game.Runtime.Audio.Bank, Journal.Visits);

    public void Dispose() => _game.Dispose();

    private void Play(DateTimeOffset begin, int minutes)
    {
        var actsBefore = Journal.Acts;
        _endOfVisit = begin.AddMinutes(minutes);
        if (Journal.Visits == 0)
        {
            Beginner.Begin(_game);
            Arrive();
            new Beginner(_game).FinishTutorial();
            _game.FrameSeconds = Clock.MAX_STEP;
        }
        else
        {
            _game.Crash(after: begin - Now);
            Arrive();
        }

        for (var idle = 0; HasTime && idle < IDLE_ROUNDS;)
            idle = PlayRound() ? 0 : idle + 1;

        Journal.NoteVisit(Journal.Acts - actsBefore, Now - begin);
        TakeStock();
        _inspector.SeeOff();

        // A server under test keeps every request, and so every save.
        _game.Platform.Server.Log.Clear();
    }

    /// <returns>Whether there was anything to do.</returns>
    private bool PlayRound()
    {
        var actsBefore = Journal.Acts;
        foreach (var activity in _activities)
        {
            Hands.Settle();
            Needs.Plan();
            activity.Play();
        }

        Hands.Wait(SECONDS_BETWEEN_ROUNDS);
        return Journal.Acts > actsBefore;
    }

    /// <summary>Every start makes the game's services anew.</summary>
    private void Arrive()
    {
        foreach (var part in (object[])[Hands, Needs, .. _activities])
            _game.Container.Inject(part);

        var (inventory, expeditions) = (_game.Get<Inventory>(), _game.Get<ExpeditionManager>());
        var stories = _game.Get<DataStore>().Get<StoryExpeditionData>();
        Journal.StoryCount = stories.Items.Count;
        inventory.OnItemChanged += (_, item, before, now) =>
            (now > before ? Journal.Today.Gained : Journal.Today.Spent)[item] += Math.Abs(now - before);
        _game.Get<MilestoneManager>().OnPlayerLevelChanged += (_, level) =>
        {
            var plants = _game.Get<GardenGridEntityListController>().AllPlants.Count();
            var (nectar, amber) = (inventory.GetAmount(CurrencyType.NECTAR), inventory.GetAmount(CurrencyType.HC));
            Journal.Levels.Add(new(Journal.Now, nectar, amber, plants, Journal.Stories));
            Journal.Note($"level {level}");
        };
        expeditions.OnExpeditionDestroyed += (id, _) =>
        {
            if (stories.Contains(id))
                Journal.NoteStory(id);
        };
    }

    private void TakeStock()
    {
        var (town, garden) = (_game.Get<OverworldManager>(), _game.Get<GardenGridEntityListController>());
        var friends = _game.Get<ForestFriendManager>().ForestFriendCollection.Values.Select(friend => friend.FriendshipLevel);
        var ranks = _game.Get<BeeListController>().AllBees.Values.Select(bee => bee.BeeModel.Rank);
        Journal.Hints = _game.Get<TutorialManager>().HintTutorial!.CurrentStepIndex;
        Journal.Standing = $"{garden.AllMineControllers.Count} obstacles left, {town.GetDiscoveredRebuiltBuildings().Count} houses, "
            + $"friends {string.Join(' ', friends)}, ranks {string.Join(' ', ranks)}";
        if (_game.Get<ExpeditionManager>().ExpeditionStories.Keys.ToList() is [_, ..] open)
            Journal.Standing += $"\nopen stories: {string.Join(' ', open)}; missing: {string.Join(' ', Needs.Missing)}";
    }
}
