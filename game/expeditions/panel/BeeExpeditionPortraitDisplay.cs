using System.Globalization;
using Amberlea.Bees;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>An explorer in the expedition panel: her face, her rank, her power and her name.</summary>
public sealed class BeeExpeditionPortraitDisplay : Component
{
    public const float SIZE = 140;
    public const float HEIGHT = SIZE + 32;

    private Button _button = null!;
    private Group _look = null!;
    private AddressableImage _face = null!;
    private AddressableImage _rankBadge = null!;
    private Label _powerText = null!;
    private LocalisedText _name = null!;

    public BeeController Bee { get; private set; } = null!;

    /// <summary>She is chosen for the expedition.</summary>
    public bool IsAssigned { get; set; }

    public bool IsInteractable
    {
        get => _button.Interactable;
        set => _button.Interactable = value;
    }

    public static BeeExpeditionPortraitDisplay Build(SceneObject parent)
    {
        var portrait = parent.AddPanel("Bee", Layout.Centre(SIZE, HEIGHT)).Add<BeeExpeditionPortraitDisplay>();
        portrait._button = portrait.Object.Add(new Button { JoinsDoubleClick = true });
        portrait._look = portrait.Object.Add<Group>();
        var cell = portrait.AddImage("Cell", "expedition-portrait", Layout.Top(SIZE, SIZE));
        portrait._face = cell.AddAddressableImage("Face", Layout.Fill(9));
        portrait._rankBadge = cell.AddAddressableImage("Rank", Layout.TopLeft(50, 50).Moved(-2, 0));
        var power = cell.AddPanel("Power", Layout.BottomRight(80, 40).Moved(0, 2));
        power.AddImage("Icon", "expedition-power", Layout.Left(40, 40));
        portrait._powerText = power.AddLabel("Text", "", TextStyle.Amount.At(0, 0.5f).OneLine(), Layout.Fill(38, 0, -8, 0));
        portrait._name = portrait.AddText("Name", "", TextStyle.Detail.OneLine(), Layout.BottomStrip(36));
        return portrait;
    }

    [Inject]
    public void Init(BeeController bee) => (Bee, Object.Name) = (bee, bee.BeeModel.EntityID.Value);

    public void AddButtonClickListener(Action listener) => _button.OnClicked += listener;

    public void UpdateOpacity(float opacityAmount) => _look.Alpha = opacityAmount;

    protected override void OnStart()
    {
        _face.LoadSpriteAsyncVoid($"PORTRAIT_{Bee.BeeModel.EntityID}");
        _rankBadge.LoadSpriteAsyncVoid($"BeeRankBadge{Bee.Job.ToString().ToUpperInvariant()}{Bee.BeeModel.Rank}");
        _powerText.Text = Bee.Power.ToString(CultureInfo.InvariantCulture);
        _name.SetKeyAndUpdate(Bee.Name);
    }

    public sealed class Factory : Factory<BeeController, BeeExpeditionPortraitDisplay>;
}
