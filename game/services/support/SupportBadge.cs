using System.Globalization;

namespace Amberlea.Services;

/// <summary>Shows on a button how many replies of the support desk are unread.</summary>
public sealed class SupportBadge : Component
{
    [Inject] private readonly SupportDeskCoreController _desk = null!;

    private Label _count = null!;

    public static void Build(IPlaced button)
    {
        var badge = button.AddImage("Replies", "ui-badge", Layout.TopRight(48, 48).Moved(6, 6));
        button.Transform.Object.Add<SupportBadge>()._count = badge.AddLabel(
            "Count", "", TextStyle.Badge.OneLine(), Layout.Fill(0, 0, 0, 4));
    }

    protected override void OnStart()
    {
        Observe(h => _desk.OnCommentCountChanged += h, h => _desk.OnCommentCountChanged -= h, Show);
        Show();
    }

    private void Show()
    {
        _count.Text = _desk.NewCommentCount.ToString(CultureInfo.InvariantCulture);
        _count.Object.Parent!.Active = _desk.NewCommentCount > 0;
    }
}
