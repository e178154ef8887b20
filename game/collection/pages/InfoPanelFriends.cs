using Amberlea.Friends;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>A forest friend's page: how close the friendship is, what she loves, and the way to her home.</summary>
public sealed class InfoPanelFriends : InfoPanelBase
{
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    private Slider _friendshipBar = null!;

    protected override (string Title, string? Sub, string Description) Texts => (Data.Name, Level.RelationshipTitle, Data.Description);

    private ForestFriendData Data => DataStore.Get<ForestFriendData>().Get(EntityID);

    private ForestFriend Friend => _forestFriendManager.ForestFriendCollection[EntityID];

    private FriendshipLevelData Level => Data.Levels[Math.Max(0, Friend.FriendshipLevel - 1)];

    protected override void BuildPages(SceneObject left, SceneObject board)
    {
        EntityIconBase.Build<FriendIconDisplay>(left, EntityID, Layout.Top(500, 500));
        _friendshipBar = left.AddProgress("Friendship", Layout.Top(520, 52).Moved(16, -484));
        _friendshipBar.AddImage("Heart", "icon-heart", Layout.Left(84, 84).Moved(-44, 0));
        FriendVisitButton.Build(left, EntityID, Layout.Bottom(290, 104).Moved(0, 44));
        ChoreElementFriend.Build(board, EntityID);
    }

    protected override void OnStart()
    {
        base.OnStart();

        // The last step of a friendship leads nowhere, and has no target.
        _friendshipBar.Value = Level.TargetPoints > 0
            ? Math.Clamp(Friend.FriendshipPoints / (float)Level.TargetPoints, 0.05f, 0.95f)
            : 1;
    }
}

/// <summary>
/// A cell for each thing that a friend loves: those that she has been given first, then a question mark for each other. Of family all is
/// known.
/// </summary>
public sealed class ChoreElementFriend : Component
{
    private const float ITEM_SCALE = 0.7f;

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    private LocalisedText _choreText = null!;
    private SceneObject _items = null!;

    public required ID FriendID { get; init; }

    public static ChoreElementFriend Build(SceneObject board, ID friendID)
    {
        var element = board.Add(new ChoreElementFriend { FriendID = friendID });
        element._choreText = board.AddText("Title", "", TextStyle.Subheading.At(0, 0.5f).OneLine(), Layout.TopStrip(48));
        var shelf = board.AddImage("Shelf", "ui-card", Layout.Fill(0, 56, 0, 20));
        var items = shelf.AddScrollGrid("Items", new(ItemInformationBase.SLOT_SIZE), Layout.Centre(580 / ITEM_SCALE, 372 / ITEM_SCALE));
        items.Transform.LocalScale = new(ITEM_SCALE);
        element._items = items.Content.Object;
        return element;
    }

    protected override void OnStart()
    {
        var name = _localisationProvider.GetString(_dataStore.Get<ForestFriendData>().Get(FriendID).Name);
        _choreText.SetKeyAndUpdate("FOREST_FRIEND_LOVES", name);

        // Family wishes for nothing any more, so whatever is unknown by then could never be found out.
        var gifts = _forestFriendManager.ForestFriendCollection[FriendID].GiftedItemLookup;
        var isFamily = _forestFriendManager.IsFamily(FriendID);
        var isKnown = _dataStore.Get<ItemData>().AllItemIDs
            .Where(item => _forestFriendManager.DoesItemContainPreferredTraits(item, FriendID))
            .ToLookup(item => isFamily || gifts.ContainsKey(item.Value));
        foreach (var item in isKnown[true])
            Object.Scene.Container.Assemble(() => ItemInformationIcon.Build(_items)).ItemAmount = new(item, 1);
        foreach (var _ in isKnown[false])
            AddUnknownItem();
    }

    private void AddUnknownItem() => _items.AddImage("UnknownItem", "ui-slot", Layout.Centre(0, 0))
        .AddLabel("Mark", "?", TextStyle.Banner.In(Palette.WAX.Base).Rimmed(Palette.WAX.Rim));
}
