using System.Numerics;
using Amberlea.Collection;
using Amberlea.Cutscenes;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.HUD;
using Amberlea.Overworld;
using Amberlea.Tests;

namespace Amberlea.Simulation;

internal enum Place
{
    Garden,
    Hive,
    Map,
}

/// <summary>
/// How the player works the screen. Whatever she waits for, she answers the dialogs, lines and cutscenes that come between, and she
/// only taps what a pointer would really hit. What keeps her waiting too long ends the game with a fault.
/// </summary>
internal sealed class Hands(HeadlessGame game, Inspector inspector, Random luck)
{
    /// <summary>Longer than the engine lets a frame count, so the time scale makes up for the rest.</summary>
    private const double FRAME_SECONDS = 0.3;
    private const double PRESS_SECONDS = 0.02;
    private const double READING_SECONDS = 0.8;
    private const double PATIENCE_SECONDS = 180;
    private const double SHARE_OF_CUTSCENES_WATCHED = 0.25;

    private static readonly float[] AROUND_THE_MIDDLE = [0, 0.3f, -0.3f];

    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly LetterboxingViewHUDSceneController _letterbox = null!;
    [Inject] private readonly NewFlowerDiscoveredSceneController _banner = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly CameraController _camera = null!;
    [Inject] private readonly GardenSceneController _garden = null!;
    [Inject] private readonly HiveSceneController _hive = null!;
    [Inject] private readonly OverworldSceneController _map = null!;
    [Inject] private readonly ExpeditionPanelSceneController _expeditionPanel = null!;
    [Inject] private readonly ShipmentEventPanelSceneController _stall = null!;

    private SceneController? _awaited;
    private Scene? _popUp;
    private double _popUpSince;
    private bool _watches;
    private bool _agrees;

    private Runtime Runtime => game.Runtime;

    private double Seconds => Runtime.Clock.SecondsSinceStart;

    /// <summary>It opens by itself when Zuduvev arrives, whatever she is doing.</summary>
    private bool IsStallInTheWay => _stall.IsLoadingOrLoaded && _awaited != _stall;

    private bool IsCalm => _dialogs is { CanDisplayDialog: true, DialogQueueLength: 0 }
        && !IsStallInTheWay
        && !_letterbox.IsLoadingOrLoaded
        && !_banner.IsLoadingOrLoaded
        && !_overworld.AutoPanAnimationPlaying
        && !Runtime.Scenes.Loaded.Any(scene => scene.FindOnRoots<FullScreenInputBlocker>() is not null);

    /// <summary>An active component of whatever scene.</summary>
    public T? Find<T>()
        where T : Component => Runtime.Scenes.Find<T>();

    /// <summary>Lets time pass as one frame.</summary>
    public void Wait(double seconds = FRAME_SECONDS)
    {
        Runtime.Clock.TimeScale = (float)Math.Max(1, Math.Min(seconds, FRAME_SECONDS) / Clock.MAX_STEP);
        game.Frames(count: 1, seconds);
    }

    /// <param name="attempt">What she tries in every frame in which nothing else wants an answer.</param>
    public void Until(Func<bool> isDone, string what, Action? attempt = null)
    {
        for (var end = Seconds + PATIENCE_SECONDS; !isDone(); Wait())
        {
            if (Seconds > end)
                Assert.Fail($"She waited in vain for {what}. There is: {game.Screens}");
            if (!Answer())
                attempt?.Invoke();
        }
    }

    /// <summary>Sits through all that holds her back.</summary>
    public void Settle() => Until(() => IsCalm, "the game to come to rest");

    /// <summary>Sits through what her last move has set off, which may take a moment to begin.</summary>
    public void SeeWhatHappens()
    {
        Wait();
        Settle();
    }

    /// <summary>Watches an animation, and sits through what follows it.</summary>
    public void LookOn(double seconds)
    {
        var end = Seconds + seconds;
        Until(() => Seconds >= end && IsCalm, "the game to come to rest");
    }

    /// <summary>Says yes to the question that her last move has raised. To all others she says no.</summary>
    public void Agree()
    {
        _agrees = true;
        SeeWhatHappens();
        _agrees = false;
    }

    /// <summary>Travels by the buttons, unless she is there.</summary>
    public void GoTo(Place place)
    {
        SceneController screen = place switch { Place.Garden => _garden, Place.Hive => _hive, Place.Map => _map };
        Until(() => screen.IsLoaded && IsCalm && !_expeditionPanel.IsLoadingOrLoaded, $"the {place}", () =>
        {
            if (_expeditionPanel.IsLoaded)
                TryClose(_expeditionPanel);
            else if (!screen.IsLoadingOrLoaded && IsCalm)
                TryTap($"Travel/{place}");
        });
    }

    /// <summary>Waits until a panel or a house stands, and reads it.</summary>
    public Scene Await(SceneController screen, Action? attempt = null)
    {
        _awaited = screen;
        Until(() => screen.IsLoaded, screen.SceneAssetID, () =>
        {
            if (!screen.IsLoading)
                attempt?.Invoke();
        });
        var scene = screen.Scene!;
        Wait();
        inspector.Read(scene);
        return scene;
    }

    public void Close(SceneController panel)
    {
        Until(() => !panel.IsLoadingOrLoaded, $"{panel.SceneAssetID} to close", () => TryClose(panel));
        _awaited = null;
    }

    public void Tap(string path) => Tap(() => TryTap(path), path);

    public void Tap(SceneObject widget) => Tap(() => TryTap(widget), widget.Name);

    public bool TryTap(string path) => game.Has(path) && TryTap(game.Find(path));

    /// <returns>False if it refuses, or something else would get the tap.</returns>
    public bool TryTap(SceneObject? widget)
    {
        if (!widget.Exists() || !widget.IsActiveInTree || widget.Get<Button>() is { IsUsable: false })
            return false;

        return TryTapAt(Reach(widget), widget);
    }

    /// <summary>Brings a thing of the world to the middle of the screen, and taps it where it can be hit.</summary>
    public bool TryTapInWorld(SceneObject thing)
    {
        if (!IsCalm)
            return false;

        LookAt(thing.Transform.Position.AsVector2());
        var points = from shape in thing.FindAll<HitShape>()
                     where shape.IsOn
                     from y in AROUND_THE_MIDDLE
                     from x in AROUND_THE_MIDDLE
                     select OnScreen(shape.Bounds.Centre + (shape.Bounds.Size * new Vector2(x, y)));
        return points.Any(point => TryTapAt(point, thing));
    }

    public void LookAt(Vector2 place)
    {
        _camera.InterruptAutoSequence(nameof(LookAt));
        _camera.TeleportTo(place);
        Wait(PRESS_SECONDS);
    }

    public Vector2 OnScreen(Vector2 place) => _camera.WorldToScreenPoint(new(place, 0));

    /// <summary>Drags a widget to a place in the world, setting off sideways so that no list takes it for scrolling.</summary>
    public void Drag(SceneObject widget, Vector2 place)
    {
        Until(() => IsPartOf(Runtime.Input.Find(Reach(widget)), widget), widget.Name);
        var from = Reach(widget);
        Runtime.Input.Press(0, from);
        foreach (var point in (Vector2[])[from - new Vector2(40, 0), OnScreen(place)])
        {
            Wait(PRESS_SECONDS);
            Runtime.Input.Move(0, point);
        }

        Wait();
        Runtime.Input.Release(0, OnScreen(place));
        Wait();
    }

    private static bool IsPartOf(SceneObject? part, SceneObject whole) =>
        part is not null && (part == whole || IsPartOf(part.Parent, whole));

    private static Button? FirstButton(Scene scene, params string[] names) =>
        scene.FindAll<Button>().Where(button => button.IsUsable && names.Contains(button.Object.Name))
            .MinBy(button => Array.IndexOf(names, button.Object.Name));

    private void Tap(Func<bool> tryTap, string what)
    {
        var isTapped = false;
        Until(() => isTapped, $"\"{what}\" to take a tap", () => isTapped = tryTap());
    }

    /// <summary>Scrolls a widget into view.</summary>
    /// <returns>Its middle on the screen.</returns>
    private Vector2 Reach(SceneObject widget)
    {
        var rect = (UiRect)widget.Transform;
        widget.FindAbove<ScrollView>()?.Show(rect);
        return widget.FindAbove<Canvas>() is { IsInWorld: true } ? OnScreen(rect.WorldRect.Centre) : rect.WorldRect.Centre;
    }

    private bool TryTapAt(Vector2 point, SceneObject target) =>
        new Rect(Vector2.Zero, Runtime.Screen.Size).Contains(point) && IsPartOf(Runtime.Input.Find(point), target) && TapAt(point);

    /// <returns>False if it came so soon after a scene, or another tap, that nobody heard of it.</returns>
    private bool TapAt(Vector2 point)
    {
        Runtime.Input.Press(0, point);
        Runtime.Input.Release(0, point);
        Wait(PRESS_SECONDS);
        Wait(PRESS_SECONDS);
        return Runtime.Input.Tapped is not null;
    }

    private void TryClose(SceneController panel)
    {
        if (panel.Scene is { } scene && FirstButton(scene, "Close") is { } button)
            TryTap(button.Object);
    }

    /// <returns>False if nothing asks for her attention.</returns>
    private bool Answer()
    {
        if (_dialogs.CanDisplayDialog)
        {
            if (IsStallInTheWay)
                TryClose(_stall);
            return IsStallInTheWay;
        }

        var scenes = Runtime.Scenes.Loaded;
        if (_dialogs.IsShowingDialog && scenes.LastOrDefault(scene => scene.FindOnRoots<ModalDialogView>() is not null) is { } dialog)
            AnswerDialog(dialog);
        else if (_cutscenes.Scene is { } cutscene)
            WatchOrSkip(cutscene);
        else if (scenes.FirstOrDefault(scene => scene.Find<ForestFriendChatPanel>() is { IsWaitingForTap: true }) is { } chat)
            AnswerLine(chat);
        return true;
    }

    private bool HasRead(Scene popUp)
    {
        if (popUp != _popUp)
            (_popUp, _popUpSince, _watches) = (popUp, Seconds, luck.NextDouble() < SHARE_OF_CUTSCENES_WATCHED);
        if (Seconds - _popUpSince < READING_SECONDS)
            return false;

        inspector.Read(popUp);
        return true;
    }

    private void AnswerDialog(Scene dialog)
    {
        if (!HasRead(dialog))
            return;

        var costsAmber = dialog.Find<AmberButton>() is not null;
        var button = _agrees ? FirstButton(dialog, "Accept", "Close")
            : costsAmber ? FirstButton(dialog, "Decline", "Close")
            : FirstButton(dialog, "Decline", "Accept", "Close");
        if (button is null)
            TapAt(new(20, Runtime.Screen.Size.Y / 2));
        else
            TryTap(button.Object);
    }

    private void AnswerLine(Scene chat)
    {
        inspector.Read(chat);
        TapAt(Runtime.Screen.Size / 2);
    }

    private void WatchOrSkip(Scene cutscene)
    {
        if (!HasRead(cutscene))
            return;

        if (!_watches)
            _cutscenes.TargetComponent.SkipButtonClicked();
        else if (cutscene.Find<CutsceneContinueButton>() is { ButtonCurrentState: CutsceneContinueButton.ButtonState.TappableAndVisible })
            TapAt(Runtime.Screen.Size / 2);
    }
}
