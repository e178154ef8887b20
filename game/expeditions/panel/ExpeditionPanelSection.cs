using Amberlea.Bees;

namespace Amberlea.Expeditions;

/// <summary>
/// The lower half of the panel, for one state of an expedition. All sections have the same three rows: the team with a card beside it, the
/// team's power, and what the player can do.
/// </summary>
public abstract class ExpeditionPanelSection : Component
{
    private const float CARD_WIDTH = 596;
    private const float CARD_HEIGHT = 236;

    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly BeeListController _beeListController = null!;

    /// <summary>The expedition is in another state now, and this section is leaving.</summary>
    public event Action? OnChangeToNextPanelSection;

    protected Expedition Expedition { get; private set; } = null!;

    protected AssignedBeesComponent AssignedBees { get; private set; } = null!;

    protected PowerBarComponent PowerBar { get; private set; } = null!;

    /// <summary>Beside the team.</summary>
    protected SceneObject Card { get; private set; } = null!;

    /// <summary>The last row.</summary>
    protected SceneObject Footer { get; private set; } = null!;

    protected AudioController Audio => _audioController;

    [Inject]
    public void Init(Expedition expedition) => Expedition = expedition;

    /// <param name="teamCaption">The key of what stands above the team.</param>
    protected static TSection Build<TSection>(SceneObject parent, string name, string teamCaption)
        where TSection : ExpeditionPanelSection, new()
    {
        var section = parent.AddPanel(name, Layout.Fill()).Add<TSection>();
        section.AssignedBees = AssignedBeesComponent.Build(
            section.AddImage("Team", "ui-card", Layout.TopLeft(CARD_WIDTH, CARD_HEIGHT)), teamCaption);
        section.Card = section.AddImage("Card", "ui-card", Layout.TopRight(CARD_WIDTH, CARD_HEIGHT)).Object;
        section.PowerBar = PowerBarComponent.Build(section, Layout.TopStrip(150, margin: 10).Moved(0, -CARD_HEIGHT - 10));
        section.Footer = section.AddPanel("Footer", Layout.BottomStrip(184, margin: 10));
        return section;
    }

    protected override void OnStart()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        var team = Expedition.AssignedBees.Select(bee => _beeListController.AllBees[bee.Value]).ToList();
        PowerBar.Setup(Expedition);
        PowerBar.AddBeePower(team.Sum(bee => bee.Power));
        if (Expedition.CanStart)
            AssignedBees.SetUpEmptySlots();
        else
            AssignedBees.SetUpAlreadyAssignedBeesContainer(team);
    }

    protected void ChangeToNextPanelSection()
    {
        OnChangeToNextPanelSection?.Invoke();
        Object.Destroy();
    }
}

/// <summary>Makes the section for the state that an expedition is in.</summary>
public sealed class ExpeditionPanelSectionFactory(
    StartExpeditionPanelSection.Factory start,
    InProgressExpeditionPanelSection.Factory inProgress,
    CompleteExpeditionPanelSection.Factory complete)
{
    public ExpeditionPanelSection Create(Expedition expedition) =>
        expedition.IsComplete ? complete.Create(expedition)
        : expedition.IsInProgress ? inProgress.Create(expedition)
        : start.Create(expedition);
}
