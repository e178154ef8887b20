using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Amberlea.Tutorials;

namespace Amberlea.Tests.Tutorials;

public sealed class HintTests : IDisposable
{
    private static readonly ID HAWTHORN = new("FLOWER_024");

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(4);

    private Tutorial Hints => _game.Get<TutorialManager>().HintTutorial!;

    private ExpeditionManager Expeditions => _game.Get<ExpeditionManager>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_save_that_is_ahead_of_its_hints_lands_on_the_first_goal_that_is_open()
    {
        _game.Give("UPGRADE_CLEARFOG_001").Give("DISCOVERY_SITE_WALNUT").Give("ITEM_003");
        ResumeAt(0);
        Assert.Equal(3, Hints.CurrentStepIndex);

        SendOut(Expeditions.ExpeditionSites["SITE_WALNUT"]);
        _game.Restart(after: TimeSpan.FromHours(8)).Play();
        Assert.Equal(5, Hints.CurrentStepIndex);

        SendOut(Expeditions.AllExpeditions["CLEARFOG_E002"]);
        ResumeAt(7);
        Assert.Equal(9, Hints.CurrentStepIndex);

        _game.Give("UPGRADE_BUILDING_NOTICEBOARD");
        ResumeAt(12);
        Assert.Equal(14, Hints.CurrentStepIndex);
    }

    [Fact]
    public void Whoever_does_what_the_hints_say_comes_to_their_end()
    {
        ResumeAt(0);
        _game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        _game.Get<ModalDialogController>().AddDialogStash(this);
        for (var move = 0; !Hints.IsComplete; move++)
        {
            Assert.True(move < 150, $"Hint {Hints.CurrentStepIndex} never ends.");
            Follow(Hints.CurrentStepIndex);
            _game.Frames(2);
        }

        Assert.Null(_game.Get<TutorialManager>().GetActiveTutorial());
    }

    [Fact]
    public void A_hint_shows_itself_folds_away_counts_the_timber_and_remembers_being_opened()
    {
        ResumeAt(12);
        _game.Until(() => IsUnfolded, "the hint").Until(() => !IsUnfolded, "its folding").Play();

        _game.Tap("HintPanel/Holder/Tab").Give("ITEM_023", 3);
        Assert.Equal("3/4", _game.TextOf("Paper/Progress"));
        _game.Restart().Play(6);
        Assert.True(IsUnfolded);
        _game.Give("ITEM_023").Play(4);
        Assert.Contains("notice board", _game.TextOf("Paper/Text"), StringComparison.Ordinal);
    }

    [Fact]
    public void An_open_hint_leaves_the_hive_and_a_friend_s_wishes_free_until_she_asks_for_it()
    {
        ResumeAt(12);
        _game.Until(() => IsUnfolded, "the hint").Until(() => !IsUnfolded, "its folding").Play();
        _game.Tap("HintPanel/Holder/Tab").Open("HiveScene").Play(3);
        Assert.False(IsUnfolded);
        _game.Tap("HintPanel/Holder/Tab").Play();
        Assert.True(IsUnfolded);
        _game.Tap("Cover").Play();
        Assert.False(IsUnfolded);
        _game.Open("OverworldScene").Play(3);
        Assert.True(IsUnfolded);

        _game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        _game.Get<ForestFriend.Factory>().Create(new ID("FORESTFRIEND_001"));
        _game.Get<BuildingSceneLookup>().Get(new("FORESTFRIEND_001")).SwitchToSceneAsync().Forget();
        _game.Await("ForestFriendLulu").Play(2).AcceptDialogs().Play(3).Picture("hint-in-a-house");
        Assert.False(IsUnfolded);
        _game.Tap("HintPanel/Holder/Tab").Play().Picture("hint-in-a-house-open");
        Assert.True(IsUnfolded);
    }

    [Theory]
    [InlineData("Trowel", "GardenScene")]
    [InlineData("Trowel", "OverworldScene")]
    [InlineData("Settings", "GardenScene")]
    public void A_hint_that_comes_behind_the_edit_menu_or_a_panel_waits_until_she_sees_it(string button, string nextScreen)
    {
        ResumeAt(6);
        _game.Tap(button).Play().Get<ShrubController.NewFactory>().Create(HAWTHORN, new(8, 7));
        _game.Play(6);
        Assert.False(IsUnfolded);
        if (nextScreen == "GardenScene")
            _game.PressBack();
        _game.Open(nextScreen).Until(() => IsUnfolded, "the next hint");
    }

    [Theory]
    [InlineData("a cutscene")]
    [InlineData("Trowel")]
    [InlineData("Settings")]
    public void A_hint_that_ends_behind_something_is_ticked_off_when_she_can_see_it(string cover)
    {
        ResumeAt(12);
        _game.Until(() => IsUnfolded, "the hint").Until(() => !IsUnfolded, "its folding").Play();
        if (cover == "a cutscene")
            _game.Get<CutsceneSceneController>().StartCutsceneAsync("CUTSCENE_LEVEL_008", displayAsOverlay: true).Forget();
        else
            _game.Tap(cover);
        _game.Play().Give("ITEM_023", 4).Play(5).PressBack();
        _game.Until(() => _game.Has("Paper/Check") && _game.Find("Paper/Check").Transform.LocalScale.X > 1, "the tick");
    }

    [Theory]
    [InlineData("Town")]
    [InlineData("Trips")]
    public void A_list_on_the_map_holds_no_hint_back_but_a_panel_over_it_does(string list)
    {
        ResumeAt(12);
        _game.Open("OverworldScene").Play(8).Tap(list).Tap("Settings").Play().Give("ITEM_023", 4).Play();
        Assert.False(IsUnfolded);
        _game.PressBack();
        _game.Until(() => IsUnfolded && _game.TextOf("Paper/Text").Contains("notice board", StringComparison.Ordinal), "the next hint");
        Assert.True(_game.Has("Sections"), "The list has closed.");
    }

    [Fact]
    public void The_heavy_door_is_explained_once_and_only_before_she_sends_somebody_there()
    {
        ResumeAt(25);
        Expeditions.AddCampaign(new("C006A"));

        Open();
        _game.Await("GenericModalDialog").Play().Tap("Accept").Play().PressBack().Play();
        Assert.False(_game.Get<ExpeditionPanelSceneController>().IsLoaded);
        Open();
        Assert.Equal("GardenScene ExpeditionPanel", _game.Play(2).Screens);

        SendOut(Expeditions.AllExpeditions["C006A_E001"]);
        _game.Restart().Play();
        Open();
        Assert.Equal("GardenScene ExpeditionPanel", _game.Play(2).Screens);

        void Open() =>
            _game.Get<ExpeditionPanelSceneController>().OpenMenuAsync(Expeditions.AllExpeditions["C006A_E001"]).Forget();
    }

    private bool IsUnfolded =>
        _game.Get<TutorialHUDSceneController>().GetCurrentActivePanel()?.Object.At("Holder/Paper") is { IsActiveInTree: true };

    private void ResumeAt(int hint)
    {
        _game.Bucket<TutorialListModel>().HintTutorialModel = new() { CurrentIndex = hint };
        _game.Restart().Play();
    }

    /// <summary>Does one thing towards a hint. Only raw materials are handed to her.</summary>
    private void Follow(int hint)
    {
        Action move = hint switch
        {
            3 => () => Fly(Expeditions.ExpeditionSites["SITE_WALNUT"]),
            4 => () => _game.Give("ITEM_003"),
            6 => () => _game.Get<ShrubController.NewFactory>().Create(HAWTHORN, new(8, 7)),
            8 => () => Craft("RESEARCH_CLEARFOG_002"),
            11 => () => Fly(Expeditions.ExpeditionSites["SITE_WOOD"]),
            12 => () => _game.Give("ITEM_023"),
            13 => () => Rebuild("BUILDING_NOTICEBOARD"),
            14 => TendHawthorn,
            15 or 31 => () => _game.Get<ForestFriendManager>().OnItemGiftedToFriend(new("ITEM_124")),
            17 => () => Craft("RECIPE_ITEM_035"),
            23 => () => Rebuild("BUILDING_GARDEN", "BUILDING_DECORATION"),
            30 => () => Rebuild("BUILDING_CAFE"),
            _ => GoOnWithTheStory,
        };
        move();
    }

    private void GoOnWithTheStory()
    {
        var research = _game.Get<Inventory>().GetItems(InventoryCategoryType.Recipe).Keys
            .FirstOrDefault(recipe => recipe.Value.StartsWith("RESEARCH", StringComparison.Ordinal));
        if (research is not null)
            Craft(research.Value);
        else
            Fly(Expeditions.ExpeditionStories.Values.Where(IsWithinReach).MinBy(story => story.Duration)
                ?? throw new InvalidOperationException($"No story leads on from hint {Hints.CurrentStepIndex}."));

        bool IsWithinReach(ExpeditionStory story) => story is { CanStart: true, CanInteract: true }
            && story.BeePower <= _game.Get<BeeListController>().GetCurrentAvailableExplorerBeePower()
            && story.CostItems.All(cost => !cost.ItemID.Value.StartsWith("SPECIAL", StringComparison.Ordinal)
                || _game.Amount(cost.ItemID.Value) > 0);
    }

    private void SendOut(Expedition expedition)
    {
        Provide(expedition.CostItems);
        Expeditions.StartExpedition(expedition, [.. _game.Get<BeeListController>().ExplorerBees.Keys.Select(bee => new ID(bee))]);
    }

    private void Fly(Expedition expedition)
    {
        SendOut(expedition);
        expedition.Timer!.HurryTimerFully();
        _game.Until(() => expedition.IsComplete, "the end of the trip");
        expedition.MarkMissionCompleteAndRewardPlayer(showsSequenceOnCollect: false);
        _game.Get<OverworldManager>().CheckUpgradeInventory();
    }

    private void Craft(string recipe)
    {
        Provide(_game.Get<DataStore>().Get<RecipeData>().Get(new(recipe)).RequiredItems);
        Assert.True(_game.Get<RecipeManager>().CraftRecipe(new(recipe)));
    }

    private void Rebuild(params string[] buildings)
    {
        foreach (var building in buildings.Select(name => new ID(name)))
        {
            Provide(_game.Get<DataStore>().Get<OverworldBuildingData>().Get(building).RebuildCost!);
            _game.Get<OverworldManager>().RebuildBuildingViaRebuildUI(building);
        }
    }

    private void TendHawthorn()
    {
        var hawthorn = _game.Get<GardenGridEntityListController>().AllShrubControllers.Values.Single();
        hawthorn.Interact();
        _game.Skip(TimeSpan.FromMinutes(1)).Skip(TimeSpan.FromHours(1));
        hawthorn.CollectInteractionCooldownRewards();
        _game.Play(5);
    }

    private void Provide(ReadOnlyItemCollection cost)
    {
        foreach (var item in cost.Where(item => _game.Amount(item.ItemID.Value) < item.Amount))
            _game.Give(item.ItemID.Value, item.Amount);
    }
}
