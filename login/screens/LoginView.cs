using Engine;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.UI;

namespace Quillon.Gatewise.UI;

/// <summary>A sign-in screen: shows something and tells what the player answers.</summary>
public abstract class LoginView : UIViewBase
{
    protected EventBus EventBus { get; private set; } = null!;

    /// <summary>What the back key taps.</summary>
    protected virtual Button? BackButton => null;

    [Inject]
    public void Init(EventBus eventBus) => EventBus = eventBus;

    /// <summary>Does something when a button is tapped, and lets everybody hear the click.</summary>
    protected void OnClick(Button button, Action action) => button.OnClicked += () =>
    {
        EventBus.FireEvent(GlobalEventType.ButtonClicked);
        action();
    };

    protected override void OnFrame(float delta)
    {
        if (!IgnoreBackButton && Object.Runtime.Input.WentUp(Key.Escape))
            BackButton?.Press();
    }
}
