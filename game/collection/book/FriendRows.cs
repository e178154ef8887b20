using Amberlea.Friends;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>The card of a friend or a guest. Once the player knows her it has her name, and opens her page.</summary>
public abstract class CharacterRow : Component
{
    protected const float TEXT_LEFT = 176;

    protected static readonly Layout PORTRAIT = Layout.BottomLeft(136, 136).Moved(20, 8);

    [Inject] private readonly CollectionUIInformation _information = null!;
    [Inject] private readonly CollectionUIInfoSceneController _infoSceneController = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private LocalisedText _nameText = null!;

    protected ID CharacterID { get; private set; } = null!;

    protected CollectionUIInformation Information => _information;

    protected static TRow Build<TRow>(IPlaced parent, ID id)
        where TRow : CharacterRow, new()
    {
        var row = parent.AddPanel("Cell", Layout.Centre(0, 0)).AddImage(id.Value, "ui-card", Layout.Fill(18, 0, 18, 0)).Object.Add<TRow>();
        row.CharacterID = id;
        var unknown = TextStyle.Heading.At(0, 0.5f).In(Palette.WAX.Rim).OneLine();
        row._nameText = row.AddText("Name", "???", unknown, Layout.Fill(TEXT_LEFT, 22, 250, 76));
        return row;
    }

    protected void Reveal(string nameKey)
    {
        _nameText.SetKeyAndUpdate(nameKey);
        _nameText.SetColour(Palette.INK);
        Object.Add(new Button()).OnClicked += ButtonClicked;
    }

    private void ButtonClicked()
    {
        _audioController.FireAndForget("event:/SFX/Other/Select_Entity");
        _infoSceneController.OpenMenuAsync(CharacterID).Forget();
    }
}

/// <summary>A guest's card.</summary>
public sealed class TabContentsRowGuests : CharacterRow
{
    public static TabContentsRowGuests Build(IPlaced parent, ID id)
    {
        var row = Build<TabContentsRowGuests>(parent, id);
        GuestIconButton.Build(row, id, PORTRAIT);
        return row;
    }

    protected override void OnStart()
    {
        if (!Information.IsGuestDiscovered(CharacterID))
            return;

        var guest = GuestCollectionData.GuestLookup[CharacterID];
        Reveal(guest.Name);
        this.AddText("Subtitle", guest.Subtitle, TextStyle.Note.In(Palette.INK_SOFT).OneLine(), Layout.Fill(TEXT_LEFT, 82, 30, 20));
    }
}

/// <summary>A forest friend's card, with a heart for each step of the friendship and the way to her home.</summary>
public sealed class TabContentsRowFriends : CharacterRow
{
    private const float HEART_SIZE = 48;

    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly DataStore _dataStore = null!;

    public static TabContentsRowFriends Build(IPlaced parent, ID id)
    {
        var row = Build<TabContentsRowFriends>(parent, id);
        FriendIconButton.Build(row, id, PORTRAIT);
        return row;
    }

    protected override void OnStart()
    {
        if (!Information.IsFriendRevealed(CharacterID))
            return;

        Reveal(_dataStore.Get<ForestFriendData>().Get(CharacterID).Name);
        for (var i = 0; i < _forestFriendManager.GetFriendshipLevelForForestFriend(CharacterID); i++)
            this.AddImage("Heart", "icon-heart", Layout.BottomLeft(HEART_SIZE, HEART_SIZE).Moved(TEXT_LEFT - 4 + (i * HEART_SIZE), 24));
        Object.Scene.Container.Assemble(() => FriendVisitButton.Build(this, CharacterID, Layout.Right(236, 96).Moved(-16, -2)));
    }
}
