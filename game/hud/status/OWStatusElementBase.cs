using Amberlea.Overworld;
using Quillon.Keystrand.Localisation;

namespace Amberlea.HUD;

/// <summary>A row of the map's lists: a picture, a name and one line below it. A tap anywhere on it pans the map to its place.</summary>
public abstract class OWStatusElementBase : Component
{
    private const float HEIGHT = 136;
    private const float PICTURE = 108;
    private const float TEXT_LEFT = PICTURE + 22;

    private static readonly TextStyle NAME = TextStyle.Detail.At(0, 0.5f) with { LineHeight = 0.86f };

    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly OverworldView _map = null!;

    /// <summary>How much its subject wants the player, whether the row shows it or not.</summary>
    public virtual AttentionLevel Attention => AttentionLevel.None;

    /// <summary>None for a row that leads nowhere.</summary>
    protected virtual ID? LocationID => null;

    protected AddressableImage Portrait { get; private set; } = null!;

    protected LocalisedText Title { get; private set; } = null!;

    protected LocalisedText Status { get; private set; } = null!;

    /// <summary>The line below the name, which holds <see cref="Status"/>.</summary>
    protected SceneObject Line { get; private set; } = null!;

    protected static TRow Build<TRow>(SceneObject parent)
        where TRow : OWStatusElementBase, new()
    {
        var card = parent.AddImage("Row", "ui-card", Layout.TopStrip(HEIGHT));
        var row = card.Object.Add<TRow>();
        card.Object.Add(new Button()).OnClicked += row.HandleButtonClicked;
        row.Portrait = card.AddAddressableImage("Portrait", Layout.Left(PICTURE, PICTURE).Moved(12, 0));
        row.Title = card.AddText("Name", "", NAME, Layout.Fill(TEXT_LEFT, 8, 14, 66));
        row.Line = card.AddPanel("Line", Layout.Fill(TEXT_LEFT, HEIGHT - 66, 14, 12));

        // The whole row is one button.
        row.Line.Add(new Group { TakesTaps = false });
        row.Status = row.Line.AddText("Status", "", TextStyle.Note.In(Palette.INK_SOFT).At(0, 0.5f).OneLine(), Layout.Fill());
        return row;
    }

    protected AttentionBadgeUI AddBadge() => AttentionBadgeUI.Build(this, Layout.BottomRight(48, 48).Moved(-14, 14));

    protected virtual void HandleButtonClicked()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        if (LocationID is { } location)
            _map.PanTo(location);
    }
}
