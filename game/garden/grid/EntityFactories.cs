namespace Amberlea.Garden;

/// <summary>Makes a new entity of an item on a cell. Each kind has one as its <c>NewFactory</c>.</summary>
public abstract class EntityControllerFromIDFactory<TController>
    where TController : GridEntityController
{
    public abstract TController Create(ID itemID, Vector2Int gridPosition);
}

public static class EntityBinder
{
    /// <summary>Binds the two factories of a kind: the one that puts a controller over a model, and the one for new entities.</summary>
    public static void Bind<TExistingFactory, TNewFactory>(Bindings bindings)
        where TExistingFactory : FactoryBase
        where TNewFactory : class
    {
        bindings.Factory<TExistingFactory>();
        bindings.Bind<TNewFactory>();
    }
}
