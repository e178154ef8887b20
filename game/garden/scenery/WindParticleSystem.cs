namespace Amberlea.Garden;

/// <summary>Knows the particle systems that drift in the wind: those on and below its object.</summary>
public sealed class WindParticleSystem : Component
{
    public IReadOnlyList<ParticleSystem> ParticleSystems { get; private set; } = [];

    protected override void OnStart() => ParticleSystems = [.. Object.FindAll<ParticleSystem>()];
}
