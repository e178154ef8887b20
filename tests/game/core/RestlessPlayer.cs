using System.Numerics;
using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Tests.Events;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Hive;
using Amberlea.Tests.Overworld;
using Amberlea.Tutorials;

namespace Amberlea.Tests.Core;

/// <summary>
/// Taps, drags and interrupts at random, without waiting for anything to end. She prefers what she has seldom touched, which
/// takes her through the screens. The same seed plays the same game.
/// </summary>
internal sealed class RestlessPlayer(HeadlessGame game, int seed)
{
    private const double LONG_FRAME = 0.1;
    private const int MOUSE = -1;

    private static readonly Vector2[] WINDOWS = [new(1280, 720), new(1720, 720), new(960, 720), new(720, 1000), new(400, 240)];
    private static readonly string[] WORLDS = ["GardenScene", "HiveScene", "OverworldScene"];
    private static readonly string[] WAYS_OUT = ["Close", "Decline", "Continue", "Accept", "Tap area", "Back"];

    private static readonly ItemAmount[] WINDFALLS = [new(CurrencyType.XP, 400), new(CurrencyType.HC, 30), new(new("BUNDLE_WALNUT"), 1)];

    /// <summary>These end the game on purpose.</summary>
    private static readonly string[] UNTOUCHED = ["Erase", "Logout"];

    private readonly RandomSource _random = new(seed);
    private readonly Dictionary<string, int> _touches = [];
    private readonly HashSet<string> _belongingsSinceStart = [];
    private readonly HashSet<string> _eventsSinceStart = [];
    private int _checkedLines;
    private int _ornaments;

    /// <summary>What she has done, for finding the way to a fault.</summary>
    public List<string> Diary { get; } = [];

    /// <summary>The tutorial hides buttons and holds the camera on purpose, and counts on her getting nothing unearned.</summary>
    private bool IsBeginner => game.Get<TutorialManager>().MainTutorial!.CurrentStepIndex < TutorialManager.MAIN_STEP_COUNT;

    private Input Input => game.Runtime.Input;

    private Vector2 Anywhere => game.Runtime.Screen.Size * new Vector2(_random.Unit(), _random.Unit());

    public void Fidget(int steps)
    {
        try
        {
            LoseFocus(frames: 10);
            for (var step = 0; step < steps; step++)
                Step();
            if (!IsBeginner)
                ComeToRest();
        }
        catch (Exception fault)
        {
            throw new InvalidOperationException($"Seed {seed}, in {game.Screens}, after\n{string.Join('\n', Diary.TakeLast(14))}", fault);
        }
    }

    private void Step()
    {
        switch (_random.Below(200))
        {
            case < 115: Tap(Aim(), times: _random.Pick([1, 1, 1, 2, 2, 3])); break;
            case < 135: Fumble(); break;
            case < 166: Drag(); break;
            case < 168: Tap(new(null, Anywhere)); break;
            case < 170 when !IsBeginner: BeLucky(); break;
            case < 174 when !IsBeginner: BringTripHome(); break;
            case < 179: LookAround(); break;
            case < 197: Interrupt(); break;
            case < 199 when !IsBeginner: ComeToRest(); break;
            default: Leave(); break;
        }

        Wait(_random.Pick([0, 0, 1, 2, 4, 6, 8]), LONG_FRAME);
        Assert.False(game.Runtime.Drawing.Draw().Pieces.IsEmpty);
    }

    private void Tap(Target target, int times = 1)
    {
        Note($"tap {target} x{times}");
        for (; times > 0; times--)
        {
            if (UNTOUCHED.Contains(Input.Find(target.Point)?.FindAbove<Button>()?.Object.Name))
                return;

            Input.Press(MOUSE, target.Point);
            Wait();
            Input.Release(MOUSE, target.Point);
            Wait();
        }
    }

    /// <summary>Several fingers and mouse buttons come down, move and let go in any order, while screens change under them.</summary>
    private void Fumble()
    {
        Dictionary<int, Vector2> down = [];
        for (var moves = _random.Range(3, 14); moves > 0; moves--)
        {
            var (finger, target) = (_random.Range(-2, 2), Aim());
            if (down.TryAdd(finger, target.Point))
            {
                Note($"finger {finger} down on {target}");
                Input.Press(finger, target.Point);
            }
            else if (_random.Below(4) == 0)
            {
                Note($"finger {finger} over to {target}");
                Input.Move(finger, down[finger] = target.Point);
            }
            else
            {
                Lift(finger);
            }

            Wait(_random.Pick([0, 1, 1, 2]), LONG_FRAME);
        }

        down.Keys.ToList().ForEach(Lift);
        Wait();

        void Lift(int finger)
        {
            Note($"finger {finger} up");
            down.Remove(finger, out var point);
            Input.Release(finger, point);
        }
    }

    private void Drag()
    {
        const int MOVES = 4;
        var (from, to) = (Aim(), _random.Below(3) == 0 ? new(null, Anywhere) : Aim());
        Note($"drag {from} to {to}");
        Input.Press(MOUSE, from.Point);
        Wait(_random.Pick([1, 1, 6]), LONG_FRAME);

        // Lists let go of an item only when it is pulled straight out of them.
        Input.Move(MOUSE, from.Point + _random.Pick<Vector2>([new(0, 30), new(0, -30), new(30, 0), new(-30, 0)]));
        for (var move = 1; move <= MOVES; move++)
        {
            Wait();
            Input.Move(MOUSE, Vector2.Lerp(from.Point, to.Point, move / (float)MOVES));
            if (_random.Below(16) == 0)
                Interrupt();
        }

        Wait();
        if (_random.Below(60) == 0)
            Leave();
        Input.Release(MOUSE, to.Point);
        Wait();
    }

    /// <summary>A new level brings its dialogs into whatever she is doing.</summary>
    private void BeLucky()
    {
        var luck = _random.Pick(WINDFALLS);
        Note($"gain {luck.ItemID}");
        game.Get<Inventory>().AddAmount(luck);
    }

    /// <summary>Without help she would seldom get as far as the sequences on the map.</summary>
    private void BringTripHome()
    {
        var trips = game.Get<ExpeditionManager>().AllExpeditions.Values
            .Where(trip => trip is ExpeditionStory { Timer: null, IsComplete: false }).ToList();
        var isExplorerFree = game.Get<BeeListController>().ExplorerBees.Values.Any(bee => !bee.BeeModel.HasTask);
        if (trips.Count == 0 || !isExplorerFree || !WORLDS.Contains(game.Screens))
            return;

        var trip = game.Send(_random.Pick(trips).ExpeditionID.Value);
        Note($"{trip.ExpeditionID} comes home");
        trip.WasSuccessful = true;
        trip.Timer!.HurryTimerFully();
    }

    private void LookAround()
    {
        Note("wheel");
        Input.Move(MOUSE, Anywhere);
        Input.TurnWheel(_random.Range(-6, 4));
        Wait();
    }

    private void Interrupt()
    {
        switch (_random.Below(10))
        {
            case < 5:
                PressEscape();
                break;
            case < 7:
                LoseFocus(_random.Below(3));
                break;
            case < 8:
                game.Runtime.Screen.Size = _random.Pick(WINDOWS);
                Note($"resize to {game.Runtime.Screen.Size}");
                break;
            default:
                var pause = Pause();
                Note($"doze for {pause}");
                Wait(seconds: pause.TotalSeconds);
                break;
        }

        Wait();
    }

    /// <summary>The game saves when that happens.</summary>
    private void LoseFocus(int frames)
    {
        Note("lose focus");
        _belongingsSinceStart.Add(Belongings());
        game.Runtime.ChangeFocus(false);
        Assert.Empty(Input.Pointers);
        Wait(frames);
        game.Runtime.ChangeFocus(true);
    }

    private void PressEscape()
    {
        Note("escape");
        Input.PressKey(Key.Escape);
        Input.ReleaseKey(Key.Escape);
        Wait();
    }

    private TimeSpan Pause() => TimeSpan.FromSeconds(_random.Pick([8, 8, 8, 30, 30, 200, 200, 1500, 1500, 8000, 8000, 90_000]));

    /// <summary>A closed game comes back with all that she had; a killed one with what she had at some moment.</summary>
    private void Leave()
    {
        var isKilled = _random.Below(2) == 0;
        Note(isKilled ? "kill" : "close");
        if (!isKilled)
        {
            _belongingsSinceStart.Clear();
            LoseFocus(frames: 10);
        }

        var window = game.Runtime.Screen.Size;
        var last = Belongings();
        game.Crash().Runtime.Screen.Size = window;
        var now = Belongings();

        // An event that ends during the start pays for what was left of it.
        _eventsSinceStart.Add(RunningEvents());
        Assert.True(
            _belongingsSinceStart.Contains(now) || _eventsSinceStart.Count > 1,
            $"She had {Only(last, now)} and has {Only(now, last)}.");
        _eventsSinceStart.Clear();
        (_checkedLines, _ornaments) = (0, 0);
        Wait();

        static string Only(string these, string those) => string.Join(' ', these.Split(' ').Except(those.Split(' ')));
    }

    /// <summary>However she left things, closing what is open leads to a world in which she can play on.</summary>
    private void ComeToRest()
    {
        Note("come to rest");
        for (var (tries, calm) = (0, 0); calm < 3; tries++)
        {
            Wait(4, LONG_FRAME);
            var obstacle = WhatHoldsHerBack();
            Assert.True(tries < 150, $"She can't play on: {obstacle}");
            calm = obstacle is null ? calm + 1 : 0;
            if (obstacle is null)
                continue;

            var targets = Targets();
            if (game.Runtime.Scenes.Find<CutsceneSceneAssistant>() is { } cutscene && game.Get<CutsceneSceneController>().IsLoaded)
                cutscene.SkipButtonClicked();
            else if (WAYS_OUT.SelectMany(way => targets.Where(target => target.Thing!.Name == way)).FirstOrDefault() is { } way)
                Tap(way);
            else if (tries % 2 == 0)
                PressEscape();
            else if (!WORLDS.Contains(game.Screens))
                Tap(new(null, Anywhere));
        }

        var (garden, expeditions) = (game.Garden.AllEntities.Select(e => e.EntityID), game.Get<ExpeditionManager>().AllExpeditions.Keys);
        foreach (var bee in game.Get<BeeListController>().AllBees.Values.Select(bee => bee.BeeModel).Where(bee => bee.HasTask))
            Assert.Contains(bee.CurrentTask, garden.Concat(expeditions));
    }

    private string? WhatHoldsHerBack() =>
        !WORLDS.Contains(game.Screens) ? game.Screens
        : game.Get<ModalDialogController>() is not { CanDisplayDialog: true, DialogQueueLength: 0 } ? "the dialog queue is held"
        : game.Get<CameraController>() is not { IsPlayerInputBlocked: false, LockCamera: false } ? "the camera is held"
        : !Targets().Exists(target => target.Thing!.Parent?.Name == "Travel") ? "no travel button takes a tap"
        : null;

    private Target Aim()
    {
        var targets = Targets();
        if (targets.Count == 0)
            return new(null, Anywhere);

        var target = targets.MinBy(t => (_touches.GetValueOrDefault(t.Kind) + 1) * Dullness(t.Thing!) * (0.05f + _random.Unit()))!;
        _touches[target.Kind] = _touches.GetValueOrDefault(target.Kind) + 1;
        return target;

        // Ways out are dull, or she would leave every panel before she has tried it.
        static int Dullness(SceneObject thing) =>
            thing.Name is "Close" or "Back" or "Blocker" || thing.Parent?.Name == "Travel" ? 4
            : thing.Transform is UiRect && thing.Get<Control>() is null ? 6
            : 1;
    }

    /// <summary>What takes a pointer now: buttons, things in the world, and whatever lies under some random points.</summary>
    private List<Target> Targets()
    {
        var (scenes, camera) = (game.Runtime.Scenes.Loaded, game.Runtime.Drawing.MainCamera!);
        var buttons = scenes.SelectMany(scene => scene.FindAll<Control>()).Select(control => control.Object.FindAbove<Canvas>()!.IsInWorld
            ? camera.ToScreen(control.Transform.Position)
            : ((UiRect)control.Transform).WorldRect.Centre);
        var things = scenes.SelectMany(scene => scene.FindAll<HitShape>()).Select(shape => camera.ToScreen(shape.Bounds.Centre));
        var window = new Rect(Vector2.Zero, game.Runtime.Screen.Size);
        var found = buttons.Concat(things).Concat(Enumerable.Range(0, 30).Select(_ => Anywhere)).Where(point => window.Contains(point))
            .Select(point => new Target(Input.Find(point) is { } hit ? hit.FindAbove<Control>()?.Object ?? hit : null, point))
            .Where(target => target.Thing is not null && !UNTOUCHED.Contains(target.Thing.Name))
            .DistinctBy(target => target.Thing);
        if (game.Runtime.Scenes.Find<HiveSceneBackButtonHUD>() is not null && game.Runtime.Scenes.Find<MergeGridView>() is { } table)
            found = found.Concat(game.Table.AllGridItems.Keys.Select(cell => new Target(table.Object, game.PointOf(cell))));
        return [.. found];
    }

    private void Wait(int frames = 1, double seconds = 1 / 60.0)
    {
        for (; frames > 0; frames--)
        {
            game.Frames(1, seconds);
            _belongingsSinceStart.Add(Belongings());
            _eventsSinceStart.Add(RunningEvents());
            CheckOrnaments();
            for (; _checkedLines < game.Lines.Count; _checkedLines++)
                Assert.False(game.Lines[_checkedLines].Level == LogLevel.Error, game.Lines[_checkedLines].Text);
        }
    }

    /// <summary>An ornament is in the bag or in the garden in every frame, also while it is dragged.</summary>
    private void CheckOrnaments()
    {
        var count = game.Get<Inventory>().GetItems(InventoryCategoryType.Decoration).Values.Sum()
            + game.Garden.AllDecorationControllers.Count;
        Assert.True(count >= _ornaments, "An ornament is lost.");
        _ornaments = count;
    }

    /// <summary>All that is in her bag, on the merge table and in the garden. Offers come and go by themselves.</summary>
    private string Belongings()
    {
        var bag = game.Bucket<InventoryCategories>().Values.SelectMany(items => items).Select(item => $"{item.Key}:{item.Value}");
        var table = game.Table.AllGridItems.Where(cell => !cell.Value.Value.Contains("OFFER"))
            .Select(cell => $"{cell.Value}@{cell.Key.X},{cell.Key.Y}");
        var garden = game.Garden.AllEntities.Where(entity => entity is PlantController or DecorationController)
            .Select(entity => $"{entity.ItemID}@{entity.GridPosition.X},{entity.GridPosition.Y}");
        return string.Join(' ', bag.Concat(table).Concat(garden).Order(StringComparer.Ordinal));
    }

    private string RunningEvents() => string.Join(' ', game.Director.ShipmentEventControllers.Keys);

    private void Note(string deed) => Diary.Add($"{game.Runtime.Clock.SecondsSinceStart:F2} [{game.Screens}] {deed}");

    private sealed record Target(SceneObject? Thing, Vector2 Point)
    {
        public string Kind => $"{Thing?.Scene.Name}/{Thing?.Parent?.Name}/{Thing?.Name}";

        public override string ToString() => Thing is null ? $"{Point}" : Kind;
    }
}
