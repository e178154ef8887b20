using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>A ribbon among stars over a card. It rests in the lower half of the screen, below what has been discovered.</summary>
public abstract class DiscoveryBanner : Component
{
    private const float WIDTH = 900;
    private const float HEIGHT = 250;
    private const float SLIDE_IN_DURATION = 0.6f;
    private const float SLIDE_OUT_DURATION = 0.5f;

    private static readonly (float X, float Y, float Size)[] STARS =
        [(-430, 150, 100), (-380, -30, 76), (-250, 180, 64), (290, 184, 80), (440, 130, 70), (385, -40, 96)];

    private Canvas _canvas = null!;
    private UiRect _movementHolder = null!;

    protected LocalisedText TitleText { get; private set; } = null!;

    protected Image Card { get; private set; } = null!;

    private Vector2 ScreenSize => Object.Runtime.Screen.Size;

    protected static TBanner Build<TBanner>(IPlaced parent, Canvas canvas)
        where TBanner : DiscoveryBanner, new()
    {
        var banner = parent.AddPanel("Banner", Layout.At(0.5f, 0.26f, 0, 0)).Add<TBanner>();
        var holder = banner.AddPanel("Holder", Layout.Centre(WIDTH, HEIGHT));
        holder.Add(new Group { TakesTaps = false });
        (banner._canvas, banner._movementHolder) = (canvas, (UiRect)holder.Transform);
        banner.Card = holder.AddImage("Card", "ui-panel", Layout.Bottom(640, 210));
        banner.TitleText = banner.Card.AddRibbon(width: 760);
        foreach (var (x, y, size) in STARS)
            StarSparkle.Build(holder, Layout.Centre(size, size).Moved(x, y));
        return banner;
    }

    protected void PlaceOffScreen() =>
        _movementHolder.Position = _movementHolder.Position with { X = (_canvas.Scale * WIDTH / 2) + ScreenSize.X };

    protected Tween SlideIn() => _movementHolder.MoveLocalXTo(0, SLIDE_IN_DURATION, Ease.InOutBack);

    protected Tween SlideOut() => _movementHolder.MoveYTo((_canvas.Scale * HEIGHT / 2) + ScreenSize.Y, SLIDE_OUT_DURATION, Ease.InOutBack);
}
