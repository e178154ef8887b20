namespace Amberlea.UI;

/// <summary>The badge of a building that can be rebuilt, with an arrow that can be tapped.</summary>
public sealed class RebuildAttentionBadgeUI : AttentionBadgeUI
{
    private Image _attentionArrowImage = null!;
    private Action? _buttonAction;

    public static new RebuildAttentionBadgeUI Build(IPlaced parent, Layout layout)
    {
        var badge = Build<RebuildAttentionBadgeUI>(parent, layout);
        badge._attentionArrowImage = badge.AddImage("Arrow", "icon-arrow-down", Layout.Top(0, 0).About(0.5f, 0).Moved(0, 4));
        badge._attentionArrowImage.Object.Add(new Button()).OnClicked += badge.ButtonTapped;
        return badge;
    }

    public override void SetAttentionBadgeLevel(AttentionLevel attentionLevel)
    {
        base.SetAttentionBadgeLevel(attentionLevel);
        _attentionArrowImage.Enabled = attentionLevel != AttentionLevel.None;
    }

    public override void SetIsVisible(bool visible)
    {
        base.SetIsVisible(visible);
        _attentionArrowImage.Enabled = visible;
    }

    public void SetButtonAction(Action? buttonAction) => _buttonAction = buttonAction;

    public void ButtonTapped() => _buttonAction?.Invoke();

    protected override void OnCreated()
    {
        base.OnCreated();
        _attentionArrowImage.Enabled = false;
    }
}
