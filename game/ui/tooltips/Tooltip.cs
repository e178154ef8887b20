using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>A heading and a few words above a point of the screen. It closes at a click anywhere.</summary>
public sealed class Tooltip : Card
{
    private const float WIDTH = 440;
    private const float HEIGHT_ABOVE_POINT = 50;

    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    private Canvas _canvas = null!;
    private UIAnimator _uiAnimator = null!;
    private Label _headingText = null!;
    private Label _bodyText = null!;
    private UiRect _layoutTransform = null!;
    private UiRect _tail = null!;
    private Vector3 _portraitPosition;
    private Vector2 _positionOffset;
    private bool _isSetup;

    public static Tooltip Build(Canvas canvas)
    {
        var tooltip = canvas.Object.Add<Tooltip>();
        tooltip._canvas = canvas;
        canvas.Object.Add(new ClosesAtClickOutside { Close = tooltip.RequestClose });
        var frame = canvas.AddPanel("Frame", Layout.Centre(WIDTH, 0));
        frame.Add(new LineLayout { IsColumn = true, Stretches = true });
        frame.Add(new SizeFitter { FitsWidth = false });
        tooltip._layoutTransform = (UiRect)frame.Transform;

        var card = frame.AddImage("Card", "ui-tooltip", Layout.Fill().About(0.5f, 0));
        card.Object.Add(new Button()).OnClicked += tooltip.RequestClose; // What lies behind the card isn't meant.
        card.Object.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 4, Padding = new(30, 22, 30, 30) });
        card.Object.Add(new SizeFitter { FitsWidth = false });
        tooltip._headingText = card.AddLabel("Heading", "", TextStyle.Subheading);
        tooltip._bodyText = card.AddLabel("Body", "", TextStyle.Note.At(0.5f, 1).Balanced());
        foreach (var label in new[] { tooltip._headingText, tooltip._bodyText })
            label.Object.Add(new SizeFitter { FitsWidth = false });
        tooltip._tail = (UiRect)card.AddPanel("Tail", Layout.Bottom(0, 0).Moved(0, 8) with { Pivot = new(0.5f, 1) }).Transform;
        tooltip._tail.IgnoresLayout = true;
        var tail = new Image { Picture = canvas.Object.Runtime.Pictures.Find("ui-tooltip-tail"), TakesTaps = false };
        tooltip._tail.Object.Add(tail).TakeNaturalSize();
        tooltip._uiAnimator = card.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = card.Rect,
            AnimationInType = AnimationIn.ScaleIn,
            AnimateInDuration = 0.25f,
            AnimateInEase = Ease.OutBack,
            AnimationOutType = AnimationOut.ScaleOut,
            AnimateOutDuration = 0.15f,
        });
        return tooltip;
    }

    /// <inheritdoc cref="TooltipSceneController.OpenMenuAsync"/>
    public void Setup(string itemHeading, string itemBody, Vector3 portraitDisplay, Vector2? positionOffset)
    {
        (_portraitPosition, _positionOffset) = (portraitDisplay, positionOffset ?? Vector2.Zero);
        _headingText.Text = _localisationProvider.GetString(itemHeading);
        _bodyText.Text = _localisationProvider.GetString(itemBody);
        _isSetup = true;
    }

    public override Task AnimateOutAsync() => _uiAnimator.AnimateOutAsync();

    protected override void OnStart() => ShowAsync().Forget();

    /// <summary>The wheel moves the world from under the tail, just as a drag does.</summary>
    protected override void OnFrame(float delta)
    {
        if (Object.Runtime.Input.Wheel != 0)
            RequestClose();
    }

    protected override void OnDestroyed() => _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private async Task ShowAsync()
    {
        _uiAnimator.SetToInitialSizeOrPosition(false);
        await Until(() => _isSetup);
        UpdatePosition();
        _audioController.FireAndForget("event:/SFX/BasicUI/Display_ToolTip");
        await _uiAnimator.AnimateInAsync();
    }

    /// <summary>Stands above the point, moved as far as the window needs it.</summary>
    private void UpdatePosition()
    {
        var scale = _canvas.Scale;
        var half = _layoutTransform.Size * scale / 2;
        var window = Object.Runtime.Screen.Size;
        var point = new Vector2(_portraitPosition.X, _portraitPosition.Y) + _positionOffset;
        var centre = point + new Vector2(0, (HEIGHT_ABOVE_POINT * scale) + half.Y);
        centre = Vector2.Max(Vector2.Min(centre, window - half), half);
        _layoutTransform.Position = new(centre, _portraitPosition.Z);

        // Where the card must cover the point, the tail would point at what lies below.
        _tail.Object.Active = point.Y < centre.Y - half.Y;
        const float CORNER = 56;
        var reach = (WIDTH / 2) - CORNER;
        _tail.AnchoredPosition = _tail.AnchoredPosition with { X = Math.Clamp((point.X - centre.X) / scale, -reach, reach) };
    }
}
