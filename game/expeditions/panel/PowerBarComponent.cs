/*
 * Turns the team's power into two overlapping fills, a percentage in the ball and, if the team
 * could do better, a hint. Setup must come first: it stores the expedition, empties the fills and
 * sets the marks. AddBeePower then adds each bee's power to CurrentBeePower, has Expedition work
 * out the chances of success and bonus, and passes them to Fill. BaseShare splits the track
 * between the two chances, and the marks use the same split.
 */
using System.Globalization;
using System.Numerics;

namespace Amberlea.Expeditions;

/// <summary>Draws the team's power against what a success and a bonus take, with the rewards above the marks that win them.</summary>
public sealed class PowerBarComponent : Component
{
    private const float BEE_POWER_NAG_TAG_SHOW_DELAY = 2;
    private const float LOST_BONUS_ALPHA = 0.6f;
    private const float BALL = 132;
    private const float ICON = 56;

    [Inject] private readonly ExpeditionColours _expeditionColours = null!;
    [Inject] private readonly ExpeditionPanelSettings _settings = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;

    private Image _ball = null!;
    private Label _powerPercentText = null!;
    private SceneObject _track = null!;
    private Image _baseFill = null!;
    private Image _bonusFill = null!;
    private HintTag _nagTag = null!;
    private Expedition _expedition = null!;

    public int CurrentBeePower { get; private set; }

    /// <summary>The share of the bar that lies before the mark of a certain success.</summary>
    private float BaseShare => _expedition is { HasRewardBonus: true, BeePowerBonus: > 0 }
        ? Math.Clamp((float)_expedition.BeePower / _expedition.BeePowerBonus, 0, 1)
        : 1;

    public static PowerBarComponent Build(IPlaced parent, Layout layout)
    {
        var bar = parent.AddPanel("PowerBar", layout).Add<PowerBarComponent>();
        bar._track = bar.AddImage("Track", "ui-progress", Layout.Fill(BALL - 40, 62, 20, 40)).Object;
        // Both fills start at the left edge, so the base fill is added after the bonus fill to lie
        // over it.
        bar._bonusFill = bar._track.AddImage("Bonus", "expedition-bar-fill", Layout.Fill());
        bar._baseFill = bar._track.AddImage("Base", "ui-progress-fill", Layout.Fill());
        bar._ball = bar.AddImage("Ball", "expedition-medallion", Layout.Left(BALL, BALL).Moved(0, -9));
        bar._powerPercentText = bar._ball.AddLabel("Percent", "", TextStyle.Heading.OneLine(), Layout.Fill(18, 0, 18, 4));
        bar._nagTag = HintTag.Build(bar, "EXPEDITION_HINT_POWER", Layout.TopLeft(440, 58).Moved(BALL + 10, 0));
        return bar;
    }

    public void Setup(Expedition expedition)
    {
        _expedition = expedition;
        // An anchor maximum of (0, 1) gives the fills no width but full height, so they grow from
        // the left.
        _baseFill.Rect.AnchorMax = _bonusFill.Rect.AnchorMax = Vector2.UnitY;
        _bonusFill.Color = _expeditionColours.ProgressBarBonus;
        var fullPower = expedition.BeePower + expedition.BeePowerBonus;
        if (expedition.BonusRewardItems is { } bonus)
        {
            AddMark("Success", BaseShare, expedition.BeePower, expedition.RewardItems, alpha: 1);
            // The bonus is dimmed only when the expedition is complete and the bonus was missed;
            // before that it shows in full.
            AddMark(
                "Full", share: 1, fullPower, bonus, expedition is { IsComplete: true, WasSuccessfulBonus: false } ? LOST_BONUS_ALPHA : 1);
        }
        else
        {
            AddMark("Full", share: 1, expedition.BeePower, expedition.RewardItems, alpha: 1);
        }
    }

    /// <param name="power">Below 0 for a bee that leaves the team.</param>
    public void AddBeePower(int power)
    {
        CurrentBeePower += power;
        var bonusPower = _expedition.HasRewardBonus ? _expedition.BeePowerBonus : 0;
        Expedition.CalculateSuccessChances(CurrentBeePower, _expedition.BeePower, bonusPower, out var success, out var bonus);
        Fill(_baseFill, success * BaseShare, isShown: success > 0);
        // The bonus fill runs on from the base: with a BaseShare of 0.5, success 1 and bonus 0.5,
        // the base ends at 0.5 and the bonus at 0.5 + 0.5 * 0.5 = 0.75.
        Fill(_bonusFill, (success * BaseShare) + (bonus * (1 - BaseShare)), isShown: bonus > 0);
        _ball.Color = success > 0 ? _expeditionColours.ProgressBarNormal : _expeditionColours.ProgressBarEmpty;
        _powerPercentText.Text = string.Create(
            CultureInfo.InvariantCulture, $"{MathF.Round((success + bonus) * 100, MidpointRounding.ToEven)}%");
        // Until the hint is up, each change of the team restarts the two seconds, since ShowAfter
        // drops the call that is pending. No chance at all or a certain success hides the hint.
        if (_expedition.CanStart && success is > 0 and < 1)
            _nagTag.ShowAfter(BEE_POWER_NAG_TAG_SHOW_DELAY);
        else
            _nagTag.Hide();
    }

    private void Fill(Image fill, float share, bool isShown)
    {
        // Stops the slide of the previous change, which would go on pulling the same anchors.
        // Expeditions that can't be started get their fill at once.
        Tweens.Kill(fill.Transform);
        fill.Enabled = isShown;
        fill.AnchorsTo(Vector2.Zero, new(share, 1), _expedition.CanStart ? 0.25 : 0);
    }

    /// <summary>Adds a notch with its power below and its rewards above.</summary>
    private void AddMark(string name, float share, int power, ReadOnlyItemCollection rewards, float alpha)
    {
        var mark = _track.AddPanel(name, Layout.At(share, 0.5f, 0, 0).Moved(share < 1 ? 0 : -24, 0));
        mark.AddImage("Notch", "expedition-power", Layout.Centre(60, 60));
        mark.AddLabel("Power", power.ToString(CultureInfo.InvariantCulture), TextStyle.Detail, Layout.Centre(120, 36).Moved(0, -46));
        // Pushed half an icon to the right, so the last icon is centred over the notch and the
        // others line up to its left.
        var icons = mark.AddPanel("Rewards", Layout.Right(0, ICON).Moved(ICON / 2, ICON + 2));
        icons.Add(new LineLayout { Align = new(1, 0.5f) });
        icons.Add(new SizeFitter { FitsHeight = false });
        icons.Add(new Group { Alpha = alpha });
        ShowRewards(icons, rewards);
    }

    private void ShowRewards(SceneObject icons, ReadOnlyItemCollection rewards)
    {
        // XP is dropped before Take, so it doesn't use up one of the slots.
        foreach (var reward in rewards.Where(reward => reward.ItemID != CurrencyType.XP).Take(_settings.RewardSlots))
        {
            icons.AddAddressableImage("Icon", Layout.Centre(ICON, ICON))
                .LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(reward.ItemID, useDiscoveredState: true));
        }
    }
}
