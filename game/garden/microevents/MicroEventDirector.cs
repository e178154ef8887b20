namespace Amberlea.Garden;

/// <summary>Lets a weed spring up or a seed drift by now and then.</summary>
public sealed class MicroEventDirector(MicroEventDirectorModel model) : IGameInitialisationCompleteListener
{
    // TODO: the kinds and their interval
    public void OnGameInitialisationCompleted() => model.WeedMicroEventModel ??= new();
}
