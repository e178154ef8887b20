namespace Amberlea.UI;

/// <summary>Takes an effect away when its last particle has gone.</summary>
public sealed class ParticleView : Component
{
    protected override void OnStart() => RemoveAfterwardsAsync().Forget();

    private async Task RemoveAfterwardsAsync()
    {
        var particles = Object.Get<ParticleSystem>() ?? throw new InvalidOperationException($"\"{Object.Name}\" has no particles.");
        await Until(() => !particles.IsAlive());
        Object.Destroy();
    }
}
