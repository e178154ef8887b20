/*
 * Builds one group per set of rewards: a heading with a tick or a cross, and below it the item
 * icons, dimmed if lost. Setup shows the base rewards by WasSuccessful and, only where the
 * expedition has a bonus, that bonus by WasSuccessfulBonus. Both go through Show, which adds
 * panels without clearing earlier ones, so Setup should run once per card.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>The rewards of a complete expedition, and beside them its bonus, each marked as won or lost.</summary>
public sealed class SuccessRewardsComponent : Component
{
    private const float LOST_ALPHA = 0.5f;
    private const float ITEM_SCALE = 0.84f;

    [Inject] private readonly ItemInformationIcon.Factory _iconFactory = null!;

    public static SuccessRewardsComponent Build(SceneObject card)
    {
        card.Add(new LineLayout { Spacing = 24, Align = new(0.5f) });
        return card.Add<SuccessRewardsComponent>();
    }

    public void Setup(Expedition expedition)
    {
        Show("Base", "EXPEDITION_BROUGHT", expedition.RewardItems, expedition.WasSuccessful);
        if (expedition.BonusRewardItems is { } bonus)
            Show("Bonus", "EXPEDITION_BONUS", bonus, expedition.WasSuccessfulBonus);
    }

    private void Show(string name, string captionKey, ReadOnlyItemCollection items, bool isWon)
    {
        // Grows with the items but is at least 220 wide, so an empty collection still has room for
        // its heading.
        var width = Math.Max(220, items.Count * ItemInformationBase.SLOT_SIZE * ITEM_SCALE);
        var group = Object.AddPanel(name, Layout.Centre(width, ((UiRect)Transform).Height));
        var heading = group.AddPanel("Heading", Layout.TopStrip(48).Moved(0, -10));
        heading.Add(new LineLayout { Spacing = 8, Align = new(0.5f) });
        heading.AddImage(isWon ? "Won" : "Lost", isWon ? "icon-check" : "icon-cross", Layout.Centre(44, 44));
        var caption = heading.AddText("Caption", captionKey, TextStyle.Detail with { Wraps = false }, Layout.Centre(0, 44));
        // Created with a width of 0; the fitter gives the caption the width of its text.
        caption.Object.Add(new SizeFitter { FitsHeight = false });

        var row = group.AddItemRow("Items", Layout.Fill(0, 56, 0, 14), ITEM_SCALE);
        row.Add(new Group { Alpha = isWon ? 1 : LOST_ALPHA });
        foreach (var item in items)
            _iconFactory.Create(item).Object.SetParent(row, keepPlace: false);
    }
}
