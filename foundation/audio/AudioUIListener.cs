using Quillon.Keystrand.Core.Events;

namespace Corvane.Keystrand.Audio;

/// <summary>Lets every click on a button be heard.</summary>
public sealed class AudioUIListener
{
    public AudioUIListener(FoundationAudioNative audioController, EventBus eventBus) =>
        eventBus.AddListener(GlobalEventType.ButtonClicked, () => audioController.PlayAudioEvent("GUI/Button_Activate"));
}
