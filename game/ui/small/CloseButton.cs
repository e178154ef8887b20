namespace Amberlea.UI;

/// <summary>Adds the small click to a button that closes something.</summary>
public sealed class CloseButton : Component
{
    [Inject] private readonly AudioController _audioController = null!;

    public required Button Button { get; init; }

    protected override void OnStart() => Observe(
        h => Button.OnClicked += h,
        h => Button.OnClicked -= h,
        () => _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small"));
}
