using System.Numerics;

namespace Amberlea.Core;

/// <summary>Knows where the named spots of the screen and the world are. A spot is forgotten with the object it belongs to.</summary>
public sealed class ViewContextListController(Drawing drawing)
{
    private readonly Dictionary<ContextID, ViewContextData> _contextProviders = [];

    /// <summary>Asked each time somebody looks for the spot.</summary>
    public delegate ViewContext ViewContextResolver();

    public void Register(ContextID id, IViewContextProvider provider) =>
        Register(id, provider.GetLifecycleObject(), provider.GetViewContext);

    public void Register(ContextID id, SceneObject lifecycleObject, ViewContextResolver provider) =>
        Register(id, new ViewContextData(provider, lifecycleObject));

    public void Register(ContextID id, ViewContextData data)
    {
        Check(id);
        if (!data.LifecycleObject.Exists())
            throw new ArgumentException("Context lifecycle object must not be null!", nameof(data));

        if (data.Provider is null)
            throw new ArgumentException("Context provider must not be null!", nameof(data));

        // One that is being destroyed can still be looked up, but gives way.
        if (ContainsContext(id) && !_contextProviders[id].LifecycleObject.IsEnding)
            throw new ContextIDAlreadyRegisteredException(id);

        ForgetGone();
        _contextProviders[id] = data;
    }

    public void Deregister(ContextID id)
    {
        Check(id);
        if (!_contextProviders.Remove(id))
            throw new ContextIDNotRegisteredException(id);
    }

    public bool TryGetContext(ContextID id, out ViewContext context)
    {
        var isKnown = ContainsContext(id);
        context = isKnown ? _contextProviders[id].Provider() : default;
        return isKnown;
    }

    public bool ContainsContext(ContextID id)
    {
        if (!_contextProviders.TryGetValue(id, out var data))
            return false;

        if (data.LifecycleObject.Exists())
            return true;

        _contextProviders.Remove(id);
        return false;
    }

    /// <summary>The same spot in pixels of the window.</summary>
    public ViewContext TransformToScreenSpace(ViewContext context) =>
        context.IsWorldSpace && drawing.MainCamera is { } camera
            ? new(new Vector3(camera.ToScreen(context.Position), 0), new Vector3(camera.ToScreen(context.FeedbackPosition), 0), false)
            : context;

    /// <summary>Registers a spot until the scope is disposed.</summary>
    public ViewContextProviderScope CreateViewContextProviderScope(
        ContextID id, SceneObject lifecycleObject, ViewContextResolver provider) =>
        new(this, id, new(provider, lifecycleObject));

    /// <summary>Most spots are never looked for again, and each would keep the whole screen on which it was.</summary>
    private void ForgetGone()
    {
        foreach (var (id, data) in _contextProviders)
        {
            if (!data.LifecycleObject.Exists())
                _contextProviders.Remove(id);
        }
    }

    private static void Check(ContextID id)
    {
        if (id is null)
            throw new ArgumentNullException(nameof(id), "Context ID must not be null!");

        if (id.Value is "")
            throw new InvalidOperationException("Context ID must not be empty!");
    }

    public readonly record struct ViewContextData(ViewContextResolver Provider, SceneObject LifecycleObject);

    public sealed class ViewContextProviderScope : IDisposable
    {
        private readonly ViewContextListController _viewContextListController;
        private readonly ContextID _id;
        private readonly ViewContextData _data;

        internal ViewContextProviderScope(ViewContextListController viewContextListController, ContextID id, ViewContextData data)
        {
            (_viewContextListController, _id, _data) = (viewContextListController, id, data);
            viewContextListController.Register(id, data);
        }

        /// <summary>The spot may have gone with its object, or be somebody else's by now.</summary>
        public void Dispose()
        {
            if (_viewContextListController._contextProviders.TryGetValue(_id, out var data) && data == _data)
                _viewContextListController.Deregister(_id);
        }
    }
}

public sealed class ContextIDAlreadyRegisteredException(ContextID id) : Exception($"Context ID {id.Value} has already been registered!");

public sealed class ContextIDNotRegisteredException(ContextID id) : Exception($"Context ID {id.Value} has not been registered!");
