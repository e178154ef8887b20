/*
 * Creates its sound through the controller at once, then starts it and either releases it or files
 * it in ActiveEvents under a new handle.
 */
namespace Amberlea.Core;

/// <summary>One sound on its way to be played.</summary>
public sealed class AudioEventBuilder(string eventPath, AudioController controller)
{
    private readonly SoundInstance _instance = controller.Create(eventPath);

    /// <param name="volume">From 0 to 1.</param>
    public AudioEventBuilder SetVolume(float volume)
    {
        if (_instance.IsValid)
            _instance.Volume = Math.Clamp(volume, 0, 1);
        return this;
    }

    public void PlayAudio()
    {
        if (!_instance.IsValid)
            return;

        var result = _instance.Start();
        if (result != AudioResult.Ok)
            Log.Warning($"Unable to play audio - Result = {result}");
    }

    public void FireAndForget()
    {
        PlayAudio();
        _instance.Release();
    }

    /// <returns>A handle for <see cref="AudioController.StopEvent"/>.</returns>
    public string FireAndRetain()
    {
        PlayAudio();
        var handle = GUIDGenerator.NewGUID();
        // An instance that is not valid is filed too, so the caller gets a handle either way; the
        // entry stays until StopEvent or Restart takes it out.
        controller.ActiveEvents.Add(handle, _instance);
        return handle;
    }
}
