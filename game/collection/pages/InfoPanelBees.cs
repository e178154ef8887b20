using Amberlea.Bees;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>A bee's page, with her five ranks and the chores that lead to the next.</summary>
public sealed class InfoPanelBees : InfoPanelBase
{
    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly BeeChoreListController _beeChoreListController = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    private LocalisedText _householdNameText = null!;
    private LocalisedText _sciNameText = null!;
    private SceneObject _badges = null!;
    private ChoresBoardBee _choresBoard = null!;

    protected override (string Title, string? Sub, string Description) Texts => (Bee.Data.FullName, null, Bee.Data.Description);

    private BeeController Bee => _beeListController.AllBees[EntityID.Value];

    protected override void BuildPages(SceneObject left, SceneObject board)
    {
        EntityIconBase.Build<BeeIconDisplay>(left, EntityID, PICTURE.Moved(0, 30));
        _householdNameText = left.AddText("Household", "", TextStyle.Subheading.OneLine(), Layout.BottomStrip(44).Moved(0, 222));
        var soft = TextStyle.Note.At(0.5f, 0.5f).In(Palette.INK_SOFT).OneLine();
        _sciNameText = left.AddText("SciName", "", soft, Layout.BottomStrip(38).Moved(0, 184));
        _badges = left.AddImage("Badges", "ui-card", STRIP).Object;
        _badges.Add(new LineLayout { Align = new(0.5f), Spacing = 8 });
        _choresBoard = ChoresBoardBee.Build(board);
    }

    protected override void OnStart()
    {
        base.OnStart();
        _householdNameText.SetKeyAndUpdate(Bee.Data.HouseholdName);
        _sciNameText.SetKeyAndUpdate(Bee.Data.SciName);
        Observe<BeeChoreListController.BeeStateChanged>(
            h => _beeChoreListController.OnBeeRankUp += h, h => _beeChoreListController.OnBeeRankUp -= h, _ => ShowRank());
        ShowRank();
    }

    private void ShowRank()
    {
        string[] keys = [Bee.Job.ToString(), "COMMA", Bee.RankData.RankName];
        SubLabel.SetTextExplicit(string.Concat(keys.Select(key => _localisationProvider.GetString(key))));

        _badges.DestroyChildren();
        for (var rank = 1; rank <= BeeChoreListController.TOP_RANK; rank++)
            EntityIconBase.Build<BeeIconBadge>(_badges, EntityID, Layout.Centre(104, 104)).Stage = rank;
        _choresBoard.CreateChores(Bee);
    }
}
