using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>The page of somebody or something: a large picture over a strip on the left, the story over a board on the right.</summary>
public abstract class InfoPanelBase : Component
{
    /// <summary>The width of what is printed on either page.</summary>
    public const float COLUMN = 600;

    protected static readonly Layout PICTURE = Layout.Top(460, 460).Moved(0, -40);
    protected static readonly Layout STRIP = Layout.Bottom(COLUMN, 150).Moved(0, 20);

    private static readonly ContextID REWARD_SPAWN = new("CollectionFirstView");

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly CollectionUIInformation _information = null!;
    [Inject] private readonly ItemManager _itemManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private LocalisedText _titleText = null!;
    private LocalisedText _descText = null!;

    protected ID EntityID { get; private set; } = null!;

    protected DataStore DataStore => _dataStore;

    protected LocalisedText SubLabel { get; private set; } = null!;

    /// <summary>The keys of the name, the line below it and the story. Without a key for that line the page writes it itself.</summary>
    protected abstract (string Title, string? Sub, string Description) Texts { get; }

    /// <summary>Prints the page into an open book.</summary>
    public InfoPanelBase Build(PanelFrame book, ID id)
    {
        book.Body.AddPanel(id.Value, Layout.Fill()).Add(this);
        (EntityID, _titleText) = (id, book.Title);

        var left = this.AddPanel("Left", Layout.Left(COLUMN, 730).Moved(52, -16));
        var glow = left.AddImage("Glow", "glow", Layout.Top(640, 640).Moved(0, 50));
        glow.Object.Add(new ViewContextProvider { ContextID = REWARD_SPAWN });

        var right = this.AddPanel("Right", Layout.Right(COLUMN, 730).Moved(-52, -16));
        SubLabel = right.AddText("Sub", "", TextStyle.Heading.At(0, 0.5f).OneLine(), Layout.TopStrip(56));
        right.AddImage("Line", Layout.TopStrip(3).Moved(0, -60), Palette.CARD_LINE);
        _descText = right.AddText("Story", "", TextStyle.Notice.At(0, 1).Fitted(), Layout.TopStrip(170).Moved(0, -80));
        BuildPages(left, board: right.AddPanel("Board", Layout.Fill(0, 262, 0, 0)));
        return this;
    }

    public void GiveRewardsOnFirstOpen()
    {
        if (_information.HasIDBeenViewed(EntityID))
            return;

        _information.MarkIDAsViewed(EntityID);
        _itemManager.AddAmount(CurrencyType.XP, CollectionUIInformation.FirstViewXPReward, REWARD_SPAWN);
    }

    protected abstract void BuildPages(SceneObject left, SceneObject board);

    protected override void OnStart()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        var (title, sub, description) = Texts;
        _titleText.SetKeyAndUpdate(title);
        _descText.SetKeyAndUpdate(description);
        if (sub is not null)
            SubLabel.SetKeyAndUpdate(sub);
    }

    protected override void OnDestroyed() => _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
}
