using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>What an expedition is about, and what it brings. Collected rewards fly from here.</summary>
public sealed class DescRewardsComponent : Component
{
    private const float REWARDS_WIDTH = 596;

    [Inject] private readonly ItemInformationReward.Factory _rewardFactory = null!;
    [Inject] private readonly ViewContextListController _viewContexts = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;

    private Label _description = null!;
    private SceneObject _rewards = null!;

    public static DescRewardsComponent Build(IPlaced parent, Layout layout)
    {
        var about = parent.AddPanel("About", layout).Add<DescRewardsComponent>();
        about._description = about.AddLabel(
            "Description", "", TextStyle.Body.At(0, 0.5f).Fitted().Balanced(), Layout.Fill(8, 0, REWARDS_WIDTH + 24, 0));
        var card = about.AddImage("Rewards", "ui-card-light", Layout.RightStrip(REWARDS_WIDTH).Moved(8, 0));
        card.AddText("Caption", "EXPEDITION_REWARDS", TextStyle.Caption.OneLine(), Layout.Left(100, 40).Moved(20, 0));
        about._rewards = card.AddItemRow("Items", Layout.Fill(120, 0, 14, 0), scale: 0.72f);
        return about;
    }

    public void Setup(Expedition expedition)
    {
        _description.Text = _texts.GetString(expedition.Description) + (expedition is ExpeditionSite site ? DescribeLevel(site) : "");
        foreach (var (index, item) in expedition.RewardItems.Concat(expedition.BonusRewardItems ?? new([])).Index())
        {
            var entry = _rewardFactory.Create(item);
            entry.Object.SetParent(_rewards, keepPlace: false);
            _viewContexts.Register(
                Expedition.GenerateRewardContextID(index), Object, () => new(entry.Transform.Position, isWorldSpace: false));
        }
    }

    private string DescribeLevel(ExpeditionSite site) => site.RunsToNextLevel is not { } runs
        ? ""
        : "\n"
            + (site.CurrentLevel > 1 ? _texts.GetString("EXPEDITION_TIER", $"{site.CurrentLevel}") + " " : "")
            + _texts.GetString("EXPEDITION_NEED_UPGRADE", $"{runs}");
}
