/*
 * Adds a one-line caption at the top of a card, and a centred row for bees that leaves the
 * uppermost 50 units to the caption.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>What the cards of a section have in common.</summary>
internal static class SectionBuilding
{
    public static void AddCardCaption(this IPlaced card, string key) =>
        card.AddText("Caption", key, TextStyle.Detail.In(Palette.INK_SOFT).OneLine(), Layout.TopStrip(40, margin: 24).Moved(0, -12));

    public static SceneObject AddPortraitRow(this IPlaced card)
    {
        var row = card.AddPanel("Bees", Layout.Fill(0, 50, 0, 10));
        row.Add(new LineLayout { Align = new(0.5f) });
        return row;
    }
}
