/*
 * Flies and collects trips until the wanted story exists, collects that one from the garden, and
 * compares a building's picture on the map right after loading and again once all has settled,
 * with cutscenes on or off.
 */
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Overworld;
using Amberlea.Tests.Overworld;

namespace Amberlea.Tests.Expeditions;

public sealed class ExpeditionCollectorTests
{
    [Theory]
    [InlineData("C122_E008", "BUILDING_OBSERVATORY", "BUILDING_OBSERVATORY_LOCKED", true)]
    [InlineData("C113_E008", "BUILDING_HOUSE_FANCY_02", "BUILDING_HOUSE_FANCY_02_LOCKED", false)]
    [InlineData("DISCOVER_BUILDING_CAFE", "BUILDING_CAFE", null, true)]
    public void What_is_collected_in_the_garden_changes_on_the_map_before_the_eyes_of_the_player(
        string story, string place, string? before, bool playsCutscenes)
    {
        using var game = MapPlayer.With(quarters: 6);
        var expeditions = game.Get<ExpeditionManager>();
        // Each collected trip moves its campaign on, until the story is among the known
        // expeditions.
        while (!expeditions.AllExpeditions.ContainsKey(story))
            game.Collect(game.Fly(expeditions.ExpeditionCampaigns[expeditions.GetCampaignID(new(story))].GetCurrentExpedition())).Settle();

        var trip = game.Fly(story);
        game.Get<CutsceneSceneController>().CutscenesEnabled = playsCutscenes;
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("GardenScene").Play(2).Tap("TripIsBack").Play().Tap("Collect");
        game.Until(() => game.Get<OverworldSceneController>().IsLoaded, "the map", () =>
        {
            // Checked throughout the wait, as no dialog may cover the change.
            Assert.False(game.Get<ModalDialogController>().IsShowingDialog);
            game.Runtime.Scenes.Find<CutsceneSceneAssistant>()?.SkipButtonClicked();
        });
        Assert.Equal(before, game.PictureOf(place));

        game.Settle();
        // A building with no picture before appears locked; one that was locked loses its lock.
        Assert.Equal(before is null ? place + "_LOCKED" : place, game.PictureOf(place));
        Assert.True(trip.WasCollected);
        Assert.False(game.Get<OverworldManager>().DiscoverAnimationCutscene);
    }
}
