using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Friends;

namespace Amberlea.HUD;

/// <summary>
/// The root component of a HUD. It hides for cutscenes, letterbox bars and gifts, and steps aside for the screens that need its
/// place. Reasons aren't counted: the last event decides.
/// </summary>
public abstract class HUDSceneAssistant : SceneAssistant
{
    /// <summary>Far enough to take a button with its badge and countdown off the screen.</summary>
    protected const float OFF_SCREEN = 220;

    private const float SLIDE_OUT_DURATION = 0.4f;
    private const float SLIDE_IN_DURATION = 0.25f;

    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly LetterboxingViewHUDSceneController _letterbox = null!;
    [Inject] private readonly ForestFriendManager _friends = null!;
    private SceneController[] _mutuallyExclusiveSceneControllers = [];
    private SceneObject _rootArea = null!;

    /// <summary>As large as the screen. Holds all that is seen of the HUD, and slides aside with it.</summary>
    protected SceneObject MovementHolder { get; private set; } = null!;

    /// <summary>Where the holder goes while a mutually exclusive screen is open.</summary>
    protected virtual Vector2 AsidePosition => Vector2.Zero;

    internal void BuildHUD()
    {
        _rootArea = this.AddPanel("Area", Layout.Fill());
        MovementHolder = _rootArea.AddPanel("Holder", Layout.Fill());
        Build(MovementHolder);
    }

    /// <summary>Puts the widgets together; nothing is injected yet.</summary>
    protected abstract void Build(SceneObject holder);

    /// <summary>A HUD that has to wait for something overrides this, and calls <see cref="ArmHidingRules"/> when it is ready.</summary>
    protected override void OnStart() => ArmHidingRules();

    /// <summary>The screens that need this HUD's place. Asked once.</summary>
    protected virtual SceneController[] GetMutuallyExclusiveSceneControllers() => [];

    protected virtual void OnMutuallyExclusiveUIOpened() => Slide(AsidePosition, SLIDE_OUT_DURATION, Ease.InCubic);

    protected virtual void OnMutuallyExclusiveUIClosed() => Slide(Vector2.Zero, SLIDE_IN_DURATION, Ease.OutCubic);

    protected bool IsAnyMutuallyExclusiveSceneLoaded() => Array.Exists(_mutuallyExclusiveSceneControllers, screen => screen.IsLoaded);

    /// <summary>Lets the HUD hide, step aside and come back from now on.</summary>
    protected void ArmHidingRules()
    {
        Observe<CutsceneSceneController.OnCutsceneChangedHandler>(
            h => _cutscenes.OnCutsceneStarted += h, h => _cutscenes.OnCutsceneStarted -= h, _ => Hide());
        Observe<CutsceneSceneController.OnCutsceneChangedHandler>(
            h => _cutscenes.OnCutsceneEnded += h, h => _cutscenes.OnCutsceneEnded -= h, _ => Show());
        ObserveScene(_letterbox, onLoaded: Hide, onUnloaded: Show);
        Observe<ForestFriendManager.OnItemGiftedHandler>(h => _friends.OnItemGifted += h, h => _friends.OnItemGifted -= h, _ => Hide());
        Observe(h => _friends.OnFriendshipAnimationEnd += h, h => _friends.OnFriendshipAnimationEnd -= h, Show);
        if (_cutscenes.IsLoadingOrLoaded || _letterbox.IsLoadingOrLoaded)
            Hide();

        _mutuallyExclusiveSceneControllers = GetMutuallyExclusiveSceneControllers();
        foreach (var screen in _mutuallyExclusiveSceneControllers)
        {
            ObserveScene(screen, onLoaded: OnMutuallyExclusiveUIOpened, onUnloaded: OnMutuallyExclusiveUIClosed);
            if (screen.IsLoaded)
                OnMutuallyExclusiveUIOpened();
        }
    }

    private void ObserveScene(SceneController scene, Action onLoaded, Action onUnloaded)
    {
        Observe(h => scene.OnSceneLoaded += h, h => scene.OnSceneLoaded -= h, onLoaded);
        Observe(h => scene.OnSceneUnloaded += h, h => scene.OnSceneUnloaded -= h, onUnloaded);
    }

    private void Slide(Vector2 to, float duration, Ease ease)
    {
        Tweens.Kill(MovementHolder.Transform);
        MovementHolder.SlideTo(to, duration, ease);
    }

    private void Hide() => _rootArea.Active = false;

    private void Show() => _rootArea.Active = true;
}

/// <summary>The scene of a HUD: a canvas with its root component.</summary>
public abstract class HUDScene<TAssistant>(int canvasOrder = CanvasOrder.HUD) : SceneDescription
    where TAssistant : HUDSceneAssistant, new()
{
    public override void Build(Scene scene) => scene.AddCanvas("Canvas", canvasOrder).Object.Add<TAssistant>().BuildHUD();
}
