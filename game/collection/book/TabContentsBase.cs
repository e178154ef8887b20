using System.Numerics;
using Amberlea.Levels;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>What one tab of the book shows: a list over both pages. It's filled when it's first shown.</summary>
public abstract class TabContentsBase : Component
{
    /// <summary>The width of the list. An even number of columns leaves the fold free.</summary>
    protected const float WIDTH = 1446;

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;

    protected SceneObject Contents { get; private set; } = null!;

    protected DataStore DataStore => _dataStore;

    /// <summary>A level may bring a bee or a friend while the book is open.</summary>
    protected virtual bool IsRebuiltOnLevelUp => false;

    public static TContents Build<TContents>(IPlaced parent, string name)
        where TContents : TabContentsBase, new()
    {
        var list = parent.AddScrollList(name, spacing: 8, padding: new(0, 8, 0, 16));
        var page = list.Object.Add<TContents>();
        (page.Contents, page.Object.Active) = (list.Content.Object, false);
        return page;
    }

    public void PopulateContentsSection()
    {
        Contents.DestroyChildren();
        Object.Scene.Container.Assemble(() =>
        {
            BuildRows();
            return this;
        });
    }

    /// <summary>Building code: what it adds is injected when it has ended.</summary>
    protected abstract void BuildRows();

    /// <summary>Adds a heading on the left page, with a line on to the right one's edge.</summary>
    protected void AddHeading(string key)
    {
        var heading = Contents.AddPanel("Heading", Layout.Centre(WIDTH, 56));
        heading.AddText("Title", key, TextStyle.Heading.At(0, 0.5f).OneLine(), Layout.Fill(22, 0, WIDTH / 2, 6));
        heading.AddImage("Line", Layout.BottomStrip(3, margin: 18).Moved(0, 4), Palette.CARD_LINE);
    }

    protected SceneObject AddGrid(string name, int columns, float cellHeight, float spacing = 0)
    {
        var grid = Contents.AddPanel(name, Layout.Centre(WIDTH, 0));
        var cellSize = new Vector2(WIDTH / columns, cellHeight);
        grid.Add(new GridLayout { CellSize = cellSize, Spacing = new(0, spacing), Columns = columns, Align = new(0, 1) });
        grid.Add(new SizeFitter { FitsWidth = false });
        return grid;
    }

    protected override void OnStart()
    {
        if (IsRebuiltOnLevelUp)
        {
            Observe<MilestoneManager.OnPlayerLevelChangedHandler>(
                h => _milestoneManager.OnPlayerLevelChanged += h,
                h => _milestoneManager.OnPlayerLevelChanged -= h,
                (_, _) => PopulateContentsSection());
        }

        PopulateContentsSection();
    }
}
