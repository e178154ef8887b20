namespace Amberlea.Collection;

/// <summary>The collection book with its six tabs. The tab in front wears no badge; the others are asked anew at each turn.</summary>
public sealed class CollectionUIContentSceneAssistant : SceneAssistant
{
    [Inject] private readonly CollectionUIInformation _information = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private readonly List<(TabButton Button, TabContentsBase Contents)> _tabs = [];
    private Group _print = null!;
    private TurningLeaf _leaf = null!;
    private int _currentTab = -1;

    public static CollectionUIContentSceneAssistant Build(Canvas canvas)
    {
        var book = canvas.Object.Add<CollectionUIContentSceneAssistant>();
        var frame = canvas.AddBook("COLLECTION_TITLE");
        frame.OnCloseRequested += () => book._audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        book._print = frame.Body.AddPanel("Print", Layout.Fill(28, 44, 28, 8)).Add<Group>();
        book._leaf = frame.Body.AddPanel("Leaf", Layout.Fill()).Add<TurningLeaf>();

        var column = frame.AddTabs(top: 150).Content.Object;
        AddTab<TabContentsBees>("Bees", "PORTRAIT_BEE_GARDENER_01_SMALL", i => i.DoAnyBeesHavesChoresToClaim() || i.AreAnyBeesUnviewed());
        AddTab<TabContentsPlants>("Plants", "FLOWER_001", i => i.AreAnyPlantsUnviewed());
        AddTab<TabContentsFriends>("Friends", "icon-heart", i => i.AreAnyFriendsUnviewed() || i.AreAnyGuestsUnviewed());
        AddTab<TabContentsNews>("News", "icon-mail", i => i.SeenNewsVersion < CollectionUIInformation.NEWS_VERSION);
        AddTab<TabContentsCutscenes>("Cutscenes", "ExpeditionIconStory", _ => false);
        AddTab<TabContentsInventory>("Inventory", "icon-bag", _ => false);
        return book;

        void AddTab<TContents>(string name, string icon, Predicate<CollectionUIInformation> needsAttention)
            where TContents : TabContentsBase, new()
        {
            var index = book._tabs.Count;
            var button = TabButton.Build(column, name, icon, needsAttention, tapped: () => book.ActivateTabSection(index));
            book._tabs.Add((button, TabContentsBase.Build<TContents>(book._print, name + "Page")));
        }
    }

    protected override void OnStart() => ActivateTabSection(0);

    private void ActivateTabSection(int tab)
    {
        if (tab == _currentTab)
            return;

        if (_tabs[tab].Contents is TabContentsNews)
            _information.MarkNewsAsViewed();
        if (_currentTab >= 0)
            _leaf.Turn(forwards: tab > _currentTab, _print);

        _currentTab = tab;
        _audioController.FireAndForget("event:/SFX/BasicUI/Page_Turn");
        foreach (var (index, (button, contents)) in _tabs.Index())
        {
            contents.Object.Active = index == tab;
            button.SetTabSelected(index == tab);
            button.RefreshTabButtonAttentionBadge();
        }
    }
}
