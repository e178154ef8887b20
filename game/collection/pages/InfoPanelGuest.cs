namespace Amberlea.Collection;

/// <summary>The page of Zuduvev, Odile or Pockets.</summary>
public sealed class InfoPanelGuest : InfoPanelBase
{
    protected override (string Title, string? Sub, string Description) Texts => (Guest.Name, Guest.Subtitle, Guest.Description);

    private GuestCollectionDisplayData Guest => GuestCollectionData.GuestLookup[EntityID];

    protected override void BuildPages(SceneObject left, SceneObject board)
    {
        EntityIconBase.Build<GuestIconDisplay>(left, EntityID, Layout.Top(540, 540).Moved(0, -70));
        left.AddImage("Ground", "ui-divider", Layout.Top(COLUMN, 12).Moved(0, -602));
        var keepsake = EntityID == GuestCollectionData.GUEST_HC_CHARACTER ? CurrencyType.HC.Value
            : EntityID == GuestCollectionData.GUEST_ITEMSNAIL_CHARACTER ? "HUD_MysteryBox"
            : "prop-crate";
        board.AddImage("Keepsake", keepsake, Layout.Centre(240, 240).Moved(0, 20)).KeepsShape = true;
    }
}
