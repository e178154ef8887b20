using System.Numerics;

namespace Amberlea.Dialogs;

/// <summary>The view of every dialog: a panel that slides in over the dimmed screen, its contents close behind, and out again.</summary>
public abstract class MellixModalDialogView : ModalDialogView
{
    private const float BLOCKER_FADE = 0.4f;
    private const float LAG = 0.04f;
    private const float MARGIN = 24;
    private const float LAG_WAY = 90;

    private UIAnimator _animator = null!;
    private Group _backdrop = null!;
    private UiRect _stage = null!;
    private Action? _tappedBeside;
    private bool _hasArrived;
    private Task? _closing;

    /// <summary>Dims the screen, and hears taps beside the panel.</summary>
    protected InputBlocker InputBlocker { get; private set; } = null!;

    protected Canvas ParentCanvas => _animator.ParentCanvas;

    protected UiRect DialogMovementHolder => _animator.MovementHolder;

    protected virtual AnimationIn AnimationInType => AnimationIn.FromRight;

    protected virtual AnimationOut AnimationOutType => AnimationOut.ToLeft;

    /// <summary>How dark the screen gets behind the dialog.</summary>
    protected virtual float Dimness => 0.74f;

    /// <summary>How far the ribbon and what else hangs there stand out above the panel.</summary>
    protected virtual float Overhang => 84;

    internal void Build(Canvas canvas, float width)
    {
        InputBlocker = InputBlocker.Build(canvas, Dimness);
        _backdrop = canvas.AddPanel("Backdrop", Layout.Fill()).Add(new Group { TakesTaps = false });
        BuildBackdrop(_backdrop.Object);
        _stage = (UiRect)canvas.AddPanel("Stage", Layout.Fill()).Transform;
        var panel = _stage.AddDialogPanel(width);
        _animator = canvas.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = panel.Rect,
            AnimationInType = AnimationInType,
            AnimationOutType = AnimationOutType,
            AnimateInEase = Ease.OutBack,
            Overshoot = 0.7f,
            AnimateOutDuration = 0.2f,
        });
        BuildPanel(panel);
    }

    /// <summary>Adds what is seen between the dimmed screen and the panel.</summary>
    protected virtual void BuildBackdrop(SceneObject backdrop)
    {
    }

    /// <summary>Fills the panel with widgets, from top to bottom.</summary>
    protected abstract void BuildPanel(Image panel);

    protected void AnimateIn() => ArriveAsync().Forget();

    /// <summary>Instead of <see cref="AnimateIn"/>.</summary>
    protected void ShowAtOnce()
    {
        FitIntoScreen();
        _hasArrived = true;
    }

    protected virtual Task AnimateInAsync()
    {
        FitIntoScreen();
        if (AnimationInType == AnimationIn.FromRight)
            LetContentsFollow();
        return _animator.AnimateInAsync();
    }

    /// <summary>Whoever closes a dialog that is going already waits for the same slide.</summary>
    protected override Task AnimateOutAsync() =>
        _closing ??= Object.Runtime.Waits.All(
            _animator.AnimateOutAsync(), InputBlocker.AnimateOutAsync(BLOCKER_FADE), Await(_backdrop.FadeTo(0, BLOCKER_FADE)));

    /// <summary>Puts the panel where it begins to come in. What is made smaller later would come nearer.</summary>
    protected void HidePanel()
    {
        FitIntoScreen();
        _animator.SetToInitialSizeOrPosition(false);
    }

    /// <summary>
    /// Centres the panel with all that stands out of it. Where there isn't enough room its text is scrolled, and then all gets smaller.
    /// </summary>
    protected void FitIntoScreen()
    {
        var excess = DialogMovementHolder.Height + Overhang + MARGIN - _stage.Height;
        if (excess > 0)
            DialogMovementHolder.Object.Find<BodyText>()?.Shorten(excess);

        var wanted = DialogMovementHolder.Height + Overhang + MARGIN;
        var scale = Math.Min(1, Math.Min(_stage.Height / wanted, _stage.Width / (DialogMovementHolder.Width + (2 * MARGIN))));
        _stage.LocalScale = new(scale, scale, 1);
        _stage.AnchoredPosition = new(0, scale * (MARGIN - Overhang) / 2);
    }

    protected override void OnResized() => FitIntoScreen();

    protected override void OnFrame(float delta)
    {
        if (!_hasArrived || _closing is not null)
            return;

        if (IsOver?.Invoke() == true)
            CloseAsync(ModalDialogResultType.DISMISSED).Forget();
        else if (Object.Runtime.Input.WentUp(Key.Escape))
            GoBack();
    }

    /// <summary>Writes on a button and lets it close the dialog with an answer.</summary>
    protected void CloseWith(ModalDialogViewButton button, string labelKey, ModalDialogResultType result = ModalDialogResultType.ACCEPTED)
    {
        button.SetLocalizedButtonText(labelKey);
        WaitForButtonAsync(button, result).Forget();
    }

    /// <summary>Closes the dialog with an answer that no button of its own gives.</summary>
    protected async Task CloseAsync(ModalDialogResultType result)
    {
        await AnimateOutAsync();
        SetResult(result);
    }

    /// <summary>Closes the dialog as if its button had been tapped.</summary>
    protected void Accept()
    {
        AudioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        CloseAsync(ModalDialogResultType.ACCEPTED).Forget();
    }

    /// <summary>Lets a tap beside the panel do something once it is there. One that comes earlier was meant for the screen behind.</summary>
    protected void ObserveBlocker(Action tapped)
    {
        _tappedBeside = tapped;
        Observe(h => InputBlocker.OnTapped += h, h => InputBlocker.OnTapped -= h, () =>
        {
            if (_hasArrived && _closing is null)
                tapped();
        });
    }

    /// <summary>The back key does what a tap beside the dialog does. One that needs an answer gets a no.</summary>
    private void GoBack()
    {
        // A card that tells more about something in the dialog, or the server's complaint.
        var foremost = Object.Runtime.Input.Find(Vector2.One)?.FindAbove<Canvas>();
        if (foremost != ParentCanvas)
            foremost?.Object.Get<Card>()?.RequestClose();
        else if (_tappedBeside is not null)
            _tappedBeside();
        else
            WayOut?.Press();
    }

    private async Task ArriveAsync()
    {
        await AnimateInAsync();
        _hasArrived = true;
    }

    /// <summary>What is nearly as wide as the panel would stand out of it. It stays, and what lies on it follows.</summary>
    private IEnumerable<UiRect> Followers(SceneObject content)
    {
        var rect = (UiRect)content.Transform;
        return !content.Active ? []
            : rect.Width < DialogMovementHolder.Width - (2 * LAG_WAY) ? [rect]
            : content.Children.Select(c => (UiRect)c.Transform).Where(r => !r.IgnoresLayout);
    }

    private void LetContentsFollow()
    {
        var delay = 0f;
        foreach (var rect in DialogMovementHolder.Object.Children.SelectMany(Followers))
        {
            var place = rect.AnchoredPosition;
            rect.AnchoredPosition = place + new Vector2(LAG_WAY, 0);
            rect.SlideXTo(place.X, _animator.AnimateInDuration).With(Ease.OutBack, 0.7f).After(delay += LAG);
        }
    }
}

/// <summary>The scene of one kind of dialog.</summary>
/// <param name="width">Of its panel.</param>
public abstract class DialogScene<TView>(float width) : SceneDescription
    where TView : MellixModalDialogView, new()
{
    protected TView View { get; private set; } = null!;

    public override void Build(Scene scene)
    {
        var canvas = scene.AddDialogCanvas();
        View = canvas.Object.Add<TView>();
        View.Build(canvas, width);
    }
}
