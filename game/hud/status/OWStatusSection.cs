using Quillon.Keystrand.Localisation;

namespace Amberlea.HUD;

public enum SortingType
{
    Alphabetical = 0,
    Proximity = 1,
    TimeRemaining = 2,
    TotalDuration = 3,
}

/// <summary>A part of a list: a ribbon, a line and the rows of one kind. A tap on the ribbon folds the rest away, or out again.</summary>
public sealed class OWStatusSection : Component
{
    [Inject] private readonly AudioController _audio = null!;

    private Func<OWStatusSection, IEnumerable<OWStatusElementBase>> _createRows = null!;
    private Image _foldedMark = null!;
    private bool _isFolded;

    /// <summary>It was folded or unfolded, and all below it has moved.</summary>
    public event Action? OnFolded;

    public List<OWStatusElementBase> Elements { get; } = [];

    public SortingType SortType { get; private set; } = SortingType.TotalDuration;

    public static OWStatusSection Build(
        SceneObject list, string titleKey, Func<OWStatusSection, IEnumerable<OWStatusElementBase>> createRows)
    {
        var section = list.AddPanel(titleKey, Layout.TopStrip(0)).Add<OWStatusSection>();
        section._createRows = createRows;
        section.Object.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 8 });
        section.Object.Add(new SizeFitter { FitsWidth = false });

        var ribbon = section.AddImage("Title", "ui-ribbon", Layout.TopStrip(84));
        ribbon.AddText("Text", titleKey, TextStyle.Outlined.Rimmed(Palette.DEEP.Rim).OneLine(), Layout.Fill(84, 6, 84, 22));
        ribbon.Object.Add(new Button { JoinsDoubleClick = true }).OnClicked += section.Fold;
        section._foldedMark = ribbon.AddImage("Folded", "icon-arrow-down", Layout.Right(44, 44).Moved(-52, 8));
        section._foldedMark.Alpha = 0;
        section.AddImage("Divider", Layout.TopStrip(3), Palette.CARD_LINE);
        return section;
    }

    public void SortContent(SortingType sortingType)
    {
        SortType = sortingType;
        Rebuild();
    }

    public void Rebuild()
    {
        foreach (var row in Elements)
            row.Object.Destroy();
        Elements.Clear();
        Elements.AddRange(_createRows(this));
        foreach (var row in Elements)
        {
            row.Object.SetParent(Object, keepPlace: false);
            row.Object.Active = !_isFolded;
        }
    }

    private void Fold()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        _isFolded = !_isFolded;
        foreach (var child in Object.Children.Skip(1))
            child.Active = !_isFolded;
        _foldedMark.Alpha = _isFolded ? 1 : 0;
        OnFolded?.Invoke();
    }
}
