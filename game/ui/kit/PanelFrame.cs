using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>
/// What every panel over a screen has: it dims the screen, slides in with its title on a ribbon, and asks to be closed by
/// its button, by a tap beside it or by the back key.
/// </summary>
public sealed class PanelFrame : Component, IPanel
{
    public const float DIMMING = 0.74f;
    private const float CLOSING_SECONDS = 0.25f;

    private InputBlocker _blocker = null!;
    private BackNavigationComponent _backKey = null!;
    private Task? _leaving;

    /// <summary>Raised once.</summary>
    public event Action? OnCloseRequested;

    /// <summary>As large as the screen, and slides with the paper: for tabs and portraits beside it.</summary>
    public SceneObject Holder { get; private set; } = null!;

    public Image Paper { get; private set; } = null!;

    /// <summary>The paper inside its rim, below ribbon and close button.</summary>
    public SceneObject Body { get; private set; } = null!;

    public LocalisedText Title { get; private set; } = null!;

    public Button CloseButton { get; private set; } = null!;

    public UIAnimator Animator { get; private set; } = null!;

    /// <summary>Off where the owner calls <see cref="AnimateInAsync"/> once it has something to show.</summary>
    public bool OpensAtStart { get; set; } = true;

    public bool IsClosing { get; private set; }

    /// <summary>Asked at a tap beside it and at the back key. False keeps it open, as while something in it is half written.</summary>
    public Func<bool> MayDismiss { get; set; } = () => true;

    /// <summary>Builds a sheet of paper in wax in the middle of the screen.</summary>
    /// <param name="title">A key; empty if code writes the title.</param>
    public static PanelFrame Build(Canvas canvas, string title, float width, float height) =>
        Build(canvas, title, "ui-panel", Layout.Centre(width, height).Moved(0, -24), Layout.Fill(40, 78, 40, 40));

    /// <summary>Builds a panel of another picture, such as a book.</summary>
    /// <param name="body">The place of <see cref="Body"/> on the picture.</param>
    public static PanelFrame Build(Canvas canvas, string title, string picture, Layout layout, Layout body, float ribbonWidth = 800)
    {
        var frame = canvas.Object.Add<PanelFrame>();
        frame._blocker = InputBlocker.Build(canvas, DIMMING);
        frame.Holder = canvas.AddPanel("Holder", Layout.Fill());
        frame.Paper = frame.Holder.AddImage("Paper", picture, layout);
        frame.Body = frame.Paper.AddPanel("Body", body);
        frame.Title = frame.Paper.AddRibbon(title, ribbonWidth);
        frame.CloseButton = frame.Paper.AddCloseButton();
        frame.Animator = canvas.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = (UiRect)frame.Holder.Transform,
            AnimationInType = AnimationIn.FromBottom,
            AnimationOutType = AnimationOut.ToBottom,
            AnimateInEase = Ease.OutBack,
            Overshoot = 0.8f,
            AnimateOutDuration = CLOSING_SECONDS,
        });
        frame._backKey = frame.Paper.AddPanel("BackKey", Layout.Centre(0, 0).Loose())
            .Add(new BackNavigationComponent { BackEvent = frame.HandleBackKey });
        return frame;
    }

    public Task AnimateInAsync() => IsClosing ? Task.CompletedTask : Animator.AnimateInAsync();

    /// <summary>Slides out and lifts the dimming; whoever asks meanwhile waits for the same end.</summary>
    public Task AnimateOutAsync()
    {
        IsClosing = true;
        return _leaving ??= Object.Runtime.Waits.All(Animator.AnimateOutAsync(), _blocker.AnimateOutAsync(CLOSING_SECONDS));
    }

    public void RequestClose()
    {
        if (IsClosing)
            return;

        IsClosing = true;
        OnCloseRequested?.Invoke();
    }

    protected override void OnStart()
    {
        CloseButton.OnClicked += RequestClose;
        _blocker.OnTapped += () =>
        {
            // The first click of two may have closed a tooltip over this panel.
            if (!Object.Runtime.Input.IsDoubleClick && MayDismiss())
                RequestClose();
        };
        Animator.SetToInitialSizeOrPosition(setBoth: false);
        if (OpensAtStart)
            AnimateInAsync().Forget();
    }

    /// <summary>Every panel fits into the window's height. Where it's too wide, all of it gets smaller, as a dialog does.</summary>
    protected override void OnResized()
    {
        const float MARGIN = 30;
        var room = ((UiRect)Transform).Width / (Paper.Rect.Width + (2 * MARGIN));
        Holder.Transform.LocalScale = new(Math.Min(1, room));
    }

    private void HandleBackKey()
    {
        if (MayDismiss())
            RequestClose();
        else
            _backKey.HearAgain();
    }
}
