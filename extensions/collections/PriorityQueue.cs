namespace Quillon.Lists;

public interface IPrioritizable
{
    /// <summary>The lower, the earlier.</summary>
    int Priority { get; }
}

/// <summary>Serves the lowest priority first, and equal ones in the order in which they came.</summary>
public sealed class PriorityQueue<T>
    where T : IPrioritizable
{
    private List<T> _contents = [];

    public int Count => _contents.Count;

    public bool IsEmpty => _contents.Count == 0;

    /// <summary>Sorts anew, since priorities may have changed while their elements waited.</summary>
    public void Enqueue(T element) => _contents = [.. _contents.Append(element).OrderBy(queued => queued.Priority)];

    public T Dequeue()
    {
        var head = IsEmpty ? throw new InvalidOperationException("Attempted to dequeue from an empty queue.") : _contents[0];
        _contents.RemoveAt(0);
        return head;
    }

    public T Peek() => IsEmpty ? throw new InvalidOperationException("Attempted to peek at an empty queue.") : _contents[0];

    /// <summary>Takes an element out, wherever it stands by now.</summary>
    public bool Remove(T element) => _contents.Remove(element);

    public void Clear() => _contents.Clear();

    public override string ToString() => string.Concat(_contents.Select(element => $"{element} ")) + $"count = {Count}";
}
