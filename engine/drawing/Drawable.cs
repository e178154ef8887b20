namespace Engine;

/// <summary>A component that adds something to the picture of each frame while it is on.</summary>
public abstract class Drawable : Component
{
    internal bool IsListed { get; set; }

    /// <summary>Adds what is to be seen. Begin with <see cref="DrawList.Begin"/>, which settles the place in the order.</summary>
    protected internal abstract void Draw(DrawList list);
}

/// <summary>A drawable that stands in the world and is sorted with the others there.</summary>
public abstract class WorldDrawable : Drawable
{
    /// <summary>Rough order: the ground, what stands on it, what flies above.</summary>
    public int SortingLayer { get; set; }

    /// <summary>Finer order within the layer.</summary>
    public int OrderInLayer { get; set; }

    /// <summary>The place in the order. All below a <see cref="SortingGroup"/> share the group's.</summary>
    public DrawKey Key
    {
        get
        {
            if (Object.Runtime.Drawing.HasGroups && Object.FindAbove<SortingGroup>() is { } group)
                return group.Key.Within(OrderInLayer);

            var position = Transform.Position;
            return DrawKey.World(SortingLayer, OrderInLayer, position.Z, position.Y, Object.Id);
        }
    }
}

/// <summary>
/// Sorts all drawables on and below its object as one thing, so that nothing gets between them. Within it, their order in the layer holds.
/// </summary>
public sealed class SortingGroup : Component
{
    public int SortingLayer { get; set; }

    public int OrderInLayer { get; set; }

    internal DrawKey Key
    {
        get
        {
            var position = Transform.Position;
            return DrawKey.World(SortingLayer, OrderInLayer, position.Z, position.Y, Object.Id);
        }
    }

    protected override void OnSwitchedOn() => Object.Runtime.Drawing.HasGroups = true;
}
