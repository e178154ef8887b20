using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Overworld;

namespace Amberlea.HUD;

/// <summary>An expedition with its name and its pin, or the picture of its site.</summary>
public abstract class OWStatusElementExpedition : OWStatusElementBase
{
    protected Expedition Expedition { get; private set; } = null!;

    protected override ID LocationID => Expedition.LocationID;

    [Inject]
    public void Init(Expedition expedition) => (Expedition, Object.Name) = (expedition, expedition.ExpeditionID.Value);

    protected override void OnStart()
    {
        Title.SetKeyAndUpdate(Expedition.Name);
        if (Expedition is ExpeditionSite site)
        {
            Portrait.LoadSpriteAsyncVoid(OverworldExpeditionSiteView.GetSpriteName(site.LocationID, site.CurrentLevel));
        }
        else if (Expedition is ExpeditionStory)
        {
            Portrait.LoadSpriteAsyncVoid(
                Expedition.IsInProgress || Expedition.CanStartAndCanAfford() ? "ExpeditionMarkerBG" : "ExpeditionMarkerBGCantStart");
            var icon = Expedition.ExpeditionType == ExpeditionType.DISCOVERY ? "DiscoveryExpeditionPanelIcon" : "ExpeditionIconStory";
            Portrait.AddImage("Kind", icon, Layout.Centre(62, 62).Moved(0, 5));
        }
    }
}

/// <summary>An expedition that waits for its bees, with what it would bring.</summary>
public sealed class OWStatusElementExpeditionAvailable : OWStatusElementExpedition
{
    private const float ICON = 62;
    private const float ICON_SCALE = ICON / ItemInformationBase.SLOT_SIZE;

    [Inject] private readonly ItemInformationIcon.Factory _iconFactory = null!;

    public override AttentionLevel Attention => Expedition.GetAttentionLevel();

    public static OWStatusElementExpeditionAvailable Build(SceneObject parent) => Build<OWStatusElementExpeditionAvailable>(parent);

    protected override void OnStart()
    {
        base.OnStart();

        for (var i = 0; i < Expedition.RewardItems.Count; i++)
        {
            var icon = _iconFactory.Create(Expedition.RewardItems[i]);
            icon.SetButtonTappable(false);
            var holder = Line.AddPanel("Reward", Layout.Left(ICON, ICON).About(0.5f, 0.5f).Moved(i * ICON, 0));
            holder.Transform.LocalScale = new(ICON_SCALE, ICON_SCALE, 1);
            icon.Object.SetParent(holder, keepPlace: false);
        }
    }

    public sealed class Factory : Factory<Expedition, OWStatusElementExpeditionAvailable>;
}

/// <summary>An expedition that is under way, counting down beside its team.</summary>
public sealed class OWStatusElementExpeditionInProgress : OWStatusElementExpedition
{
    private const float BEE = 56;

    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly BeePortraitDisplay.Factory _portraitFactory = null!;

    private long _shownSeconds = -1;

    public static OWStatusElementExpeditionInProgress Build(SceneObject parent) => Build<OWStatusElementExpeditionInProgress>(parent);

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (fromRight, bee) in Expedition.AssignedBees.Reverse().Index())
        {
            var portrait = _portraitFactory.Create(_bees.AllBees[bee.Value], beeScale: new(BEE / BeePortraitDisplay.SIZE));
            portrait.ActivateExtraInfoPanel(activate: false);
            portrait.Object.SetParent(Line.AddPanel(bee.Value, Layout.Right(BEE, BEE).Moved(-fromRight * BEE, 0)), keepPlace: false);
        }
    }

    protected override void OnAfterFrame()
    {
        if (Expedition.Timer is not { IsComplete: false } timer || (long)timer.SecondsRemaining == _shownSeconds)
            return;

        _shownSeconds = (long)timer.SecondsRemaining;
        Status.SetTextExplicit(_timeHelper.GetCountdownString(timer.TimeRemaining));
    }

    public sealed class Factory : Factory<Expedition, OWStatusElementExpeditionInProgress>;
}

/// <summary>Names an event's expedition by its ID, and leads nowhere. No list has such rows yet.</summary>
public sealed class OWStatusElementEvent : OWStatusElementBase
{
    private string _expeditionID = null!;

    public static OWStatusElementEvent Build(SceneObject parent) => Build<OWStatusElementEvent>(parent);

    [Inject]
    public void Init(string expeditionID) => _expeditionID = expeditionID;

    protected override void OnStart() => Title.SetTextExplicit(_expeditionID);

    public sealed class Factory : Factory<string, OWStatusElementEvent>;
}
