using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>Names a place that has been discovered on the map. The map slides it in and out, and destroys it.</summary>
public sealed class NewLocationDiscoveredPanel : DiscoveryBanner
{
    private LocalisedText _locationName = null!;

    /// <param name="parent">A screen canvas, or something that fills one.</param>
    public static NewLocationDiscoveredPanel Build(SceneObject parent)
    {
        var panel = Build<NewLocationDiscoveredPanel>(parent, parent.FindAbove<Canvas>()!);
        panel._locationName = panel.Card.AddText("Name", "", TextStyle.Name.Fitted(), Layout.Fill(50, 70, 50, 36));
        return panel;
    }

    /// <param name="locationName">The key of the place's name.</param>
    public NewLocationDiscoveredPanel Setup(string locationName)
    {
        PlaceOffScreen();
        TitleText.SetKeyAndUpdate("NEW_PLACE_DISCOVERED");
        _locationName.SetKeyAndUpdate(locationName);
        return this;
    }

    public void AnimatePanel(bool animatePanelIn) => _ = animatePanelIn ? SlideIn() : SlideOut();

    public sealed class Factory : Factory<NewLocationDiscoveredPanel>
    {
        public NewLocationDiscoveredPanel Create(string locationName) => Create().Setup(locationName);
    }
}
