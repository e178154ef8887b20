using Engine;
using Quillon.Keystrand.Localisation;

namespace Amberlea.ModalDialogSystem;

/// <summary>Puts the frame of a dialog together: a sheet of paper in wax, with its title on a ribbon.</summary>
public static class DialogBuilding
{
    /// <summary>Dialogs lie over everything that a screen shows.</summary>
    public const int SORT_ORDER = 100;

    /// <summary>Hangs a ribbon over the upper edge of a panel.</summary>
    /// <param name="title">A key, or a text to begin with.</param>
    public static LocalisedText AddRibbon(this IPlaced panel, string title, float width = 700)
    {
        var ribbon = panel.AddImage("Ribbon", "ui-ribbon", Layout.Top(width, 0).About(0.5f, 0.5f).Moved(0, 8));
        return ribbon.AddText("Title", title, TextStyle.Title with { MinSize = 24, Wraps = false }, Layout.Fill(110, 12, 110, 32));
    }
}
