using Quillon.Keystrand.Localisation;

namespace Amberlea.Events;

/// <summary>
/// One of Pockets's slots: a thing on the colour of its rarity, or an empty cell. A tap tells what the thing is good for.
/// </summary>
public sealed class SnailRowItemHolder : Component
{
    public const float SIZE = 156;

    [Inject] private readonly BasicDetailsProvider _details = null!;
    [Inject, Named("RarityColors")] private readonly ColorPalette _rarityColors = null!;
    [Inject] private readonly TooltipSceneController _tooltip = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    private Group _filled = null!;
    private Image _background = null!;
    private AddressableImage _picture = null!;
    private Image _highlight = null!;
    private ID? _itemID;

    public bool IsItemEnabled => _itemID is not null;

    public static SnailRowItemHolder Build(IPlaced parent)
    {
        var holder = parent.AddPanel("Slot", Layout.Centre(SIZE, SIZE)).Add<SnailRowItemHolder>();
        holder.AddImage("Empty", "ui-cell", Layout.Fill(10)).Color = Palette.CARD_LINE.WithAlpha(0.6f);
        holder._highlight = holder.AddImage("Light", "snail-light", Layout.Fill(-34));
        holder._filled = holder.AddPanel("Filled", Layout.Fill()).Add<Group>();
        holder._filled.AddImage("Cell", "ui-slot", Layout.Fill());
        holder._background = holder._filled.AddImage("Rarity", "ui-cell", Layout.Fill(15));
        holder._picture = holder._filled.AddAddressableImage("Item", Layout.Centre(106, 106).Moved(0, 3));
        holder._highlight.TakesTaps = holder._highlight.Enabled = false;
        return holder;
    }

    /// <param name="itemID">Null for a slot that has been emptied.</param>
    public void Show(ID? itemID)
    {
        _itemID = itemID;
        _filled.Alpha = itemID is null ? 0 : 1;
        if (itemID is null)
            return;

        _details.TryGetRarity(itemID, out var rarity);
        _background.Color = _rarityColors[rarity.ToString()].WithAlpha(0.75f);
        _picture.LoadSpriteAsyncVoid(itemID);
    }

    public void ShowTargetImage(bool shouldShow) => _highlight.Enabled = shouldShow;

    /// <summary>Pops, and is empty afterwards.</summary>
    public Tween Pop() => Tweens.Sequence(this)
        .Append(this.ScaleTo(1.3f, 0.3))
        .Append(this.ScaleTo(1, 0.2))
        .Append(_filled.FadeTo(0, 0.15))
        .Call(() => _itemID = null);

    protected override void OnTapped()
    {
        if (_itemID is null)
            return;

        var details = _details.Get(_itemID);
        var lines = new[] { details.UseDescription, details.GetDescription }.Where(key => !string.IsNullOrEmpty(key));
        var body = string.Join('\n', lines.Select(key => _texts.GetString(key)));
        _tooltip.OpenMenuAsync(this, details.Name, body, Transform.Position).Forget();
    }
}
