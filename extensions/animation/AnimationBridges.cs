using Engine;

namespace Quillon.Extensions.Animation;

/// <summary>Lets an animation start and stop effects by their number.</summary>
public sealed class AnimationParticleBridge : Component
{
    public IReadOnlyList<ParticleSystem> ParticleSystems { get; init; } = [];

    public void PlaySystem(int index) => ParticleSystems[index].Play();

    public void StopSystem(int index) => ParticleSystems[index].Stop();
}

/// <summary>Lets an animation tell whoever listens.</summary>
public sealed class AnimationEventBridge : Component
{
    public event Action? FiredEvent;

    public void FireEvent() => FiredEvent?.Invoke();
}
