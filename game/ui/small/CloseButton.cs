using Amberlea.Audio;
using Engine;

namespace Amberlea.Preproduction.UI.ExpeditionPanelUI;

/// <summary>Adds the small click to a button that closes something.</summary>
public sealed class CloseButton : Component
{
    private AudioController _audioController = null!;

    public required Button Button { get; init; }

    [Inject]
    public void Init(AudioController audioController) => _audioController = audioController;

    protected override void OnStart() => Observe(
        h => Button.OnClicked += h,
        h => Button.OnClicked -= h,
        () => _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small"));
}
