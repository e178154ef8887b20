/*
 * Shows badges, tabs, progress bars and buttons that want a second tap. Fill first builds the
 * widgets on four cards and leaves their state to Starter components, which run their action in
 * OnStart, after the page has been built. The helpers ShowTabs and ShowSteps then bring the tabs
 * and bars to the state to be seen.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Gallery;

/// <summary>What calls the player, asks her twice and shows how far things are.</summary>
[Scene(KEY + "/Signals")]
public sealed class SignalsPage() : GalleryPage("Signals")
{
    /// <summary>
    /// Each name serves as the tab's name and as the key of its picture.
    /// </summary>
    private static readonly string[] TABS = ["icon-leaf", "icon-bag", "icon-heart"];

    public override void Bind(Bindings bindings)
    {
        SampleGame.Bind(bindings);
        // Confirmation buttons need bindings of their own on top of the game's, and Fill adds two
        // of them.
        ConfirmationButton.Install(bindings);
    }

    protected override void Fill(SceneObject paper)
    {
        var badges = AddCard(paper, "Badges", 0, 0.52f, 0.5f, 1);
        badges.Add(new LineLayout { Spacing = 50, Align = new(0.5f) });
        var tabs = AddCard(paper, "Tabs", 0.5f, 0.52f, 1, 1);
        tabs.Add(new LineLayout { Spacing = 6, Align = new(0.5f) });
        var steps = AddCard(paper, "Steps", 0.5f, 0, 1, 0.52f);
        var buttons = AddCard(paper, "Buttons that ask twice", 0, 0, 0.5f, 0.52f);
        buttons.Add(new LineLayout { Spacing = 40, Align = new(0.5f, 0.35f) });
        buttons.AddTextButton<ConfirmationButton>("Spend", "Hurry for 3 amber", ButtonStyle.Primary, Layout.Centre(400, 104));
        buttons.AddTextButton<ConfirmationButton>("Discard", "Discard", ButtonStyle.No, Layout.Centre(250, 104));
        AddBadged("icon-tasks", AttentionBadgeUI.Build, AttentionLevel.Low);
        AddBadged("icon-hive", AttentionBadgeUI.Build, AttentionLevel.High);
        AddBadged("icon-build", RebuildAttentionBadgeUI.Build, AttentionLevel.High);

        // ToArray builds the tabs once. Left as a lazy query, each walk over the row would build
        // new ones, and ShowTabs walks it again at every choice.
        var row = TABS.Select(icon => ButtonTab.Build(tabs, icon, icon, Layout.Centre(170, 100))).ToArray();
        var filling = ProgressBar.Build(steps, Layout.Top(560, 48));
        // The bars start at 0, 76 and 150 from the top; with a height of 48, this leaves gaps of
        // 28 and 26 between them.
        var emptying = ProgressBar.Build(steps, Layout.Top(560, 48).Moved(0, -76));
        var leaves = SeedlingProgressBar.Build(steps, Layout.Top(560, 60).Moved(0, -150));
        // Puts the widgets into their state in OnStart instead of here, when their own components
        // are in place.
        paper.Add(new Starter(() =>
        {
            ShowTabs(row);
            ShowSteps(filling, depleteSubBar: false, 5, 2);
            ShowSteps(emptying, depleteSubBar: true, 4, 1);
            filling.SetProgressBarIcon(paper.Runtime.Pictures.Find("icon-leaf"));
            leaves.Setup(2, 5);
        }));

        // Takes the badge's Build method as a parameter, so that both kinds of badge share the
        // same button; whatever it builds must be an AttentionBadgeUI. The level is set by a
        // Starter on the button, once that has started.
        void AddBadged(string icon, Func<IPlaced, Layout, AttentionBadgeUI> build, AttentionLevel level)
        {
            var button = badges.AddButton(icon, "", ButtonStyle.Of("ui-round"), Layout.Centre(0, 0));
            button.AddImage("Icon", icon, Layout.Centre(0, 0).Moved(0, 4));
            var badge = build(button, Layout.TopRight(50, 50).Moved(8, 8));
            button.Object.Add(new Starter(() => badge.SetAttentionBadgeLevel(level)));
        }
    }

    private static void ShowTabs(IReadOnlyList<ButtonTab> row)
    {
        foreach (var (index, tab) in row.Index())
        {
            // Gives the tab the index that Choose compares, so it must come before the first
            // choice.
            tab.Setup(index);
            tab.OnClick += Choose;
        }

        // No click has happened yet, so the first tab is chosen by hand; otherwise the row would
        // keep the state it was built with.
        Choose(0);

        // Goes through the whole row, which switches the old tab off in the same pass that
        // switches the new one on.
        void Choose(int chosen)
        {
            foreach (var tab in row)
                tab.SetTabActive(tab.TabIndex == chosen);
        }
    }

    /// <summary>
    /// Setup fixes the total before a step is set against it: 2 of 5 for the filling bar, 1 of 4
    /// for the emptying one.
    /// </summary>
    private static void ShowSteps(ProgressBar bar, bool depleteSubBar, int total, int step)
    {
        bar.Setup(depleteSubBar, total);
        bar.SetupSegmentDividers(null);
        bar.UpdateProgress(step);
    }

    /// <summary>Does something when the page has been built.</summary>
    private sealed class Starter(Action start) : Component
    {
        protected override void OnStart() => start();
    }
}
