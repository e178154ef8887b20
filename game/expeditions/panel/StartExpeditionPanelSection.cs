/*
 * Keeps the chosen team in three places that must agree: the IDs in _expeditionBees, the slots in
 * AssignedBees and the power in PowerBar. OnStart sets up the parts, subscribes to them and draws
 * the first state. A pressed portrait, from either the free bees or the slots, goes to
 * HandleBeePortraitPressed, and UpdateUIElements redraws start button, costs and top-up when the
 * available bees ask for it or the inventory changes. The start button hands the IDs to
 * ExpeditionManager and moves the panel on.
 */
using Amberlea.Bees;
using Amberlea.Tutorials;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Expeditions;

/// <summary>Lets the player choose explorers and send them off. Her choice is forgotten with the panel.</summary>
public sealed class StartExpeditionPanelSection : ExpeditionPanelSection
{
    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly TutorialManager _tutorialManager = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;

    private readonly List<ID> _expeditionBees = [];
    private AvailableBeesComponent _availableBees = null!;
    private CostAndStartButtonComponent _costAndStartButton = null!;
    private TopUpComponent _topUp = null!;

    public static StartExpeditionPanelSection Build(SceneObject parent)
    {
        var section = Build<StartExpeditionPanelSection>(parent, "Ready", "EXPEDITION_WHO_FLIES");
        section._availableBees = AvailableBeesComponent.Build(section.Card);
        section._costAndStartButton = CostAndStartButtonComponent.Build(section.Footer);
        section._topUp = TopUpComponent.Build(section.Footer, Layout.BottomRight(330, 92).Moved(-440, 30));
        return section;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _availableBees.Setup();
        _costAndStartButton.Setup(Expedition);
        // Gives the top-up its cost, which Refresh reads, so it has to precede UpdateUIElements.
        _topUp.Setup(Expedition.CostItems);
        _availableBees.OnHandleAvailableBeePressed += HandleBeePortraitPressed;
        _availableBees.OnUpdateUIElements += UpdateUIElements;
        AssignedBees.OnAssignedBeePressed += HandleBeePortraitPressed;
        _costAndStartButton.OnStartButtonPressed += StartActionButtonPressed;
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => UpdateUIElements());
        UpdateUIElements();
        LogDuringTutorial("ExpeditionUIOpened");
    }

    private void HandleBeePortraitPressed(BeeController bee, bool assign)
    {
        var beeID = bee.BeeModel.EntityID;
        if (assign)
        {
            // A refused bee must leave no trace, so the list, the power and the portrait change
            // only after the slot has taken it.
            if (!AssignedBees.TryAssignBeePortraitToSlot(bee))
                return;

            _expeditionBees.Add(beeID);
        }
        else
        {
            AssignedBees.RemoveBeePortraitFromSlot(bee);
            _expeditionBees.Remove(beeID);
        }

        LogDuringTutorial(assign ? "ExpeditionBeeAssigned" : "ExpeditionBeeUnassigned");
        // UpdateUIElements reads CurrentBeePower, so the power changes before the available bees,
        // which can ask for that update. A bee of power 30 adds 30 and, when taken back, -30.
        PowerBar.AddBeePower(assign ? bee.Power : -bee.Power);
        _availableBees.SetAvailableBeeToAssigned(bee, assign);
    }

    private void UpdateUIElements()
    {
        // Weighs the power against BeePower alone; the bonus doesn't count towards the chance on
        // the button.
        var chance = Expedition.CalculateSuccessChance(PowerBar.CurrentBeePower, Expedition.BeePower);
        _costAndStartButton.UpdateStartButton(isBeeAssigned: _expeditionBees.Count > 0, _availableBees.IsAnyBeeFree(), chance);
        _costAndStartButton.RefreshCosts();
        _topUp.Refresh();
    }

    private void StartActionButtonPressed()
    {
        _expeditionManager.StartExpedition(Expedition, _expeditionBees);
        ChangeToNextPanelSection();
    }

    private void LogDuringTutorial(string analyticsEvent)
    {
        if (_tutorialManager.IsMainTutorialActive)
            _analyticsManager.LogEvent(analyticsEvent, []);
    }

    public sealed class Factory : Factory<Expedition, StartExpeditionPanelSection>;
}
