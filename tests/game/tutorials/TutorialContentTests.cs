/*
 * Checks the written content of the main and hint tutorials against the running game: step counts,
 * texts, pictures, and whether each card fits the place reserved for it in the HUD. Steps come
 * from TutorialManager, and the panels are built by the overlay's own factories, so the measured
 * height is that of the real layout.
 */
using Amberlea.HUD;
using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Tutorials;

public sealed class TutorialContentTests
{
    [Fact]
    public void Every_step_has_its_words_and_pictures_and_fits_its_place()
    {
        using var game = HeadlessGame.AtLevel(4);
        var tutorials = game.Get<TutorialManager>();
        var (steps, hints) = (tutorials.MainTutorial!.Steps, tutorials.HintTutorial!.Steps);
        var texts = game.Get<ILocalisationProvider>();
        var overlay = game.Get<TutorialHUDSceneController>().Scene!.Container;

        // Saves hold indexes into these lists.
        Assert.Equal((TutorialManager.MAIN_STEP_COUNT, TutorialManager.HINT_STEP_COUNT), (steps.Count, hints.Count));
        var planting = steps.Index().Where(step => step.Item.TitleText == tutorials.TutorialStepPlantSeedlings);
        // Two steps share the planting title, and their positions are pinned because a step
        // inserted before them would shift them.
        Assert.Equal([5, 19], planting.Select(step => step.Index));
        Assert.All(steps.Concat(hints), step =>
        {
            string[] words =
                [step.TitleText, step.BodyText, texts.GetString(step.MoreInfoTitleText), texts.GetString(step.MoreInfoBodyText)];
            // Catches a text key that was never translated and a placeholder that was never filled
            // in.
            Assert.DoesNotMatch("TUTORIAL_|[{}]", string.Join(' ', words));
            foreach (var picture in new[] { step.MoreInfoImagePath, step.TutorialProgressImage }.OfType<string>())
                Assert.True(game.Runtime.Pictures.Pictures.ContainsKey(picture), picture);

            // Puts the step into a tutorial of its own with an Initialise that does nothing, so
            // its card can be shown without the step acting on the game.
            var alone = Tutorial.NewBuilder(game.Get<Inventory>(), new()).AddSteps(step with { Initialise = _ => { } }).Build();
            var isHint = hints.Contains(step);
            var panel = isHint
                ? overlay.Resolve<HintPanel.HintPanelFactory>().Create(alone)
                : overlay.Resolve<TutorialPanel.Factory>().Create(alone);
            game.Frames();
            var paper = (UiRect)panel.Object.At(isHint ? "Holder/Paper" : "Card")!.Transform;
            // The lower bound of 1 fails a card that was not laid out at all, the upper one a text
            // too long for its place.
            Assert.InRange(paper.Height, 1, (isHint ? HUDPlaces.Hint : HUDPlaces.TutorialCard).SizeDelta.Y);
            panel.Object.Destroy();
        });
    }
}
