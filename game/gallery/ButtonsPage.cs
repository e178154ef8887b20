/*
 * Shows the buttons, counters, badges and item slots of the kit side by side on one gallery page.
 * Fill splits the paper into four cards and gives each a layout that places the children added
 * after it. The buttons have no action here; they are there to be looked at. AddSlot is shared
 * with DialogPage, so a change to it shows on both pages.
 */
namespace Amberlea.Gallery;

[Scene(KEY + "/Buttons")]
public sealed class ButtonsPage() : GalleryPage("Buttons")
{
    protected override void Fill(SceneObject paper)
    {
        // The four numbers are two corners as shares of the paper, here (0, 0.5) to (0.62, 1). The
        // card beside it starts at 0.62, so the two have to change together, as do the lower pair
        // at 0.54.
        var main = AddCard(paper, "One primary button, the others beside it", 0, 0.5f, 0.62f, 1);
        // Three columns take 3 * 290 + 2 * 30 = 930, and the six buttons fill two rows.
        main.Add(new GridLayout { CellSize = new(290, 102), Spacing = new(30, 26), Columns = 3, Align = new(0.5f) });
        main.AddButton("Collect", "Collect", ButtonStyle.Primary, Layout.Centre(290, 102));
        main.AddButton("Visit", "Visit", ButtonStyle.Secondary, Layout.Centre(290, 102));
        main.AddButton("Not yet", "Not yet", ButtonStyle.Primary, Layout.Centre(290, 102)).Interactable = false;
        main.AddButton("Yes", "Plant it", ButtonStyle.Yes, Layout.Centre(290, 102));
        main.AddButton("No", "Remove", ButtonStyle.No, Layout.Centre(290, 102));
        // A text too long for the others' size, in the same 290 by 102, to show how a label copes.
        main.AddButton("Long", "Send everybody home for the night", ButtonStyle.Secondary, Layout.Centre(290, 102));

        var round = AddCard(paper, "Round ones", 0.62f, 0.5f, 1, 1);
        round.Add(new GridLayout { CellSize = new(156, 156), Spacing = new(24, 4), Columns = 2, Align = new(0.5f) });
        foreach (var icon in new[] { "icon-gear", "icon-map", "icon-basket" })
            round.AddButton(
                icon, "", ButtonStyle.Of("ui-round"), Layout.Centre(0, 0)).AddImage("Icon", icon, Layout.Centre(0, 0).Moved(0, 4));
        // Made outside the loop because the button itself is needed afterwards to lock it, and the
        // loop's chain ends in the icon.
        var shut = round.AddButton("Shut", "", ButtonStyle.Of("ui-round"), Layout.Centre(0, 0));
        shut.AddImage("Icon", "icon-hive", Layout.Centre(0, 0).Moved(0, 4));
        shut.Interactable = false;

        var counters = AddCard(paper, "Counters and badges", 0, 0, 0.54f, 0.5f);
        // The spacing leaves room for the counters' icons, which are moved 48 to the left.
        counters.Add(new LineLayout { Spacing = 52, Padding = new(44, 0, 0, 0), Align = new(0.5f) });
        AddCounter(counters, "icon-nectar", "2480");
        AddCounter(counters, "ITEM_HC", "75");
        var tasks = counters.AddButton("Tasks", "", ButtonStyle.Of("ui-round"), Layout.Centre(0, 0));
        tasks.AddImage("Icon", "icon-tasks", Layout.Centre(0, 0).Moved(0, 4));
        tasks.AddImage(
            "Badge", "ui-badge", Layout.TopRight(0, 0).Moved(6, 6)).AddLabel("Count", "3", TextStyle.Badge, Layout.Fill(0, 0, 0, 4));

        var slots = AddCard(paper, "Items", 0.54f, 0, 1, 0.5f);
        slots.Add(new LineLayout { Spacing = 4, Align = new(0.5f) });
        foreach (var (item, amount) in new[] { ("ITEM_NECTAR", "+250"), ("ITEM_030", "x1"), ("ITEM_HC", "+5"), ("ITEM_001", "x12") })
            AddSlot(slots, item, amount);
    }

    /// <summary>
    /// The item is both the name of the slot's object and the key of its picture. Glow, picture and
    /// amount are added in this order so that the number lies on top.
    /// </summary>
    internal static void AddSlot(IPlaced parent, string item, string amount)
    {
        // The picture takes 160 * 0.72 = 115.2 of the slot's 160, while the glow at 170 reaches 5
        // beyond it on every side.
        const float SHARE = 0.72f;
        var slot = parent.AddImage(item, "ui-slot", Layout.Centre(160, 160));
        slot.AddImage("Glow", "glow", Layout.Centre(170, 170)).Alpha = 0.8f;
        slot.AddImage("Item", item, Layout.Centre(160 * SHARE, 160 * SHARE).Moved(0, 4)).KeepsShape = true;
        slot.AddLabel("Amount", amount, TextStyle.Amount.At(1, 0) with { Wraps = false }, Layout.Fill(0, 0, 2, 4));
    }

    private static void AddCounter(IPlaced parent, string icon, string amount)
    {
        var counter = parent.AddImage(icon, "ui-counter", Layout.Centre(250, 0));
        counter.AddImage("Icon", icon, Layout.Left(88, 88).About(0.5f, 0.5f).Moved(-48, 2));
        // The margins of 70 and 74 keep the number clear of the icon and of the plus button.
        counter.AddLabel("Amount", amount, TextStyle.Counter.At(1, 0.5f), Layout.Fill(70, 0, 74, 6));
        counter.AddButton("More", "", ButtonStyle.Of("ui-plus"), Layout.Right(0, 0).Moved(-14, 4));
    }
}
