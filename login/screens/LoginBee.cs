using Engine;

namespace Quillon.Gatewise.UI;

/// <summary>A bee that hovers where it stands.</summary>
public sealed class LoginBee : Component
{
    public required string Skin { get; init; }

    protected override void OnStart()
    {
        var figure = Object.AddChild("Figure", new UiRect(Layout.Centre(0, 0))).Add<SkeletonImage>();
        figure.Show(Object.Runtime.Skeletons.Find("bee"), Skin);
        figure.Skeleton!.Play("Fly", loop: true);
        figure.SlideYTo(18, Object.Runtime.Looks.Range(0.9f, 1.4f), Ease.InOutSine).RepeatForever(backAndForth: true);
    }
}
