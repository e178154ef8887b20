using Amberlea.Garden;

namespace Amberlea.Overworld;

/// <summary>Something that stands on a cell of the map.</summary>
public abstract class ObjectGridView : Component
{
    [Inject] private readonly GridView _gridView = null!;

    public abstract Vector2Int GridPosition { get; }

    /// <summary>What it stands for; by this a dragged power item knows its target.</summary>
    public abstract string UniqueID { get; }

    protected override void OnStart()
    {
        Transform.Position = new(_gridView.ConvertCellPositionToWorldPosition(GridPosition), 0);
        OnLoadComplete();
    }

    /// <summary>Runs when it stands on its cell.</summary>
    protected abstract void OnLoadComplete();
}
