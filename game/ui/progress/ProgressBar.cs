using System.Numerics;

namespace Amberlea.UI;

/// <summary>
/// A bar of whole steps, in which the step that comes next pulses. It fills from the left; or it lies full, and a thinner
/// bar on it runs out as the steps pass.
/// </summary>
public sealed class ProgressBar : Component
{
    private const float PULSE_DURATION = 0.4f;

    private readonly Color _mainBarFGColor = Color.White;
    private readonly Color _mainBarBGColor = Color.Hex("#D6E8A0");
    private readonly Color _subBarFGColor = Color.White;
    private readonly Color _subBarBGColor = Color.Hex("#F7D9A0");
    private readonly Color _dividerMainBarColour = Palette.WAX_EDGE.WithAlpha(0.55f);
    private readonly Color _dividerSubBarColour = Palette.WAX_EDGE.WithAlpha(0.4f);

    private Image _mainBarFGImage = null!;
    private Image _mainBarBGImage = null!;
    private SceneObject _subBarRoot = null!;
    private Image _subBarFGImage = null!;
    private Image _subBarBGImage = null!;
    private SceneObject _dividerRoot = null!;
    private Image _barIcon = null!;
    private bool _depleteSubBar;
    private int _totalAmount;
    private Tween? _bgBarPulseAnimation;

    private Image FilledBar => _depleteSubBar ? _subBarFGImage : _mainBarFGImage;

    public static ProgressBar Build(IPlaced parent, Layout layout)
    {
        var background = parent.AddImage("Progress", "ui-progress", layout);
        var bar = background.Object.Add<ProgressBar>();
        var main = background.AddPanel("Main bar", Layout.Fill(4, 4, 4, 6));
        bar._mainBarBGImage = AddFill(main, "Next", "ui-progress-fill");
        bar._mainBarFGImage = AddFill(main, "Done", "ui-progress-fill");
        bar._subBarRoot = background.AddPanel("Sub bar", Layout.Fill(10, 12, 10, 14));
        bar._subBarBGImage = AddFill(bar._subBarRoot, "Next", "ui-track-fill");
        bar._subBarFGImage = AddFill(bar._subBarRoot, "Left", "ui-track-fill");
        bar._dividerRoot = background.AddPanel("Dividers", Layout.Fill(4, 4, 4, 6));
        bar._barIcon = background.AddPanel(
            "Icon", Layout.Left(72, 72).About(0.5f, 0.5f).Moved(-36, 0)).Add(new Image { KeepsShape = true, Enabled = false });
        return bar;

        static Image AddFill(SceneObject bar, string name, string picture) => bar.AddImage(name, picture, Layout.Fill());
    }

    /// <param name="depleteSubBar">The thinner bar runs out; otherwise the main one fills.</param>
    /// <param name="totalAmount">The number of steps.</param>
    public void Setup(bool depleteSubBar, int totalAmount)
    {
        (_depleteSubBar, _totalAmount) = (depleteSubBar, totalAmount);
        _subBarRoot.Active = depleteSubBar;
        if (depleteSubBar)
        {
            SetRightEnd(_mainBarFGImage, 1);
            Pulse(_subBarBGImage, _subBarFGColor, _subBarBGColor);
        }
        else
        {
            Pulse(_mainBarBGImage, _mainBarFGColor, _mainBarBGColor);
        }
    }

    public void UpdateProgress(int currentStep)
    {
        if (_depleteSubBar)
        {
            SetRightEnd(_subBarBGImage, ShareAt(_subBarBGImage, _totalAmount - currentStep));
            SetRightEnd(_subBarFGImage, ShareAt(_subBarFGImage, _totalAmount - currentStep - 1));
        }
        else
        {
            SetRightEnd(_mainBarFGImage, ShareAt(_mainBarFGImage, currentStep));
            SetRightEnd(_mainBarBGImage, ShareAt(_mainBarBGImage, currentStep + 1));
        }
    }

    /// <summary>Marks the ends of some steps; of all without a list.</summary>
    public void SetupSegmentDividers(IReadOnlyList<int>? segmentPositions)
    {
        if (_totalAmount == 0)
            throw new InvalidOperationException("Cannot set up segment dividers before _totalAmount is set in Setup");

        ClearSegmentDividers();
        foreach (var position in segmentPositions ?? [.. Enumerable.Range(1, _totalAmount - 1)])
        {
            var x = ShareAt(FilledBar, position);
            var layout = new Layout(new(x, 0.08f), new(x, 0.92f), new(0.5f), Vector2.Zero, new(4, 0));
            _dividerRoot.AddImage($"Step {position}", layout, _depleteSubBar ? _dividerSubBarColour : _dividerMainBarColour);
        }
    }

    public void ClearSegmentDividers() => _dividerRoot.DestroyChildren();

    public void SetProgressBarIcon(Picture sprite)
    {
        _barIcon.Picture = sprite;
        _barIcon.Enabled = true;
    }

    /// <summary>Where a bar ends after some steps. Its round ends need room, so that it's never shorter than high.</summary>
    private float ShareAt(Image bar, int step)
    {
        var whole = ((UiRect)bar.Transform.Parent!).Size;
        var least = whole.X > 0 ? Math.Min(1, whole.Y / whole.X) : 0;
        return least + ((1 - least) * Math.Clamp(step / (float)_totalAmount, 0, 1));
    }

    private static void SetRightEnd(Image bar, float share) => bar.Rect.AnchorMax = bar.Rect.AnchorMax with { X = share };

    private void Pulse(Image image, Color bright, Color usual)
    {
        _bgBarPulseAnimation?.Kill();
        image.Color = usual;
        _bgBarPulseAnimation = Tweens.Sequence(image)
            .Append(image.TintTo(bright, PULSE_DURATION, Ease.InOutSine))
            .Append(image.TintTo(usual, PULSE_DURATION, Ease.InOutSine))
            .RepeatForever();
    }
}
