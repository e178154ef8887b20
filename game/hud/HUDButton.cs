using System.Numerics;

namespace Amberlea.HUD;

/// <summary>The round wax button of all HUDs: an icon, and a badge at the upper right.</summary>
public sealed class HUDButton : Button
{
    private const float ICON_MARGIN = 0.19f;
    private const float PORTRAIT_MARGIN = 0.13f;
    private const float BADGE = 50;
    private const float POP_DURATION = 0.45f;
    private const float PRESSED_IN_SCALE = 0.9f;

    private float _iconLift;

    public Image Icon { get; private set; } = null!;

    /// <summary>Unseen until it is given a level.</summary>
    public AttentionBadgeUI Badge { get; private set; } = null!;

    /// <summary>For the button of the place where the player is: it looks pressed in and does nothing.</summary>
    public bool IsPressedIn
    {
        get;
        set
        {
            (field, Interactable) = (value, !value);
            Face!.Picture = Object.Runtime.Pictures.Find(value ? "ui-round-in" : "ui-round");
            Icon.Transform.LocalScale = new(value ? PRESSED_IN_SCALE : 1);
            Icon.Rect.AnchoredPosition = new(0, value ? -_iconLift : _iconLift);
        }
    }

    /// <param name="place">One of <see cref="HUDPlaces"/>. The button scales about its middle.</param>
    /// <param name="isPortrait">The icon is the portrait of a friend or a guest, and fills the frame.</param>
    public static HUDButton Build(IPlaced parent, string name, string icon, Layout place, bool isPortrait = false)
    {
        var face = parent.AddImage(name, "ui-round", place.About(0.5f, 0.5f));
        var button = face.Object.Add(new HUDButton { Face = face, JoinsDoubleClick = true });
        face.Object.Add<TapCircle>();
        var margin = place.SizeDelta.X * (isPortrait ? PORTRAIT_MARGIN : ICON_MARGIN);
        button._iconLift = margin / 6;
        button.Icon = button.AddImage("Icon", isPortrait ? icon + "_Framed" : icon, Layout.Fill(margin).Moved(0, button._iconLift));
        button.Icon.KeepsShape = true;
        button.Badge = AttentionBadgeUI.Build(button, Layout.TopRight(BADGE, BADGE).Moved(-2, -4));
        button.Badge.TakesTaps = true;
        return button;
    }

    /// <summary>Lets gains of a category fly to this button.</summary>
    public void Attract(ViewContextListController anchors, InventoryCategoryType category) =>
        anchors.Register(new(category.ToString()), Object, () => new(Transform.Position, isWorldSpace: false) { Receiver = Transform });

    /// <summary>Shows or hides the button. One that comes while the player looks on pops up.</summary>
    public void SetShown(bool isShown, bool pops = false)
    {
        var wasShown = Object.Active;
        Object.Active = isShown;
        if (!pops || !isShown || wasShown)
            return;

        Transform.LocalScale = Vector3.Zero;
        this.ScaleTo(1, POP_DURATION, Ease.OutBack);
    }
}
