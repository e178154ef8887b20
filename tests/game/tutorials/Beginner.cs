using System.Numerics;
using Amberlea.App;
using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Tutorials;
using ButtonState = Amberlea.Cutscenes.CutsceneContinueButton.ButtonState;

namespace Amberlea.Tests;

/// <summary>
/// Somebody who has never seen the game. She answers what pops up, waits for the card, follows the arrow and otherwise does what the
/// card says, with taps and drags alone. She fails the test if what she needs is off the screen or under the card.
/// </summary>
internal sealed class Beginner(HeadlessGame game)
{
    private const double PATIENCE_SECONDS = 240;
    private const double READING_SECONDS = 1.5;

    /// <summary>The steps that are done by following the arrow, and by nothing else.</summary>
    private static readonly int[] LED_BY_ARROW = [0, 1, 2, 3, 4, 8, 9, 12, 18, 22, 24, 26];

    private TutorialPanel? _readCard;

    /// <summary>Called before each of her moves, with what she has in front of her.</summary>
    public Action<string>? OnLooking { get; set; }

    public int Step => game.Get<TutorialManager>().MainTutorial!.CurrentStepIndex;

    /// <summary>The card of the current step, if it can be seen.</summary>
    public TutorialPanel? Card =>
        game.Get<TutorialHUDSceneController>().GetCurrentActivePanel() is { IsCurrent: true, IsOn: true } card ? card : null;

    public TutorialHelperArrow? Arrow =>
        game.Get<TutorialHUDSceneController>().Scene?.FindAll<TutorialHelperArrow>()
            .FirstOrDefault(arrow => arrow is { IsOn: true, IsLeaving: false });

    private GardenGridEntityViewListController Garden => game.Runtime.Scenes.Find<GardenGridEntityViewListController>()!;

    private MergeGridController Table => game.Get<MergeGridController>();

    private IEnumerable<PlantView> YoungPlants => Garden.GridEntityViews.Values.OfType<PlantView>()
        .Where(view => view.Entity is PlantController { Stage: FlowerStage.Nurturing } and (FlowerController or CropController));

    /// <summary>A new game as a real player gets it, with its opening.</summary>
    public static HeadlessGame NewGame() => Begin(HeadlessGame.BeforeLogin());

    /// <summary>Answers the questions of the first start, until the opening plays.</summary>
    public static HeadlessGame Begin(HeadlessGame game)
    {
        var way = new Shortcut(game.Runtime) { KeepsOpening = true };
        return game.Until(() => way.IsThere || game.Screens.Contains("CutsceneScene", StringComparison.Ordinal), "the opening", way.Step);
    }

    /// <summary>Plays until this step, or a later one, is the current one.</summary>
    public Beginner PlayTo(int step)
    {
        while (Step < step)
        {
            var current = Step;
            Repeat(Move, until: () => Step > current, $"Step {current}");
        }

        return this;
    }

    /// <summary>Plays the main tutorial to its end and answers what follows it.</summary>
    public Beginner FinishTutorial() => PlayTo(TutorialManager.MAIN_STEP_COUNT).Settle();

    /// <summary>Answers all that pops up, until the card or the hint stands.</summary>
    public Beginner Settle()
    {
        Repeat(() => Answer(), until: () => Card is not null && !game.Get<ModalDialogController>().IsShowingDialog, "The card");
        game.Play();
        return this;
    }

    /// <summary>Takes a plant's reward, or sends a gardener to it.</summary>
    public void Tend(PlantView plant)
    {
        TapOn(plant.Object);
        if (IsOpen("EntityStatusPanel"))
            game.Tap("Action");
    }

    /// <summary>Drags a seedling out of the open edit menu onto the free cell that is nearest to the middle of the screen.</summary>
    public void Plant(ID seedling)
    {
        var cells = new List<Vector2Int>();
        Garden.GetAvailablePlantingTiles(cells);
        var grid = Garden.GridEntityViews.Values.First().BaseTileGridView;
        var middle = game.Runtime.Screen.Size / 2;
        var place = cells.Select(cell => OnScreen(grid.ConvertCellPositionToWorldPosition(cell)))
            .MinBy(point => Vector2.Distance(point, middle));
        var entry = game.Find("Palette").FindAll<PlaceableEntityMenuItem>().First(item => item.IsOn && item.ItemID == seedling);
        game.Drag(InView(CentreOf(entry.Object)), InView(place)).Play(0.5);
    }

    /// <summary>Brings three pieces of a kind together: first two side by side, then the third onto them.</summary>
    public void Merge(ID item)
    {
        var pieces = Table.AllGridItems.Where(cell => cell.Value == item).Select(cell => cell.Key).ToList();
        var merges = from origin in pieces
                     from target in pieces
                     where origin != target && Table.PredictMerge(origin, target, MergeGridController.MIN_MERGE_CELL_COUNT) is not null
                     select (origin, target);
        var besideTheFirst = Table.GetAdjacentCells(pieces[0]).Where(Table.IsCellUnlocked).MinBy(Table.HasItem);
        var (from, to) = merges.FirstOrDefault((pieces[1], besideTheFirst));
        game.Drag(InView(PlaceOf(from)), InView(PlaceOf(to))).Play();
    }

    /// <summary>Taps a thing in the world where it can be hit.</summary>
    public void TapOn(SceneObject thing)
    {
        var points = from shape in thing.FindAll<HitShape>()
                     where shape.IsOn
                     from y in (float[])[0, 0.3f, -0.3f]
                     from x in (float[])[0, 0.3f, -0.3f]
                     select OnScreen(shape.Bounds.Centre + (shape.Bounds.Size * new Vector2(x, y)));
        var hits = points.Where(point => IsPartOf(game.Runtime.Input.Find(point), thing)).ToList();
        Assert.True(hits.Count > 0, $"Step {Step}: \"{thing.Name}\" can't be hit. There is: {game.Screens}");
        game.TapAt(InView(hits[0]));

        static bool IsPartOf(SceneObject? part, SceneObject whole) => part is not null && (part == whole || IsPartOf(part.Parent, whole));
    }

    private static Vector2 CentreOf(SceneObject widget) => ((UiRect)widget.Transform).WorldRect.Centre;

    private void Repeat(Action move, Func<bool> until, string what)
    {
        for (var end = game.Runtime.Clock.SecondsSinceStart + PATIENCE_SECONDS; !until(); game.Play(0.25))
        {
            if (game.Runtime.Clock.SecondsSinceStart > end)
                game.Picture("stuck").Until(until, what);
            move();
        }
    }

    private void Move()
    {
        if (Answer() || WorkInPanel() || Card is not { } card)
            return;

        if (card != _readCard)
        {
            _readCard = card;
            game.Play(READING_SECONDS);
            return;
        }

        OnLooking?.Invoke(Arrow is null ? "card" : "arrow");
        if (Arrow is { } arrow)
            Follow(arrow);
        else if (!LED_BY_ARROW.Contains(Step) && card.Step.GetHelpArrowTarget?.Invoke() is null)
            DoAsTheCardSays();
    }

    /// <returns>False if nothing asks for her attention.</returns>
    private bool Answer()
    {
        var dialog = game.Runtime.Scenes.Find<ModalDialogView>();
        if (dialog is not null)
        {
            game.Play(READING_SECONDS);
            OnLooking?.Invoke(dialog.Object.Scene.Name);
            var buttons = dialog.Object.Scene.FindAll<Button>();
            if (buttons.LastOrDefault(button => button is { IsUsable: true, Object.Name: "Close" or "Accept" }) is { } button)
                game.TapAt(CentreOf(button.Object));
        }
        else if (game.Runtime.Scenes.Find<CutsceneContinueButton>()?.ButtonCurrentState == ButtonState.TappableAndVisible)
        {
            OnLooking?.Invoke("cutscene");
            game.Tap("Continue");
        }
        else if (IsOpen("NewFlowerDiscoveredScene"))
        {
            game.Play(READING_SECONDS);
            OnLooking?.Invoke("banner");
        }

        return dialog is not null || !game.Get<ModalDialogController>().CanDisplayDialog;
    }

    /// <returns>False if no panel is open.</returns>
    private bool WorkInPanel()
    {
        var panel = Array.Find(["EntityStatusPanel", "WorkshopRecipeBook", "ExpeditionPanel"], IsOpen);
        if (panel is null)
            return false;

        var step = Step;
        game.Play();
        if (!IsOpen(panel) || Step != step)
            return true;

        OnLooking?.Invoke(panel);
        _ = (panel, step) switch
        {
            ("EntityStatusPanel", _) => game.Tap("Action"),
            ("WorkshopRecipeBook", 13) => game.Tap("RESEARCH_HIVE_001/Buttons/Craft"),
            ("WorkshopRecipeBook", 23) => game.Tap("RESEARCH_CLEARFOG_001/Buttons/Craft"),
            ("ExpeditionPanel", 25) => game.Tap("Card/Bees/BEE_EXPLORER_01").Tap("Start"),
            _ => game.PressBack(),
        };
        return true;
    }

    private void Follow(TutorialHelperArrow arrow)
    {
        game.Play(0.5);
        if (!arrow.Exists() || arrow.IsLeaving)
            return;

        OnLooking?.Invoke("pointing");
        game.TapAt(InView(arrow.Transform.Position.AsVector2()));
    }

    private void DoAsTheCardSays()
    {
        switch (Step)
        {
            case 5 or 19:
                Plant(game.Get<Inventory>().GetItems(InventoryCategoryType.Flower).Keys.First());
                break;
            case 6 or 10 or 20 when IsOpen("GardenScene"):
                TendWhatWaits();
                break;
            case 7 or 11 or 21 when game.Get<NectarCollectionController>().CurrentCollectedNectar > 0:
                TapOn(game.Runtime.Scenes.Find<NectarCollectorView>()!.Object);
                break;
            case 13 or 23:
                TapOn(game.Find("STATION_RESEARCH"));
                break;
            case >= 14 and <= 17:
                WorkAtTheTable();
                break;
            case 25:
                TapOn(game.Find("ExpeditionMarker(CLEARFOG_E001)"));
                break;
            case 27:
                CutFerns();
                break;
        }
    }

    private void TendWhatWaits()
    {
        var isPimFree = game.Get<BeeListController>().IsGardenerBeeAvailable;
        var plant = YoungPlants.FirstOrDefault(view => view.Entity.Model.IsAwaitingRewardCollection)
            ?? YoungPlants.FirstOrDefault(view => isPimFree && view.Entity.IsIdle && Step != 10);
        if (plant is not null)
            TapOn(plant.Object);
    }

    private void WorkAtTheTable()
    {
        var hive = game.Get<HiveManager>();
        var finished = Table.AllGridItems.Where(cell => game.Get<MergeHelper>().IsItemCollectable(cell.Value))
            .Select(cell => cell.Key).ToList();
        if (!hive.IsInMergeMode)
            TapOn(game.Runtime.Scenes.Find<MergeTableCoverButtonView>()!.Object);
        else if (Step == 14)
            game.TapAt(InView(CentreOf(game.Find(hive.IsHoneyBundleReady ? "BUNDLE_HONEY" : "BUNDLE_SEEDS"))));
        else if (Step == 17 && finished.Count > 0)
            game.TapAt(InView(PlaceOf(finished[0])));
        else
            Merge(Step == 17 ? new("ITEM_FLOWER_COMMONa") : FirstOfThree("ITEM_002b", "ITEM_002c", "ITEM_FLOWER_COMMONa"));
        game.Play();

        ID FirstOfThree(params string[] items) => items.Select(item => new ID(item)).First(item => Table.GetItemCount(item) >= 3);
    }

    private void CutFerns()
    {
        var middle = game.Runtime.Screen.Size / 2;
        var ferns = Garden.AllMineViews.Values.Where(view => view.EntityIsOpen)
            .OrderBy(view => Vector2.Distance(OnScreen(view.Transform.Position.AsVector2()), middle)).ToList();
        if (ferns.Find(view => view.Entity.Model.IsAwaitingRewardCollection) is { } cut)
        {
            TapOn(cut.Object);
        }
        else if (game.Amount("ITEM_035") > 0 && game.Get<BeeListController>().IsGardenerBeeAvailable)
        {
            var shears = CentreOf(game.Find("ITEM_035"));
            game.Drag(InView(shears), InView(OnScreen(ferns[0].Transform.Position.AsVector2() + new Vector2(0, 0.2f))));
        }
    }

    private bool IsOpen(string screen) => game.Screens.Contains(screen, StringComparison.Ordinal);

    private Vector2 OnScreen(Vector2 world) => game.Runtime.Drawing.MainCamera!.ToScreen(world);

    private Vector2 PlaceOf(Vector2Int cell) =>
        OnScreen(game.Runtime.Scenes.Find<MergeGridView>()!.ConvertCellPositionToWorldPosition(cell));

    private Vector2 InView(Vector2 point)
    {
        Assert.True(new Rect(Vector2.Zero, game.Runtime.Screen.Size).Contains(point), $"Step {Step}: what she needs is off the screen.");
        var card = Card?.Object.At("Card")?.Transform as UiRect;
        Assert.False(card?.Contains(point) ?? false, $"Step {Step}: the card covers what she needs.");
        return point;
    }
}
