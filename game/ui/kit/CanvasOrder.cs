namespace Amberlea.UI;

/// <summary>The sort orders of the screen's canvases, from back to front.</summary>
public static class CanvasOrder
{
    /// <summary>A screen's own picture, such as a room.</summary>
    public const int SCREEN = 0;
    public const int OFF_SCREEN_ARROWS = 2;

    /// <summary>What slides in at the edge and leaves the world in sight.</summary>
    public const int SIDE_PANEL = 5;
    public const int HUD = 10;
    public const int TUTORIAL = 20;
    public const int STATUS_PANEL = 30;
    public const int DRAGGED = 35;
    public const int LETTERBOX = 40;
    public const int BANNER = 45;

    /// <summary>What takes the whole screen: books, the shop, the settings.</summary>
    public const int PANEL = 50;
    public const int DEVELOPER = 90;

    /// <summary>Over the panels that they fly out of, and under whatever is told next.</summary>
    public const int GAINS = 95;

    /// <summary>Also for who speaks over a panel.</summary>
    public const int CUTSCENE = 96;
    public const int DIALOG = 100;

    /// <summary>Over dialogs, whose items can be tapped too.</summary>
    public const int TOOLTIP = 150;
    public const int TRANSITION = 500;
    public const int ERROR = 1000;
}
