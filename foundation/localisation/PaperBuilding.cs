using Engine;

namespace Quillon.Keystrand.Localisation;

/// <summary>Adds what hangs on a sheet of paper.</summary>
public static class PaperBuilding
{
    /// <summary>Hangs a ribbon with a title over the upper edge.</summary>
    /// <param name="title">A key; empty if code writes the title.</param>
    public static LocalisedText AddRibbon(this IPlaced paper, string title = "", float width = 700)
    {
        var ribbon = paper.AddImage("Ribbon", "ui-ribbon", Layout.Top(width, 0).About(0.5f, 0.5f).Moved(0, 8).Loose());
        return ribbon.AddText("Title", title, TextStyle.Title with { MinSize = 24, Wraps = false }, Layout.Fill(110, 12, 110, 32));
    }

    /// <summary>Adds the round button at the upper right corner.</summary>
    public static Button AddCloseButton(this IPlaced paper)
    {
        var button = paper.AddButton("Close", "", ButtonStyle.Of("ui-round"), Layout.TopRight(88, 88).Moved(28, 28).Loose());
        button.AddImage("Icon", "icon-close", Layout.Centre(64, 64).Moved(0, 3));
        return button;
    }
}
