namespace Quillon.Keystrand.Data;

public interface IDatabaseRecord
{
    string ID { get; }
}

/// <summary>
/// A list of records that is loaded when it's first asked for. What is synchronous answers from what is there already;
/// a record that isn't there is nothing.
/// </summary>
public interface IDatabaseTable<T>
    where T : class, IDatabaseRecord
{
    int Count { get; }

    Task<IReadOnlyList<T>> GetAllItems(CancellationToken cancellationToken);

    Task<int> GetCount(CancellationToken cancellationToken);

    Task<T?> GetItem(string itemId, CancellationToken cancellationToken);

    Task<T?> GetItemNumber(int itemNum, CancellationToken cancellationToken);

    Task<IEnumerable<T>> GetItemsWhere(Func<T, bool> whereClause, CancellationToken cancellationToken);

    Task PreloadData(CancellationToken cancellationToken);

    /// <param name="immediately">Read the packaged table first, in this call.</param>
    IReadOnlyList<T> GetAllItemsSynchronous(bool immediately);

    T? GetItemSynchronous(string itemId);

    IEnumerable<T> GetItemsWhereSynchronous(Func<T, bool> whereClause);
}
