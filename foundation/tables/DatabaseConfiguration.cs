using Engine;

namespace Quillon.Keystrand.Data;

/// <summary>The tables that the game asks the foundation for.</summary>
public sealed record DatabaseConfiguration(params IReadOnlyList<DatabaseConfigurationItem> DatabaseTables)
{
    public DatabaseConfigurationItem? GetConfigurationItem(string dbName) => DatabaseTables.FirstOrDefault(i => i.DBName == dbName);
}

/// <summary>One table by its name, whatever its records are.</summary>
public abstract record DatabaseConfigurationItem(string DBName)
{
    public string AddressablePath => "Database_" + DBName;

    public abstract void Bind(Bindings bindings);
}

/// <summary>A table with records of a type, found as its <see cref="IDatabaseTable{T}"/>.</summary>
public sealed record DatabaseConfigurationItem<T>(string DBName) : DatabaseConfigurationItem(DBName)
    where T : class, IDatabaseRecord
{
    public override void Bind(Bindings bindings) => bindings.Bind<IDatabaseTable<T>>().To<DatabaseTable<T>>().With(AddressablePath);
}
