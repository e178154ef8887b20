/*
 * Lays a front panel and a larger icon over a resting pair, so switching a tab only enables or
 * disables the front pair. Subclasses are made through the generic Build, and Setup gives the tab
 * the index that a tap reports through OnClick. A tap doesn't change the tab's look; that waits
 * for SetTabActive.
 */
namespace Amberlea.UI;

/// <summary>One of several tabs. The screen that owns them decides which one is active.</summary>
public class ButtonTab : Component
{
    private Image? _tabForegroundPanel;
    private Image? _tabForegroundIcon;

    /// <summary>Raised with the tab's place in its row.</summary>
    public event Action<int>? OnClick;

    /// <summary>
    /// Stays 0 until Setup has run, so a tap before that reports 0.
    /// </summary>
    public int TabIndex { get; private set; }

    public static ButtonTab Build(IPlaced parent, string name, string icon, Layout layout) => Build<ButtonTab>(parent, name, icon, layout);

    public void Setup(int tabIndex) => TabIndex = tabIndex;

    public virtual void SetTabActive(bool active)
    {
        if (_tabForegroundPanel is not null)
            _tabForegroundPanel.Enabled = active;
        if (_tabForegroundIcon is not null)
            _tabForegroundIcon.Enabled = active;
    }

    protected static TTab Build<TTab>(IPlaced parent, string name, string icon, Layout layout)
        where TTab : ButtonTab, new()
    {
        var panel = parent.AddImage(name, "ui-tab-off", layout);
        var tab = panel.Object.Add<TTab>();
        panel.AddImage("Resting icon", icon, Layout.Centre(60, 60).Moved(0, -4)).Color = Color.Hex("#CDB8B4");
        tab._tabForegroundPanel = panel.AddImage("Front", "ui-tab", Layout.Fill(0, -14, 0, 0));
        tab._tabForegroundIcon = panel.AddImage("Icon", icon, Layout.Centre(72, 72).Moved(0, 4));
        return tab;
    }

    protected override void OnTapped() => OnClick?.Invoke(TabIndex);
}
