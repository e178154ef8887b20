namespace Amberlea.HUD;

/// <summary>
/// Where everything stands over a world, so that nothing overlaps: the top tells, the left holds the player's things and the
/// scene's tools, the right holds the guide and the way elsewhere. Every box keeps its edges in all window shapes.
/// </summary>
public static class HUDPlaces
{
    /// <summary>Width and height of a <see cref="HUDButton"/>.</summary>
    public const float BUTTON = 140;

    public static Layout Level => Layout.TopLeft(330, 110).Moved(24, -14);

    /// <summary>A row: the event's or the offer's button, then the snail's, with their countdowns.</summary>
    public static Layout Events => Layout.TopLeft(290, 165).Moved(400, -10);

    public static Layout StoreTokens => Layout.TopLeft(290, 64).Moved(400, -38);

    public static Layout Developer => Layout.TopLeft(110, 60).Moved(720, -20);

    public static Layout Offline => Layout.TopRight(64, 64).Moved(-690, -38);

    public static Layout Nectar => Layout.TopRight(272, 72).Moved(-402, -34);

    public static Layout Amber => Layout.TopRight(272, 72).Moved(-118, -34);

    public static Layout Settings => Layout.TopRight(96, 96).Moved(-12, -22);

    public static Layout Book => Layout.TopLeft(BUTTON, BUTTON).Moved(12, -160);

    /// <summary>The 40 units below it belong to its countdown.</summary>
    public static Layout Shop => Layout.TopLeft(BUTTON, BUTTON).Moved(12, -310);

    /// <summary>A finished trip or the visitor, never both.</summary>
    public static Layout Alert => Layout.TopLeft(BUTTON, BUTTON).Moved(12, -500);

    /// <summary>The scene's own tool: the trowel, the merge table's clear tool, the gift, the list of trips.</summary>
    public static Layout Tool => Layout.BottomLeft(BUTTON, BUTTON).Moved(12, 20);

    /// <summary>Above the first: the town's list.</summary>
    public static Layout SecondTool => Tool.Moved(0, BUTTON);

    /// <summary>The map's two lists and the gifting menu.</summary>
    public static Layout LeftPanel => Column(edge: 0, width: 540, top: 190, bottom: 20).Moved(170, 0);

    /// <summary>
    /// The power items at their widest, or the merge table's collect hint. A tip may stand above, up to 280 from the bottom.
    /// </summary>
    public static Layout BottomStrip => Layout.Bottom(780, 130).Moved(0, 15);

    /// <summary>A column: hive, garden and map from below.</summary>
    public static Layout Travel => Layout.BottomRight(BUTTON, 3 * BUTTON).Moved(-12, 20);

    public static Layout Back => Layout.BottomRight(BUTTON, BUTTON).Moved(-12, 20);

    /// <summary>At its highest.</summary>
    public static Layout TutorialCard => Layout.TopRight(480, 260).Moved(-20, -132);

    /// <summary>Unfolded, with its tab.</summary>
    public static Layout Hint => Layout.TopRight(775 + 80, 150).Moved(0, -132);

    public static Layout EditMenu => Column(edge: 1, width: 350, top: 132, bottom: 20).Moved(-12, 0);

    /// <summary>The three wishes that a friend may have at a time, beside the tab of a folded hint.</summary>
    public static Layout Wishes => Column(edge: 1, width: 350, top: 90, bottom: 170).Moved(-86, 0);

    /// <summary>The hive's bundles, a store's offers.</summary>
    public static Layout RightPanel => Column(edge: 1, width: 350, top: 300, bottom: 170).Moved(-12, 0);

    /// <summary>A friend's speech at its highest.</summary>
    public static Layout Speech => Band(left: 170, right: 454, height: 370).Moved(0, 20);

    public static Layout SpeechBesideLeftPanel => Band(left: 730, right: 380, height: 370).Moved(0, 20);

    private static Layout Column(float edge, float width, float top, float bottom) =>
        new(new(edge, 0), new(edge, 1), new(edge, 0.5f), new(0, (bottom - top) / 2), new(width, -top - bottom));

    private static Layout Band(float left, float right, float height) =>
        Layout.BottomStrip(height, margin: (left + right) / 2).Moved((left - right) / 2, 0);
}
