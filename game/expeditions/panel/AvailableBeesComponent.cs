using System.Numerics;
using Amberlea.Bees;
using Amberlea.Tutorials;

namespace Amberlea.Expeditions;

/// <summary>All the player's explorers to choose from. If she hesitates, a tag and a ring show her whom to tap.</summary>
public sealed class AvailableBeesComponent : Component
{
    private const float ASSIGN_BEES_TAG_SHOW_DELAY = 5;
    private const float TUTORIAL_TAG_SHOW_DELAY = 1;
    private const float PALE = 0.5f;

    [Inject] private readonly BeeExpeditionPortraitDisplay.Factory _portraitFactory = null!;
    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly TutorialManager _tutorialManager = null!;
    [Inject] private readonly GuideTooltipSceneController _guide = null!;

    private readonly List<BeeExpeditionPortraitDisplay> _portraits = [];
    private SceneObject _row = null!;
    private HintTag _assignBeesTag = null!;
    private Image _ring = null!;

    /// <summary>An idle bee was tapped: to be chosen, or to be chosen no longer.</summary>
    public event Action<BeeController, bool>? OnHandleAvailableBeePressed;

    /// <summary>Who is free or chosen may have changed.</summary>
    public event Action? OnUpdateUIElements;

    public static AvailableBeesComponent Build(SceneObject card)
    {
        var bees = card.Add<AvailableBeesComponent>();
        card.AddCardCaption("EXPEDITION_EXPLORERS");
        bees._row = card.AddPortraitRow();
        bees._ring = card.AddImage("Ring", "particle-ring", Layout.Top(176, 176).Moved(0, 18).About(0.5f, 0.5f));
        (bees._ring.Color, bees._ring.TakesTaps, bees._ring.Object.Active) = (Palette.CORAL.Base, false, false);
        bees._assignBeesTag = HintTag.Build(card, "EXPEDITION_HINT_CHOOSE", Layout.Top(320, 60).Moved(0, 2));
        bees._assignBeesTag.OnShownChanged += bees.ShowRing;
        return bees;
    }

    public void Setup()
    {
        foreach (var bee in _beeListController.ExplorerBees.Values)
        {
            var portrait = _portraitFactory.Create(bee);
            portrait.Object.SetParent(_row, keepPlace: false);
            portrait.AddButtonClickListener(() => OnHandleAvailableBeePressed?.Invoke(bee, !portrait.IsAssigned));
            _portraits.Add(portrait);
        }

        Observe(h => _guide.OnSceneLoaded += h, h => _guide.OnSceneLoaded -= h, UpdateHint);
        Observe(h => _guide.OnSceneUnloaded += h, h => _guide.OnSceneUnloaded -= h, UpdateHint);
        Observe<BeeListController.BeeAssignedToTaskHandler>(
            h => _beeListController.OnBeeTaskUpdated += h, h => _beeListController.OnBeeTaskUpdated -= h, OnBeeTaskUpdated);
        UpdateUIElements();
    }

    public bool IsAnyBeeFree() => _portraits.Exists(IsFree);

    public void SetAvailableBeeToAssigned(BeeController bee, bool isAssigned)
    {
        _portraits.Single(portrait => portrait.Bee == bee).IsAssigned = isAssigned;
        UpdateUIElements();
    }

    private static bool IsFree(BeeExpeditionPortraitDisplay portrait) => portrait is { IsAssigned: false, IsInteractable: true };

    private void OnBeeTaskUpdated(ID beeID, string? taskID)
    {
        if (_beeListController.ExplorerBees.ContainsKey(beeID.Value))
            UpdateUIElements();
    }

    private void UpdateUIElements()
    {
        foreach (var portrait in _portraits)
        {
            portrait.IsInteractable = !portrait.Bee.BeeModel.HasTask;
            portrait.UpdateOpacity(IsFree(portrait) ? 1 : PALE);
        }

        UpdateHint();
        OnUpdateUIElements?.Invoke();
    }

    private void UpdateHint()
    {
        if (IsAnyBeeFree() && !_portraits.Exists(portrait => portrait.IsAssigned) && !_guide.IsLoaded)
            _assignBeesTag.ShowAfter(_tutorialManager.IsMainTutorialActive ? TUTORIAL_TAG_SHOW_DELAY : ASSIGN_BEES_TAG_SHOW_DELAY);
        else
            _assignBeesTag.Hide();
    }

    private void ShowRing(bool isShown)
    {
        Tweens.Kill(_ring);
        _ring.Object.Active = isShown;
        if (!isShown)
            return;

        _ring.Object.SetParent(_portraits.Find(IsFree)!.Object, keepPlace: false);
        _ring.Object.SiblingIndex = 0;
        (_ring.Alpha, _ring.Transform.LocalScale) = (1, new Vector3(1.3f, 1.3f, 1));
        Tweens.Sequence(_ring)
            .Append(_ring.ScaleTo(1, 1, Ease.InOutSine))
            .Join(_ring.FadeTo(1, 0))
            .Append(_ring.FadeTo(0, 0.2))
            .Interval(0.2)
            .RepeatForever();
    }
}
