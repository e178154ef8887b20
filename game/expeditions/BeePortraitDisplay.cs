using System.Globalization;
using Amberlea.Bees;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>
/// A bee with her name and power, for screens other than the expedition panel. A tap selects her, the next one lets her go.
/// </summary>
public sealed class BeePortraitDisplay : Component
{
    public const float SIZE = 140;

    private Image _border = null!;
    private AddressableImage _figure = null!;
    private AttentionBadgeUI _attentionBadge = null!;
    private SceneObject _extraInfoPanel = null!;
    private LocalisedText _name = null!;
    private Label _powerText = null!;

    public event Action<BeePortraitDisplay>? OnBeeTapped;

    public BeeController Bee { get; private set; } = null!;

    public bool IsSelected { get; private set; }

    public static BeePortraitDisplay Build(SceneObject parent)
    {
        var border = parent.AddImage("Bee", "ui-round", Layout.Centre(SIZE, SIZE));
        var portrait = border.Object.Add<BeePortraitDisplay>();
        portrait._border = border;
        portrait._figure = border.AddAddressableImage("Figure", Layout.Fill(12));
        portrait._extraInfoPanel = border.AddPanel("Info", Layout.Fill());
        portrait._powerText = portrait._extraInfoPanel.AddLabel("Power", "", TextStyle.Amount.At(1, 0).OneLine(), Layout.Fill(8));
        portrait._name = portrait._extraInfoPanel.AddText("Name", "", TextStyle.Detail.OneLine(), Layout.BottomStrip(36).Moved(0, -34));
        portrait._attentionBadge = AttentionBadgeUI.Build(border, Layout.TopRight(50, 50));
        return portrait;
    }

    [Inject]
    public void Init(BeeController bee) => Bee = bee;

    public void SetDisplayAsFocus(bool isFocus) => _border.Color = isFocus ? Palette.BERRY.Light : Color.White;

    public void SetAttentionBadgeStatus(bool needsAttention) =>
        _attentionBadge.SetAttentionBadgeLevel(needsAttention ? AttentionLevel.High : AttentionLevel.None);

    public void ActivateExtraInfoPanel(bool activate) => _extraInfoPanel.Active = activate;

    protected override void OnStart()
    {
        _powerText.Text = Bee.Power.ToString(CultureInfo.InvariantCulture);
        _name.SetKeyAndUpdate(Bee.Name);
        _figure.LoadSpriteAsyncVoid(Bee.BeeModel.EntityID);
    }

    protected override void OnTapped()
    {
        IsSelected = !IsSelected;
        OnBeeTapped?.Invoke(this);
    }

    public sealed class Factory : Factory<BeeController, BeePortraitDisplay>
    {
        public BeePortraitDisplay Create(BeeController bee, System.Numerics.Vector2 beeScale)
        {
            var portrait = Create(bee);
            portrait.Transform.LocalScale = new(beeScale, 1);
            return portrait;
        }
    }
}
