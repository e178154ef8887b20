using Amberlea.Bees;

namespace Amberlea.Expeditions;

/// <summary>The team: a row of slots that fill from the left, with an arrow in the one that is next.</summary>
public sealed class AssignedBeesComponent : Component
{
    [Inject] private readonly BeeExpeditionPortraitDisplay.Factory _portraitFactory = null!;
    [Inject] private readonly ExpeditionPanelSettings _settings = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private readonly List<BeeExpeditionPortraitDisplay> _portraits = [];
    private readonly List<Image> _slots = [];
    private SceneObject _row = null!;
    private SceneObject _arrow = null!;

    public delegate void AssignedBeePressedHandler(BeeController bee, bool isAssigned);

    /// <summary>The player wants a bee out of the team.</summary>
    public event AssignedBeePressedHandler? OnAssignedBeePressed;

    public static AssignedBeesComponent Build(IPlaced card, string captionKey)
    {
        var team = card.Transform.Object.Add<AssignedBeesComponent>();
        card.AddCardCaption(captionKey);
        team._row = card.AddPortraitRow();
        team._arrow = card.AddPanel("Arrow", Layout.Centre(0, 0));
        var arrow = team._arrow.AddImage("Icon", "icon-arrow-down", Layout.Centre(64, 64).Moved(0, 8));
        arrow.TakesTaps = false;
        arrow.SlideYTo(-2, 0.6, Ease.InOutSine).RepeatForever(backAndForth: true);
        team._arrow.Active = false;
        return team;
    }

    public void SetUpEmptySlots()
    {
        const float SIZE = BeeExpeditionPortraitDisplay.SIZE;
        for (var i = 0; i < _settings.BeeSlots; i++)
        {
            var place = _row.AddPanel($"Slot{i}", Layout.Centre(SIZE, BeeExpeditionPortraitDisplay.HEIGHT));
            _slots.Add(place.AddImage("Empty", "expedition-slot", Layout.Top(SIZE, SIZE)));
        }

        Arrange();
    }

    /// <summary>Shows those who were sent, and no empty slots.</summary>
    public void SetUpAlreadyAssignedBeesContainer(IEnumerable<BeeController> team)
    {
        foreach (var portrait in team.Select(_portraitFactory.Create))
        {
            portrait.IsInteractable = false;
            portrait.Object.SetParent(_row, keepPlace: false);
        }
    }

    /// <returns>False when the row is full.</returns>
    public bool TryAssignBeePortraitToSlot(BeeController bee)
    {
        if (_portraits.Count >= _slots.Count)
            return false;

        var portrait = _portraitFactory.Create(bee);
        portrait.AddButtonClickListener(() => OnAssignedBeePressed?.Invoke(bee, isAssigned: false));
        portrait.PunchScale(new(0.15f), 0.3, vibrato: 4);
        _portraits.Add(portrait);
        _audioController.FireAndForget("event:/SFX/Other/Select_Entity");
        Arrange();
        return true;
    }

    /// <summary>Those behind her move up.</summary>
    public void RemoveBeePortraitFromSlot(BeeController bee)
    {
        if (_portraits.Find(portrait => portrait.Bee == bee) is not { } leaving)
            return;

        _portraits.Remove(leaving);
        leaving.Object.Destroy();
        _audioController.FireAndForget("event:/SFX/Other/Deselect_Entity");
        Arrange();
    }

    private void Arrange()
    {
        for (var i = 0; i < _slots.Count; i++)
        {
            _slots[i].Object.Active = i >= _portraits.Count;
            if (i < _portraits.Count)
                _portraits[i].Object.SetParent(_slots[i].Object.Parent, keepPlace: false);
        }

        _arrow.Active = _portraits.Count < _slots.Count;
        if (_arrow.Active)
            _arrow.SetParent(_slots[_portraits.Count].Object, keepPlace: false);
    }
}
