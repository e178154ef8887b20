using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;
using Quillon.Kilnwork;

namespace Amberlea.Collection;

/// <summary>Notes from the valley, each with its picture on the facing page.</summary>
public sealed class TabContentsNews : TabContentsBase
{
    private const float NOTE_HEIGHT = 268;

    [Inject] private readonly BuildConfiguration _build = null!;

    protected override void BuildRows()
    {
        AddNote("GARDEN", "stage-garden-gate", pictureOnTheLeft: true);
        AddNote("TOWN", "stage-market-row", pictureOnTheLeft: false);
        AddNote("LIGHTHOUSE", "stage-lighthouse", pictureOnTheLeft: true);
        if (_build.AdvertisedGame is var (address, analyticsID))
            NewsQuillonGameCell.Build(Contents.AddPanel("Advert", Layout.Centre(WIDTH, 130)), address, analyticsID);
    }

    private void AddNote(string name, string picture, bool pictureOnTheLeft)
    {
        var note = Contents.AddPanel(name, Layout.Centre(WIDTH, NOTE_HEIGHT));
        var (left, right) = (Layout.Left(630, NOTE_HEIGHT - 20).Moved(34, 0), Layout.Right(630, NOTE_HEIGHT - 20).Moved(-34, 0));

        var photo = note.AddImage("Photo", "ui-card-light", pictureOnTheLeft ? left : right).AddPanel("Window", Layout.Fill(16));
        photo.Add<ClipArea>();
        photo.AddBackground("Picture", picture);

        // These are large. They are read while the leaf turns, or the pages would lie empty until it's done.
        Own(Object.Runtime.Assets.Load<Picture>(picture));

        var words = note.AddPanel("Words", pictureOnTheLeft ? right : left);
        words.AddText("Title", $"NEWS_{name}_TITLE", TextStyle.Heading.At(0, 0.5f).OneLine(), Layout.TopStrip(56).Moved(0, -20));
        words.AddText("Text", $"NEWS_{name}_TEXT", TextStyle.Body.Fitted(), Layout.Fill(0, 82, 0, 0));
    }
}

/// <summary>A button on the news page that leads to another game of ours.</summary>
public sealed class NewsQuillonGameCell : Component
{
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    [Inject] private readonly AudioController _audioController = null!;

    public required string GameURL { get; init; }

    public required string GameAnalyticsID { get; init; }

    public static NewsQuillonGameCell Build(SceneObject parent, string gameURL, string gameAnalyticsID)
    {
        var cell = parent.Add(new NewsQuillonGameCell { GameURL = gameURL, GameAnalyticsID = gameAnalyticsID });
        var button = parent.AddTextButton("OtherGame", "NEWS_OTHER_GAME", ButtonStyle.Secondary, Layout.Right(480, 96).Moved(-110, 0));
        button.OnClicked += cell.OpenURL;
        return cell;
    }

    public void OpenURL()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
        _analyticsManager.LogEvent("CheckOutOtherGame", [new("ItemID", GameAnalyticsID)]);
        Object.Runtime.Device.OpenAddress(GameURL);
    }
}
