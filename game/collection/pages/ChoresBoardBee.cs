using Amberlea.Bees;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>The chores of a bee's rank, or a word of praise at the top rank.</summary>
public sealed class ChoresBoardBee : Component
{
    private SceneObject _title = null!;
    private SceneObject _chores = null!;
    private SceneObject _topRankReachedText = null!;

    public static ChoresBoardBee Build(SceneObject parent)
    {
        var board = parent.Add<ChoresBoardBee>();
        board._title = parent.AddText("Title", "CHORES_TITLE", TextStyle.Subheading.At(0, 0.5f).OneLine(), Layout.TopStrip(48)).Object;
        board._chores = parent.AddScrollList("Chores", Layout.Fill(0, 56, 0, 0), spacing: 10).Content.Object;
        board._topRankReachedText = parent.AddText("TopRank", "TOP_RANK_REACHED", TextStyle.Notice, Layout.Fill(30, 0, 30, 160)).Object;
        return board;
    }

    public void CreateChores(BeeController bee)
    {
        var isAtTheTop = bee.BeeModel.Rank >= BeeChoreListController.TOP_RANK;
        (_topRankReachedText.Active, _title.Active) = (isAtTheTop, !isAtTheTop);
        var hadChores = _chores.Children.Count > 0;
        _chores.DestroyChildren();
        if (!isAtTheTop)
            CreateElementsAsync(bee, hadChores).Forget();
    }

    /// <summary>A bee that has just risen has no new chores yet, and the old elements still hold their anchors.</summary>
    private async Task CreateElementsAsync(BeeController bee, bool hasJustRisen)
    {
        if (hasJustRisen)
            await NextFrame();

        foreach (var chore in bee.RankData.BeeChoreDataList)
            Object.Scene.Container.Assemble(() => ChoreElementBee.Build(_chores, bee, chore));
    }
}

/// <summary>One chore: its line, and its count, its claim button or its check mark.</summary>
public sealed class ChoreElementBee : Component
{
    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly BeeChoreListController _beeChoreListController = null!;
    [Inject] private readonly CollectionUIInformation _information = null!;
    [Inject] private readonly HapticFeedbackController _hapticFeedbackController = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private LocalisedText _choreText = null!;
    private Label _choreProgressText = null!;
    private SceneObject _claimButton = null!;
    private SceneObject _checkmark = null!;

    public required BeeController Bee { get; init; }

    public required BeeChoreData Chore { get; init; }

    public static ChoreElementBee Build(IPlaced parent, BeeController bee, BeeChoreData chore)
    {
        var card = parent.AddImage(chore.GeneratedID, "ui-card", Layout.Centre(InfoPanelBase.COLUMN, 124));
        var element = card.Object.Add(new ChoreElementBee { Bee = bee, Chore = chore });
        element._choreText = card.AddText("Text", "", TextStyle.Body.At(0, 0.5f).Fitted(), Layout.Fill(26, 10, 216, 10));

        var state = card.AddPanel("State", Layout.Right(190, 88).Moved(-16, 0));
        state.Add(new ViewContextProvider { ContextID = new(chore.GeneratedID) });
        element._choreProgressText = state.AddLabel("Progress", "", TextStyle.Counter.OneLine());
        element._checkmark = state.AddImage("Done", "icon-check", Layout.Centre(72, 72)).Object;
        var claim = state.AddTextButton("Claim", "CHORE_CLAIM", ButtonStyle.Primary, Layout.Fill());
        claim.OnClicked += element.HandleClaimButtonTapped;
        element._claimButton = claim.Object;
        return element;
    }

    protected override void OnStart()
    {
        _choreText.SetTextExplicit(_information.GetLocalisedChoreText(Chore));

        // She may come home from her work while her page is open.
        Observe<BeeListController.BeeAssignedToTaskHandler>(
            h => _beeListController.OnBeeTaskUpdated += h, h => _beeListController.OnBeeTaskUpdated -= h, (_, _) => ShowProgress());
        ShowProgress();
    }

    private void ShowProgress()
    {
        var saved = Bee.BeeModel.BeeChores.GetValueOrDefault(Chore.GeneratedID);
        var (progress, isCollected) = (saved?.CurrentProgress ?? 0, saved?.RewardCollected ?? false);
        var unit = Chore.ChoreID == ChoreLocalizationKey.IDTravelTime ? (int)TimeSpan.SecondsPerMinute : 1;
        _choreProgressText.Text = $"{progress / unit}/{Chore.Target / unit}";
        _choreProgressText.Object.Active = !isCollected && progress < Chore.Target;
        _claimButton.Active = !isCollected && progress >= Chore.Target;
        _checkmark.Active = isCollected;
    }

    private void HandleClaimButtonTapped()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
        _hapticFeedbackController.PlayHapticPatternPreset(HapticPreset.MediumImpact);
        (_claimButton.Active, _checkmark.Active) = (false, true);
        _beeChoreListController.MarkBeeChoreAsClaimed(Bee, Chore.GeneratedID, new(Chore.GeneratedID));
    }
}
