/*
 * Switches a tab between two pictures and reports when a tap has selected it. The tab doesn't know
 * its neighbours, so the listener to OnTabSelected has to call SetTabSelected(false) on the
 * others. A subclass builds its tab with Build and then calls AddBadge, which must come before
 * SetTabSelected because that uses the badge unchecked.
 */
namespace Amberlea.UI;

/// <summary>One tab of a book. It selects itself; the book deselects the others.</summary>
public class CollectionTab : Component
{
    private const string ACTIVE = "ui-index";
    private const string INACTIVE = "ui-index-off";

    [Inject] private readonly AudioController _audioController = null!;

    private Image _tabBackground = null!;

    public delegate void OnTabSelectedHandler(CollectionTab tab);

    public event OnTabSelectedHandler? OnTabSelected;

    public bool TabIsSelected { get; private set; }

    /// <summary>Isn't shown while the tab is selected.</summary>
    public AttentionBadgeUI AttentionBadgeUI { get; private set; } = null!;

    public virtual void HandleTap()
    {
        if (TabIsSelected)
            return;

        // Selected before the event is raised, so listeners already find TabIsSelected true.
        // SetTabSelected raises no event itself, so calling it from a listener starts no loop.
        SetTabSelected(true);
        OnTabSelected?.Invoke(this);
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
    }

    public void SetTabSelected(bool selected)
    {
        TabIsSelected = selected;
        _tabBackground.Picture = Object.Runtime.Pictures.Find(selected ? ACTIVE : INACTIVE);
        AttentionBadgeUI.SetIsVisible(!selected);
    }

    protected static TTab Build<TTab>(SceneObject parent, float width, float height)
        where TTab : CollectionTab, new()
    {
        var background = parent.AddImage("Tab", INACTIVE, Layout.Centre(width, height));
        var tab = background.Object.Add(new TTab());
        tab._tabBackground = background;
        tab.Object.Add(new Button()).OnClicked += tab.HandleTap;
        return tab;
    }

    /// <summary>Puts the badge in front of what the tab shows.</summary>
    protected void AddBadge() => AttentionBadgeUI = AttentionBadgeUI.Build(this, Layout.TopLeft(44, 44).Moved(10, 0));
}
