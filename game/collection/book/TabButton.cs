using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>A tab of the collection book, with a badge while there is something new behind it.</summary>
public sealed class TabButton : CollectionTab
{
    [Inject] private readonly CollectionUIInformation _information = null!;
    private Predicate<CollectionUIInformation> _needsAttention = null!;
    private Action _tapped = null!;

    public static TabButton Build(
        SceneObject parent, string name, string icon, Predicate<CollectionUIInformation> needsAttention, Action tapped)
    {
        var tab = Build<TabButton>(parent, BookBuilding.TAB_WIDTH, height: 108);
        (tab.Object.Name, tab._needsAttention, tab._tapped) = (name, needsAttention, tapped);
        tab.AddImage("Icon", icon, Layout.Left(72, 72).Moved(30, 2)).KeepsShape = true;
        var key = "COLLECTION_TAB_" + name.ToUpperInvariant();
        tab.AddText("Name", key, TextStyle.Subheading.At(0, 0.5f).OneLine(), Layout.Fill(112, 8, 36, 12));
        tab.AddBadge();
        return tab;
    }

    /// <summary>The book selects the tab, and plays the sound of its page.</summary>
    public override void HandleTap() => _tapped();

    public void RefreshTabButtonAttentionBadge() => AttentionBadgeUI.SetAttentionBadgeLevel(
        !TabIsSelected && _needsAttention(_information) ? AttentionLevel.High : AttentionLevel.None);
}
