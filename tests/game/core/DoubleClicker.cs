using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text.RegularExpressions;
using Pointer = global::Engine.Pointer;

namespace Amberlea.Tests.Core;

/// <summary>
/// Plays two games alike, but for one thing: what she clicks in the first, she double-clicks in the second, and that must make no
/// difference. She finds by herself what takes a click, and where nothing new is left, Escape must lead on.
/// </summary>
internal sealed partial class DoubleClicker(Func<HeadlessGame> start, int seed) : IDisposable
{
    private const int MOUSE = -1;
    private const double LONG_FRAME = 0.1;

    /// <summary>In frames between both clicks, from a quick hand's to a slow one's.</summary>
    private static readonly int[] PAUSES = [4, 9, 18, 27, 36];

    /// <summary>
    /// Here the second click is meant for more of the same: stories, free parcels, bundles for the table. What Odile gives is drawn by lot.
    /// </summary>
    private static readonly string[] MORE_OF_THE_SAME = ["/Continue", "/Stall/", "/Bubble/", "/Take", "ItemBundleUI/", "/Present/"];

    private static readonly string[] WAYS_OUT = ["Close", "Decline", "Accept", "Back", "Blocker"];

    /// <summary>These end the game on purpose.</summary>
    private static readonly string[] LAST_QUESTIONS = ["Erase my data", "Log out"];

    private readonly RandomSource _random = new(seed);
    private readonly Dictionary<string, int> _clicks = [];
    private readonly List<string> _faults = [];
    private HeadlessGame _once = start();
    private HeadlessGame _twice = start();
    private int _vainEscapes;

    /// <returns>What a second click has changed, and where Escape did nothing.</returns>
    public IReadOnlyList<string> Walk(int steps)
    {
        for (; steps > 0; steps--)
        {
            var targets = Targets();
            if (targets.Where(t => !_clicks.ContainsKey(t.Kind)).MinBy(t => WAYS_OUT.Contains(t.Thing.Name)) is { } unknown)
                Try(unknown);
            else if (targets.Count == 0 || _vainEscapes > 0 || _random.Below(3) == 0)
                PressEscape();
            else
                Go(targets.MinBy(t => _clicks[t.Kind] * (0.1f + _random.Unit()))!);
        }

        return _faults;
    }

    public void Dispose()
    {
        _once.Dispose();
        _twice.Dispose();
    }

    private static Pointer Click(HeadlessGame game, Vector2 point)
    {
        var input = game.Runtime.Input;
        input.Move(MOUSE, point);
        game.Frames();
        input.Press(MOUSE, point);
        game.Frames();
        var pointer = input.Pointers[0];
        input.Release(MOUSE, point);
        game.Frames();
        return pointer;
    }

    /// <summary>All that she has, reads and can click, and where. An offer is drawn by lot.</summary>
    private static List<string> Describe(HeadlessGame game)
    {
        var camera = game.Runtime.Drawing.MainCamera!;
        var items = game.Bucket<InventoryCategories>().Values.SelectMany(items => items).Select(item => $"{item.Key}: {item.Value}");
        var canvases = game.Runtime.Scenes.Loaded.Where(scene => scene.Name != "ShopPackDetailModalDialog")
            .SelectMany(scene => scene.FindAll<Canvas>()).Where(canvas => !canvas.IsInWorld).Select(canvas => canvas.Object).ToList();
        var texts = canvases.SelectMany(canvas => canvas.FindAll<Label>()).Select(label => $"{KindOf(label.Object)}: {label.ShownText}");
        var controls = from control in canvases.SelectMany(canvas => canvas.FindAll<Control>())
                       let place = ((UiRect)control.Transform).WorldRect.Centre / 16
                       select Invariant($"{KindOf(control.Object)} at {place.X:0} {place.Y:0}, {control.IsUsable} {(control as Toggle)?.IsChecked}");
        var view = Invariant($"view {camera.Transform.Position.X:0.0} {camera.Transform.Position.Y:0.0} {camera.Size:0.0}");
        return [game.Screens, view, .. items, .. texts, .. controls];

        static string Invariant(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Things that differ only in their item are of one kind.</summary>
    private static string KindOf(SceneObject thing) =>
        ItemID().Replace($"{thing.Scene.Name}/{thing.Parent?.Parent?.Name}/{thing.Parent?.Name}/{thing.Name}", "$1");

    [GeneratedRegex(@"\b([A-Z]+)_\w+")]
    private static partial Regex ItemID();

    private static bool TakesClicks(Component component) => Array.Exists(["OnTapped", "OnPointerDown"], step =>
        component.GetType().GetMethod(step, BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Component));

    private static string Only(List<string> these, List<string> those)
    {
        var others = those.ToList();
        return string.Join(" | ", these.Where(line => !others.Remove(line)).Take(4));
    }

    private List<Target> Targets()
    {
        var (scenes, input, camera) = (_once.Runtime.Scenes, _once.Runtime.Input, _once.Runtime.Drawing.MainCamera!);
        var window = new Rect(Vector2.Zero, _once.Runtime.Screen.Size);
        var question = scenes.Find<ModalDialogView>()?.Object.Find<Label>()?.ShownText;
        var widgets = from component in scenes.Loaded.SelectMany(scene => scene.FindAll<Component>())
                      where component.Transform is UiRect && TakesClicks(component)
                      let centre = ((UiRect)component.Transform).WorldRect.Centre
                      select component.Object.FindAbove<Canvas>()!.IsInWorld ? camera.ToScreen(centre) : centre;
        var things = scenes.Loaded.SelectMany(scene => scene.FindAll<HitShape>()).Select(shape => camera.ToScreen(shape.Bounds.Centre));
        var targets = from point in widgets.Concat(things).Where(window.Contains)
                      let hit = input.Find(point)
                      where hit is not null && hit != input.Surface
                      let thing = hit.FindAbove<Control>()?.Object ?? hit
                      where thing.Name != "Accept" || !LAST_QUESTIONS.Contains(question)
                      select new Target(thing, point, $"{question}:{KindOf(thing)}");
        return [.. targets.DistinctBy(target => target.Thing)];
    }

    private void Try(Target target)
    {
        _clicks[target.Kind] = 1;
        var (screens, before, pause) = (_once.Screens, Describe(_once), PAUSES[_clicks.Count % PAUSES.Length]);

        // Whoever has had time to read the question may answer it.
        if (target.Thing.Get<ConfirmationButton>() is not null)
            pause = PAUSES[2];
        var only = Click(_once, target.Point);
        _once.Frames(pause + 3);
        var first = Click(_twice, target.Point);
        _twice.Frames(pause);
        Click(_twice, target.Point);
        Settle();
        var (once, twice) = (Describe(_once), Describe(_twice));
        if (once.SequenceEqual(twice))
            return;

        var isUndone = twice.SequenceEqual(before);
        var isMeant = !isUndone && Array.Exists(MORE_OF_THE_SAME, kind => target.Kind.Contains(kind, StringComparison.Ordinal));
        var hasHitTheSame = only.Pressed is { } one && first.Pressed is { } other && KindOf(one) == KindOf(other); // bees fly away
        if (!isMeant && hasHitTheSame)
            _faults.Add($"[{screens}] {target.Kind}, {pause} frames: {Only(once, twice)}; twice: {(isUndone ? "undone" : Only(twice, once))}");
        Dispose();
        (_once, _twice) = (start(), start());
    }

    private void Go(Target target)
    {
        _clicks[target.Kind]++;
        Click(_once, target.Point);
        Click(_twice, target.Point);
        Settle();
    }

    /// <summary>A celebration lets her wait for its end.</summary>
    private void PressEscape()
    {
        var (screens, before) = (_once.Screens, Describe(_once));
        _once.PressBack();
        _twice.PressBack();
        Settle();
        _vainEscapes = screens.Contains(' ', StringComparison.Ordinal) && Describe(_once).SequenceEqual(before) ? _vainEscapes + 1 : 0;
        if (_vainEscapes != 2)
            return;

        _faults.Add($"[{screens}] Escape leads nowhere.");
        _vainEscapes = 0;
    }

    private void Settle()
    {
        _once.Frames(25, LONG_FRAME);
        _twice.Frames(25, LONG_FRAME);
    }

    private sealed record Target(SceneObject Thing, Vector2 Point, string Kind);
}
