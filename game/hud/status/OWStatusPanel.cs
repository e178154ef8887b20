using Quillon.Keystrand.Localisation;

namespace Amberlea.HUD;

/// <summary>
/// A list beside the map: sections of rows on paper, with a mark at its upper and lower edge while a row out of sight wants the player.
/// </summary>
public abstract class OWStatusPanel : Component, IPanel
{
    private const double ATTENTION_DELAY = 0.1;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly AudioController _audio = null!;

    private readonly List<OWStatusSection> _sections = [];
    private UIAnimator _uiAnimator = null!;
    private ScrollView _scrollView = null!;
    private SceneObject _attentionAbove = null!;
    private SceneObject _attentionBelow = null!;

    public event Action? OnCloseRequested;

    protected Inventory Inventory => _inventory;

    protected AudioController Audio => _audio;

    protected LocalisedText Heading { get; private set; } = null!;

    /// <summary>Stands there while no section does.</summary>
    protected LocalisedText EmptyText { get; private set; } = null!;

    /// <summary>Builds all sections anew.</summary>
    public void UpdateUI()
    {
        foreach (var section in _sections)
            section.Rebuild();
        EmptyText.Object.Active = _sections.TrueForAll(section => !section.Object.Active);

        // The new rows have no places yet.
        _attentionAbove.Active = _attentionBelow.Active = false;
        Tweens.Call(this, ATTENTION_DELAY, RefreshOffscreenAttention);
    }

    public void RefreshOffscreenAttention()
    {
        var (above, below) = (false, false);
        var seen = _scrollView.Viewport.WorldRect;
        foreach (var section in _sections)
        {
            foreach (var row in section.Elements)
            {
                if (row.Attention != AttentionLevel.High || !row.Object.Active)
                    continue;

                var height = ((UiRect)row.Transform).WorldRect.Centre.Y;
                above |= height > seen.Top;
                below |= height < seen.Y;
            }
        }

        (_attentionAbove.Active, _attentionBelow.Active) = (above, below);
    }

    public Task AnimateOutAsync() => _uiAnimator.AnimateOutAsync();

    internal void Build(Canvas canvas)
    {
        var holder = canvas.AddPanel("Holder", Layout.Fill());
        var paper = holder.AddImage("Paper", "ui-panel", HUDPlaces.LeftPanel);
        Heading = paper.AddText("Heading", "", TextStyle.Heading.OneLine(), Layout.TopStrip(64, margin: 44).Moved(0, -30));
        EmptyText = paper.AddText("Empty", "", TextStyle.Body.At(0.5f, 0.5f).Balanced(), Layout.Fill(60, 96, 60, 60));
        _scrollView = paper.AddScrollList("Sections", Layout.Fill(30, 96, 30, 38), spacing: 10, padding: new(0, 4));
        _scrollView.OnMoved += _ => RefreshOffscreenAttention();
        _attentionAbove = AddMark(paper, "MoreAbove", "map-more-above", Layout.TopRight(72, 72).Moved(-26, -62));
        _attentionBelow = AddMark(paper, "MoreBelow", "map-more-below", Layout.BottomRight(72, 72).Moved(-26, 6));
        paper.Object.Add(new BackNavigationComponent { BackEvent = () => OnCloseRequested?.Invoke() });
        _uiAnimator = canvas.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = (UiRect)holder.Transform,
            AnimationInType = AnimationIn.FromBottom,
            AnimationOutType = AnimationOut.ToBottom,
        });
    }

    /// <summary>Adds the sections and listens to what changes them.</summary>
    protected abstract void Setup();

    /// <param name="createRows">Makes the section's rows as things stand, in their order.</param>
    protected OWStatusSection AddSection(string titleKey, Func<OWStatusSection, IEnumerable<OWStatusElementBase>> createRows)
    {
        var section = Object.Scene.Container.Assemble(() => OWStatusSection.Build(_scrollView.Content.Object, titleKey, createRows));

        // Rows that came while it was folded start only now.
        section.OnFolded += () => Tweens.Call(this, ATTENTION_DELAY, RefreshOffscreenAttention);
        _sections.Add(section);
        return section;
    }

    protected sealed override void OnStart()
    {
        Setup();
        UpdateUI();
        _uiAnimator.AnimateIn();
    }

    protected sealed override void OnDestroyed() => _audio.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private static SceneObject AddMark(Image paper, string name, string picture, Layout layout)
    {
        var mark = paper.AddImage(name, picture, layout);
        mark.TakesTaps = false;
        return mark.Object;
    }
}
