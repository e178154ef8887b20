using System.Numerics;

namespace Amberlea.UI;

/// <summary>Marks something that wants to be looked at. It pops up whenever it has something new to say.</summary>
public class AttentionBadgeUI : Component
{
    private const float POP_DURATION = 0.75f;

    private Image _attentionBadgeImage = null!;
    private Image _attentionLowBadgeImage = null!;
    private Image? _currentBadgeImage;

    public AttentionLevel CurrentAttentionLevel { get; private set; }

    /// <summary>For one that sticks out of a button and belongs to it. Otherwise taps go through it.</summary>
    public bool TakesTaps
    {
        get => _attentionBadgeImage.TakesTaps;
        set => _attentionBadgeImage.TakesTaps = _attentionLowBadgeImage.TakesTaps = value;
    }

    public static AttentionBadgeUI Build(IPlaced parent, Layout layout) => Build<AttentionBadgeUI>(parent, layout);

    public virtual void SetAttentionBadgeLevel(AttentionLevel attentionLevel)
    {
        Object.Active = attentionLevel != AttentionLevel.None;
        if (attentionLevel == CurrentAttentionLevel)
            return;

        SetIsVisible(false);
        CurrentAttentionLevel = attentionLevel;
        _currentBadgeImage = attentionLevel switch
        {
            AttentionLevel.None => null,
            AttentionLevel.Low => _attentionLowBadgeImage,
            AttentionLevel.High => _attentionBadgeImage,
            _ => throw new ArgumentOutOfRangeException(nameof(attentionLevel), attentionLevel, "There is no such level."),
        };
        if (_currentBadgeImage is null)
            return;

        SetIsVisible(true);
        Tweens.Kill(_currentBadgeImage.Transform);
        _currentBadgeImage.Transform.LocalScale = Vector3.Zero;
        _currentBadgeImage.ScaleTo(1, POP_DURATION, Ease.OutBack);
    }

    /// <summary>Hides the badge for a while, or shows it again, whatever its level is.</summary>
    public virtual void SetIsVisible(bool visible)
    {
        if (_currentBadgeImage is not null)
            _currentBadgeImage.Enabled = visible;
    }

    protected static TBadge Build<TBadge>(IPlaced parent, Layout layout)
        where TBadge : AttentionBadgeUI, new()
    {
        var badge = parent.AddPanel("Attention", layout).Add<TBadge>();
        badge._attentionBadgeImage = badge.AddImage("High", "AttentionBadge", Layout.Fill());
        badge._attentionLowBadgeImage = badge.AddImage("Low", "ui-badge", Layout.Fill(7));
        badge.TakesTaps = false;
        return badge;
    }

    protected override void OnCreated() => _attentionBadgeImage.Enabled = _attentionLowBadgeImage.Enabled = false;
}
