using Amberlea.Bees;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>An icon of a bee, whom the player may not have yet.</summary>
public abstract class BeeIconBase : EntityIconBase
{
    protected const string UNKNOWN = "CollectionBeeUnknown";

    [Inject] private readonly BeeListController _beeListController = null!;

    /// <summary>Fails for a bee that isn't discovered.</summary>
    protected BeeController Bee => _beeListController.AllBees[EntityID.Value];

    protected override bool EntityIsDiscovered => _beeListController.IsBeeUnlocked(EntityID.Value);
}

/// <summary>A bee's card in the book, which opens her page.</summary>
public sealed class BeeIconButton : BeeIconBase
{
    private LocalisedText _nameText = null!;

    protected override string IconImageSpriteAddress => EntityIsDiscovered ? $"PORTRAIT_{EntityID}" : UNKNOWN;

    protected override bool NeedsAttention => base.NeedsAttention || (EntityIsDiscovered && Chores.DoesBeeHaveChoresToClaim(Bee));

    protected override Action OnButtonClicked => OpenInfoScene;

    public static BeeIconButton Build(IPlaced parent, ID id)
    {
        var cell = parent.AddPanel(id.Value, Layout.Centre(0, 0));
        cell.AddImage("Card", "ui-card", Layout.Fill(16, 0, 16, 0));
        var icon = Attach(new BeeIconButton(), cell, id, Layout.Top(150, 150).Moved(0, -8));
        icon._nameText = cell.AddText("Name", "", TextStyle.Subheading.OneLine(), Layout.BottomStrip(44, margin: 30).Moved(0, 10));
        icon.AddBadge(right: 8, top: -8);
        return icon;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _nameText.SetKeyAndUpdate(EntityIsDiscovered ? Bee.Name : "???");
        _nameText.SetColour(EntityIsDiscovered ? Palette.INK : Palette.WAX.Rim);
    }
}

/// <summary>The large picture on a bee's page.</summary>
public sealed class BeeIconDisplay : BeeIconBase
{
    protected override string IconImageSpriteAddress => EntityIsDiscovered ? EntityID.Value : UNKNOWN;
}

/// <summary>The badge of one rank: large for the rank that the bee has, a silhouette for those still to come.</summary>
public sealed class BeeIconBadge : BeeIconBase
{
    private const float CURRENT_RANK_SCALE = 1.9f / 1.6f;

    public int Stage { get; set; }

    protected override string IconImageSpriteAddress => $"BeeRankBadge{Bee.Job.ToString().ToUpperInvariant()}{Stage}";

    protected override void OnStart()
    {
        base.OnStart();
        if (Bee.BeeModel.Rank == Stage)
            Portrait.Transform.LocalScale = new(CURRENT_RANK_SCALE);
        else if (Bee.BeeModel.Rank < Stage)
            Portrait.Cover = Palette.WAX.Shade;
    }
}
