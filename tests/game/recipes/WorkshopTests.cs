using Amberlea.Recipes;

namespace Amberlea.Tests.Recipes;

public sealed class WorkshopTests : IDisposable
{
    private const string SALAD = "RECIPE_ITEM_401";

    private readonly HeadlessGame _game = HeadlessGame.New();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Quick_taps_make_several_things_and_count_them_one_by_one()
    {
        _game.Give(SALAD, 1);
        _game.Give("ITEM_101", 4);
        _game.Give("ITEM_103", 8);
        Open("STATION_FOOD");
        for (var tap = 0; tap < 4; tap++)
            TapTogether($"{SALAD}/Buttons/Craft", fingers: 1);

        var counted = new List<string>();
        for (var frame = 0; frame < 120; frame++)
        {
            _game.Play(1 / 60.0);
            if (_game.Find($"{SALAD}/Result").At("Amount") is { Active: true } && !counted.Contains(Amount()))
                counted.Add(Amount());
        }

        Assert.Equal(["1", "2", "3", "4"], counted);
        Assert.Equal((4, 0, 0), (_game.Amount("ITEM_401"), _game.Amount("ITEM_101"), _game.Amount("ITEM_103")));

        string Amount() => _game.TextOf($"{SALAD}/Result/Amount/Text");
    }

    [Fact]
    public void Two_fingers_on_one_button_make_and_buy_no_more_than_there_is()
    {
        _game.Give(SALAD, 1);
        _game.Give("ITEM_101", 1);
        _game.Give("ITEM_103", 3);
        Open("STATION_FOOD");
        TapTogether($"{SALAD}/Buttons/Craft", fingers: 2);
        _game.Play(2);
        Assert.Equal((1, 0, 1), (_game.Amount("ITEM_401"), _game.Amount("ITEM_101"), _game.Amount("ITEM_103")));
        Assert.Equal("1", _game.TextOf($"{SALAD}/Result/Amount/Text"));
        _game.Tap("Close").Play();

        var offer = new PurchaseMenu.PuchaseMenuItem(new("ITEM_030"), new([new(new("ITEM_103"), 1)]));
        _game.Get<PurchaseMenuSceneController>().OpenMenuAsync(new([offer]), "", "").Forget();
        _game.Play();
        TapTogether("Offer/Buy", fingers: 2);
        _game.Play();
        Assert.Equal((1, 0), (_game.Amount("ITEM_030"), _game.Amount("ITEM_103")));
        Assert.Equal("Ash handle (1)", _game.TextOf("Offer/Texts/Title"));
    }

    [Fact]
    public void Who_goes_on_making_when_the_parts_run_out_buys_none()
    {
        _game.Give(SALAD, 1);
        _game.Give("ITEM_101", 3);
        _game.Give("ITEM_103", 2);
        Open("STATION_FOOD");
        var button = ((UiRect)_game.Find($"{SALAD}/Buttons/Craft").Transform).WorldRect;
        for (var tap = 0; tap < 4; tap++)
            _game.TapAt(new(button.Centre.X, button.Y + (button.Height * 0.2f)));
        Assert.Equal((1, 20), (_game.Amount("ITEM_401"), _game.Amount("ITEM_HC")));
    }

    [Fact]
    public void What_is_missing_can_be_bought_after_a_second_thought_and_only_with_enough_amber()
    {
        _game.Give(SALAD, 1);
        _game.Give("ITEM_101", 1);
        _game.Give("ITEM_103", 1);
        Open("STATION_FOOD");
        Assert.Equal("2", _game.TextOf($"{SALAD}/Buttons/TopUp/Price"));
        _game.Picture("recipe-top-up").Tap($"{SALAD}/Buttons/TopUp").Picture("recipe-top-up-armed");
        Assert.Equal((20, 1), (_game.Amount("ITEM_HC"), _game.Amount("ITEM_103")));
        _game.Tap($"{SALAD}/Buttons/TopUp");
        Assert.Equal((18, 2), (_game.Amount("ITEM_HC"), _game.Amount("ITEM_103")));
        _game.Tap($"{SALAD}/Buttons/Craft").Play();
        Assert.Equal(1, _game.Amount("ITEM_401"));

        _game.Get<Inventory>().RemoveAmount(new ID("ITEM_HC"), 18);
        _game.Give("ITEM_101", 1);
        _game.Play().Tap($"{SALAD}/Buttons/TopUp").Play();
        Assert.Contains("Amber drops", _game.TextOf("Dialog/Body"), StringComparison.Ordinal);
        Assert.Equal(0, _game.Amount("ITEM_103"));
    }

    [Fact]
    public void Research_can_be_done_at_once_after_a_top_up_of_nothing_but_nectar()
    {
        const string BOWL = "RESEARCH_NECTARCOLLECTOR_001";
        _game.Give(BOWL);
        foreach (var part in _game.Get<DataStore>().Get<RecipeData>().Get(new(BOWL)).RequiredItems)
            _game.Give(part.ItemID, part.Amount);
        _game.Get<Inventory>().RemoveAmount(CurrencyType.NECTAR, _game.Amount("ITEM_NECTAR"));
        Open("STATION_RESEARCH");

        _game.Tap($"{BOWL}/Buttons/TopUp").Tap($"{BOWL}/Buttons/TopUp").Tap($"{BOWL}/Buttons/Craft");
        Assert.Equal(1, _game.Amount("UPGRADE_NECTARCOLLECTOR_001"));
    }

    [Fact]
    public void A_page_that_was_looked_at_is_no_longer_new_and_tabs_come_with_their_tokens()
    {
        _game.Give(SALAD, 1);
        _game.Give("RECIPE_ITEM_412", 1);
        _game.Give("UPGRADE_BAKERY02", 1);
        Open("STATION_FOOD");
        var tabs = _game.Find("RECIPEGROUP_VEGGIEDISH01").Parent!;
        Assert.Equal(["RECIPEGROUP_VEGGIEDISH01", "RECIPEGROUP_BAKERY02"], tabs.Children.Select(t => t.Name));
        Assert.True(_game.Find($"{SALAD}/Result").At("New")!.Active);

        _game.Tap("RECIPEGROUP_BAKERY02");
        Assert.True(_game.Find("RECIPE_ITEM_412/Result").At("New")!.Active);
        _game.Tap("RECIPEGROUP_VEGGIEDISH01");
        Assert.False(_game.Find($"{SALAD}/Result").At("New")!.Active);
    }

    [Fact]
    public void Research_closes_the_book()
    {
        _game.Give("RESEARCH_HIVE_001", 1);
        _game.Give("ITEM_NECTAR", 7);
        var book = _game.Get<WorkshopRecipeBookSceneController>();
        book.OpenMenuAsync(new("STATION_RESEARCH")).Forget();
        _game.Play(0.06);
        book.OpenMenuAsync(new("STATION_RESEARCH")).Forget(); // a quick finger's second tap
        _game.Play();
        Assert.Equal("Research", _game.TextOf("RESEARCH_HIVE_001/Buttons/Craft"));
        _game.Tap("RESEARCH_HIVE_001/Buttons/Craft").Play();
        Assert.DoesNotContain("WorkshopRecipeBook", _game.Screens, StringComparison.Ordinal);
        _game.Restart();
        Assert.Equal((1, 0, 0), (_game.Amount("UPGRADE_HIVE_001"), _game.Amount("RESEARCH_HIVE_001"), _game.Amount("ITEM_NECTAR")));
    }

    [Fact]
    public void After_research_the_desk_calls_for_nothing_that_the_player_has_just_seen_in_its_book()
    {
        using var game = HeadlessGame.AtLevel(4);
        game.Give("RESEARCH_MERGETABLE_001").Give("ITEM_NECTAR", 3).Open("HiveScene").Play(2);
        Assert.Equal(AttentionLevel.High, Badge());
        game.Tap("STATION_RESEARCH").Play().Tap("RESEARCH_CLEARFOG_001/Buttons/Craft").Play(2);
        Assert.Equal(AttentionLevel.None, Badge());

        AttentionLevel Badge() => game.Find("STATION_RESEARCH").Find<AttentionBadgeUI>(inactiveToo: true)!.CurrentAttentionLevel;
    }

    [Fact]
    public void A_result_that_goes_into_another_thing_is_no_longer_counted()
    {
        const string HEAD = "RECIPE_ITEM_033";
        const string AXE = "RECIPE_ITEM_036";
        _game.Give(HEAD, 1);
        _game.Give(AXE, 1);
        _game.Give("ITEM_030", 7);
        _game.Give("ITEM_024", 2);
        Open("STATION_CARPENTRY");
        _game.Tap($"{HEAD}/Buttons/Craft").Play();
        Assert.Equal("1", _game.TextOf($"{HEAD}/Result/Amount/Text"));
        _game.Tap($"{AXE}/Buttons/Craft").Play();
        Assert.False(_game.Find($"{HEAD}/Result").At("Amount")!.Active);
        _game.Tap($"{HEAD}/Buttons/Craft").Play();
        Assert.Equal("1", _game.TextOf($"{HEAD}/Result/Amount/Text"));
    }

    [Fact]
    public void The_back_key_closes_what_opened_last()
    {
        _game.Give(SALAD, 1);
        Open("STATION_FOOD");
        _game.Tap($"{SALAD}/Costs/Viewport/Content/Item").Play();
        Assert.EndsWith("WorkshopRecipeBook GuideToolTipScene", _game.Screens, StringComparison.Ordinal);
        _game.PressBack().Play();
        Assert.EndsWith("WorkshopRecipeBook", _game.Screens, StringComparison.Ordinal);
        _game.PressBack().Play();
        Assert.DoesNotContain("WorkshopRecipeBook", _game.Screens, StringComparison.Ordinal);
    }

    [Fact]
    public void The_book_gives_back_all_its_pictures_however_often_it_is_read()
    {
        _game.Give(SALAD, 1);
        var held = _game.Runtime.Assets.HeldCount;
        for (var time = 0; time < 10; time++)
        {
            Open("STATION_FOOD");
            Assert.True(_game.Runtime.Assets.HeldCount > held + 3);
            _game.Tap("Close").Play();
            Assert.Equal(held, _game.Runtime.Assets.HeldCount);
        }
    }

    private void Open(string station)
    {
        _game.Get<WorkshopRecipeBookSceneController>().OpenMenuAsync(new ID(station)).Forget();
        _game.Play();
    }

    private void TapTogether(string button, int fingers)
    {
        var place = _game.Middle(button);
        for (var finger = 0; finger < fingers; finger++)
            _game.Runtime.Input.Press(finger, place);
        _game.Play(1 / 60.0);
        for (var finger = 0; finger < fingers; finger++)
            _game.Runtime.Input.Release(finger, place);
        _game.Play(1 / 60.0);
    }
}
