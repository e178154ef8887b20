using Engine;

namespace Quillon.Keystrand.Utilities;

/// <summary>Building code that is an asset: whoever has templates tells the asset store how they are found by key.</summary>
public sealed record Template(Func<SceneObject, Component> Build);

/// <summary>
/// Makes objects from templates that are loaded by key. Each gives its load back when it's destroyed, unless its template says otherwise.
/// </summary>
public sealed class AddressableTemplateFactory<T>(AssetLoader assetLoader)
    where T : Component
{
    /// <exception cref="AssetNotLoadedException{T}"/>
    public async Task<T> InstantiateAsync(string addressablePath, SceneObject parent, CancellationToken token)
    {
        var instance = await assetLoader.InstantiateAsync(addressablePath, parent, instantiateInWorldSpace: false, token);
        if (instance.Get<T>() is { } component)
            return component;

        instance.Get<AsyncOperationLifetimeHandler>()!.Release();
        throw new InvalidOperationException($"No component of type: {typeof(T).FullName} on object: {instance.Name}");
    }
}
