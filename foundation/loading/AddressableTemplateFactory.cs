using Engine;

namespace Quillon.Keystrand.Utilities;

/// <summary>Building code that is an asset: whoever has templates tells the asset store how they are found by key.</summary>
public sealed record Template(Func<SceneObject, Component> Build);

/// <summary>
/// Makes objects from templates that are loaded by key. Each gives its load back when it's destroyed, unless its template says otherwise.
/// </summary>
public sealed class AddressableTemplateFactory<T>(Container container, AssetLoader assetLoader)
    where T : Component
{
    /// <exception cref="AssetNotLoadedException{T}"/>
    public async Task<T> InstantiateAsync(string addressablePath, SceneObject parent, CancellationToken token)
    {
        var handle = await assetLoader.LoadAssetAsync<Template>(addressablePath, token);
        var instance = container.Assemble(() => handle.Result!.Build(parent)).Object;
        var lifetime = instance.Get<AsyncOperationLifetimeHandler>() ?? instance.Add<AsyncOperationLifetimeHandler>();
        lifetime.SetHandle(handle, AddressableReleaseType.Instance);
        if (instance.Get<T>() is { } component)
            return component;

        lifetime.Release();
        throw new InvalidOperationException($"No component of type: {typeof(T).FullName} on object: {instance.Name}");
    }
}
