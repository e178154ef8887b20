using System.Numerics;
using Amberlea.Mail;
using Amberlea.Recipes;
using Amberlea.Services;

namespace Amberlea.Tests.Dialogs;

public sealed class DialogTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.New();
    private readonly List<string> _answers = [];

    private ModalDialogController Dialogs => _game.Get<ModalDialogController>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Rewards_and_letters_that_come_at_once_are_shown_one_after_another()
    {
        var nectar = new ReadOnlyItemCollection([ItemAmount.Parse("ITEM_NECTAR:5")]);
        string[] titles = ["a reward", "a letter", "another reward", "another letter"];
        foreach (var title in titles)
        {
            Dialogs.Enqueue(title.Contains("reward", StringComparison.Ordinal)
                ? new RewardModalDialog(title, "", [new("OKAY")], _game.Get<RewardModalDialogSceneController>(), nectar, Callback: Note)
                : new MailModalDialog(title, "", [new("OKAY")], _game.Get<MailModalDialogSceneController>(), nectar, Callback: Note));

            void Note(ModalDialogResultType answer) => _answers.Add($"{title} {answer}");
        }

        var shown = new List<string>();
        while (_answers.Count < titles.Length)
        {
            _game.Play();
            shown.Add(_game.TextOf("Dialog/Ribbon/Title"));
            _game.Tap("Buttons/Accept").Play(0.2);
            Assert.Equal($"{shown[^1]} ACCEPTED", _answers[^1]);
        }

        Assert.Equal(titles.Order(), shown.Order());
        Assert.Equal((0, false), (Dialogs.DialogQueueLength, Dialogs.IsShowingDialog));
    }

    [Fact]
    public void A_tap_beside_a_dialog_answers_it_once_it_stands_still()
    {
        var beside = new Vector2(20, 20);
        Dialogs.Enqueue(new RequestModalDialog("A wish", "", [new("CONTINUE")], _game.Get<RequestModalDialogSceneController>(),
            Callback: answer => _answers.Add($"{answer}")));
        _game.Await("RequestModalDialog");
        _game.Runtime.Input.Press(0, beside);
        _game.Play(0.05);
        _game.Runtime.Input.Release(0, beside);
        _game.Play();
        Assert.Equal(("A wish", 0), (_game.TextOf("Dialog/Ribbon/Title"), _answers.Count));

        _game.TapAt(beside).Play(0.2);
        Assert.Equal(["ACCEPTED"], _answers);
        Assert.Equal(
            ["RequestDialogShown", "RequestDialogClosed"],
            _game.Analytics.Logged.Where(e => e.StartsWith("Request", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_dialog_waits_until_the_player_has_let_go_of_what_she_holds()
    {
        var middle = _game.Runtime.Screen.Size / 2;
        _game.Runtime.Input.Press(0, middle);
        _game.Frames();
        Dialogs.Enqueue(new("Hello", "", [new("OKAY")], _game.Get<GenericModalDialogSceneController>()));
        Assert.DoesNotContain("GenericModalDialog", _game.Play().Screens);
        _game.Runtime.Input.Release(0, middle);
        _game.Await("GenericModalDialog");
    }

    [Fact]
    public void The_back_key_closes_one_thing_at_a_time_and_never_says_yes_to_a_question()
    {
        _game.Get<SettingsPanelSceneController>().OpenMenuAsync().Forget();
        _game.Play();
        Ask(new("YES"), new("NO"));
        _game.Await("GenericModalDialog").PressBack().Play();
        Assert.Empty(_answers);
        _game.PressBack().Play();
        Assert.Equal(["DECLINED"], _answers);

        Ask(new ButtonInfo("OKAY"));
        _game.Play().Get<GuideTooltipSceneController>().OpenMenuAsync(new("ITEM_101")).Forget();
        _game.Play().PressBack().Play();
        Assert.Equal("GardenScene SettingsPanel GenericModalDialog", _game.Screens);
        _game.PressBack().Play();
        Assert.Equal(["DECLINED", "ACCEPTED"], _answers);
        Assert.Equal("GardenScene SettingsPanel", _game.Screens);

        void Ask(params ButtonInfo[] buttons) => Dialogs.Enqueue(
            new("Well?", "", buttons, _game.Get<GenericModalDialogSceneController>(), answer => _answers.Add($"{answer}")));
    }

    [Fact]
    public void However_much_a_dialog_says_its_button_can_be_reached()
    {
        var letter = string.Join("\n\n", Enumerable.Repeat("It has rained here since you left, and nobody minds.", 40));
        Dialogs.Enqueue(new MailModalDialog("The weather station", letter, [new("OKAY")], _game.Get<MailModalDialogSceneController>(),
            Callback: answer => _answers.Add($"{answer}")));
        _game.Play();
        var screen = new Rect(Vector2.Zero, _game.Runtime.Screen.Size);
        var panel = ((UiRect)_game.Find("Dialog").Transform).WorldRect;
        Assert.True(screen.Contains(panel.Min) && screen.Contains(new(panel.Right, panel.Top)));

        var text = _game.Find("Scrolling/Viewport/Content").Transform;
        var before = text.Position.Y;
        _game.Drag(panel.Centre, panel.Centre + new Vector2(0, 100));
        Assert.True(text.Position.Y > before + 50);
        _game.Tap("Buttons/Accept").Play(0.2);
        Assert.Equal(["ACCEPTED"], _answers);
    }

    [Fact]
    public void What_must_not_be_accepted_can_still_be_declined()
    {
        Dialogs.Enqueue(new("Take it?", "", [new("YES", ButtonInteractable: false), new("NO"), new("MAYBE")],
            _game.Get<GenericModalDialogSceneController>(), answer => _answers.Add($"{answer}")));
        _game.Play().Tap("Buttons/Accept").Play();
        Assert.Empty(_answers);
        Assert.Equal(new Color(1, 0, 0), _game.Find("Buttons/Accept").Find<Label>()!.Color);
        _game.Tap("Buttons/Decline").Play(0.2);
        Assert.Equal(["DECLINED"], _answers);
    }

    [Theory]
    [InlineData("RECIPE_ITEM_413", "RECIPEGROUP_BAKERY02", "New recipe", "Mila can now bake this: Trays of pea puffs. Bring a plate.")]
    [InlineData(null, "RECIPEGROUP_BAKERY02", "New recipes", "Mila can now bake this: Bread. Bring a plate.")]
    [InlineData(null, "RECIPEGROUP_CARPENTRY01", "New recipes", "Mila can now build this: House parts.")]
    [InlineData("RESEARCH_CLEARFOG_001", "RECIPEGROUP_RESEARCH", "New research", "Mila has an idea: First fog lantern.")]
    public void A_new_recipe_finds_its_words(string? recipe, string group, string title, string words)
    {
        var recipeID = recipe is null ? null : new ID(recipe);
        Dialogs.Enqueue(new NewRecipeModalDialog("", "", [], _game.Get<NewRecipeModalDialogSceneController>(), recipeID, new(group),
            new("BEE_CRAFTER_03")));
        _game.Play();
        Assert.Equal((title, words), (_game.TextOf("Dialog/Ribbon/Title"), _game.TextOf("Dialog/Body")));
        _game.Tap("Buttons/Accept").Play(0.2);
        Assert.False(Dialogs.IsShowingDialog);
    }
}
