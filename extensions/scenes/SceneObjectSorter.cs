using Engine;

namespace Quillon.Extensions.Sorting;

public interface ISortableSceneObject
{
    int SortOrder { get; }
    Transform transform { get; }
}

/// <summary>Puts siblings in the order that they ask for; equal ones keep theirs.</summary>
public sealed class SceneObjectSorter<T>
    where T : class, ISortableSceneObject
{
    public void Sort(IEnumerable<T> items)
    {
        var left = items.ToList();
        for (var index = 0; GetMinItem(left) is { } item; index++)
            item.transform.Object.SiblingIndex = index;
    }

    /// <summary>Takes the first of the lowest items out of the list.</summary>
    public T? GetMinItem(List<T> items)
    {
        var lowest = items.MinBy(item => item.SortOrder);
        if (lowest is not null)
            items.Remove(lowest);
        return lowest;
    }
}
