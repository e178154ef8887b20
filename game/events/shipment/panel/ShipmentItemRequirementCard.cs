/*
 * Builds both faces of a crate once, open and shut, and afterwards only switches between them.
 * Build makes the card and its button, and SetupFromRequirement fills in one requirement and must
 * run again whenever that requirement or the player's stock changes, since the card does not watch
 * the inventory itself. Taps are left to the owner, which subscribes to Button.
 */
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>
/// A crate: open with what it asks for and how many of it the player has, or shut. One that can be filled wears an arrow.
/// </summary>
public sealed class ShipmentItemRequirementCard : Component
{
    [Inject] private readonly Inventory _inventory = null!;
    private SceneObject _open = null!;
    private SceneObject _shut = null!;
    private ShipmentSelectedItemIcon _wanted = null!;
    private ShipmentSelectedItemIcon _stamp = null!;
    private Image _tag = null!;
    private Label _amount = null!;
    private Image _readyArrow = null!;

    public Button Button { get; private set; } = null!;

    public static ShipmentItemRequirementCard Build(IPlaced parent, string name, Layout layout, bool opensGuide = false)
    {
        // The size in the caller's layout is overwritten, so only its anchor and offset matter.
        var card = parent.AddPanel(name, layout with { SizeDelta = new(210, 180) }).Add<ShipmentItemRequirementCard>();
        card.Button = card.Object.Add<Button>();

        var open = card.AddImage("Open", "crate-open-back", Layout.Fill());
        card._wanted = ShipmentSelectedItemIcon.Build(open, Layout.Top(124, 124).Moved(0, 6), opensGuide);
        open.AddImage("Front", "crate-open-front", Layout.Fill()).TakesTaps = false;
        card._tag = open.AddImage("Amount", "crate-tag", Layout.Bottom(132, 54).Moved(0, 14));
        card._amount = card._tag.AddLabel("Text", "", TextStyle.Counter.OneLine(), Layout.Fill(10, 0, 12, 6));
        card._readyArrow = open.AddImage("Ready", "crate-ready", Layout.TopLeft(66, 66).Moved(-8, -6));

        var shut = card.AddImage("Shut", "crate-shut", Layout.Fill());
        card._stamp = ShipmentSelectedItemIcon.Build(shut, Layout.Bottom(66, 66).Moved(0, 36), opensGuide: false);
        shut.AddImage("Tick", "icon-check", Layout.TopRight(72, 72).Moved(6, -6));
        (card._open, card._shut) = (open.Object, shut.Object);
        return card;
    }

    public void SetupFromRequirement(ItemRequirement crate)
    {
        // A satisfied crate shows its shut face and its button goes dead, so it cannot be tapped
        // to be filled again.
        Button.Enabled = _open.Active = !crate.IsSatisfied;
        _shut.Active = crate.IsSatisfied;
        (crate.IsSatisfied ? _stamp : _wanted).Show(crate.Item);

        // Tag, text and arrow all follow this one check. With 3 of 5 in stock the text is "3/5" on
        // the plain tag without an arrow.
        var isEnough = _inventory.HasAmount(crate.Item);
        _amount.Text = $"{_inventory.GetAmount(crate.Item.ItemID)}/{crate.Item.Amount}";
        _amount.Style = (isEnough ? TextStyle.Outlined.Rimmed(Palette.LEAF.Rim) : TextStyle.Counter).OneLine();
        _tag.Picture = Object.Runtime.Pictures.Find(isEnough ? "crate-tag-ready" : "crate-tag");
        _readyArrow.Object.Active = isEnough;
    }

    /// <summary>
    /// The swing is measured from the place that Build gave the arrow, so moving it there needs no
    /// change here.
    /// </summary>
    protected override void OnStart() =>
        _readyArrow.SlideYTo(_readyArrow.Rect.AnchoredPosition.Y + 10, 0.6, Ease.InOutSine).RepeatForever(backAndForth: true);
}
