using Amberlea.App;
using Amberlea.Levels;
using Amberlea.Recipes;
using Amberlea.Save;
using Amberlea.Tests.Garden;
using Gatewise.Managers;
using Newtonsoft.Json.Linq;
using Quillon.Keystrand.Data;

namespace Amberlea.Tests.Save;

public sealed class ProgressTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.New();

    private Inventory Inventory => _game.Get<Inventory>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void What_the_player_has_done_is_there_again_however_her_game_ended()
    {
        PlayOn();
        AssertKept("She closed it.", () => _game.Restart());

        PlayOn();
        Save();
        AssertKept("The device ended it.", () => _game.Crash());

        PlayOn();
        Save();
        AssertKept("It restarted itself.", () =>
        {
            var restart = _game.Get<RestartController>().RestartGameAsync();
            _game.Until(() => restart.IsCompleted, "the end of the restart").GoIn();
        });

        _game.Runtime.Device.HasNetwork = false;
        _game.Play(10);
        PlayOn();
        Save();
        AssertKept("There was no network, and there still is none.", () => _game.Crash());

        _game.Runtime.Device.HasNetwork = true;
        AssertKept("The network is back.", () => _game.Crash());

        Save();
        AssertKept("The device has lost its copy, so the server's is the only one.", () =>
        {
            foreach (var copy in Directory.GetFiles(_game.Runtime.Device.DataFolder, "*.save"))
                File.Delete(copy);
            _game.Crash();
        });
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    public void A_save_that_has_lost_its_discoveries_is_saved_all_the_same(int blooms)
    {
        using var game = HeadlessGame.AtLevel(8);
        for (var kind = 1; kind <= blooms; kind++)
            game.Bloom($"FLOWER_00{kind}", 6 + kind, 7);
        game.Get<MellixAccountProvider>().SetLocalSaveSequence(200);
        var save = game.Save;
        save["GardenGridEntitiesData"]!["AllDiscoveredEntities"] = new JArray("FLOWER_001");
        game.StartWith(save).Give("ITEM_HC", 5);
        var amber = game.Amount("ITEM_HC");
        Assert.Equal(amber, game.Restart().Amount("ITEM_HC"));
    }

    [Fact]
    public void A_game_that_ends_during_a_save_has_the_state_before_it_or_after_it()
    {
        for (var frames = 0; frames < 4; frames++)
        {
            var before = Inventory.GetAmount(CurrencyType.NECTAR);
            Inventory.AddAmount(CurrencyType.NECTAR, 1);
            _game.Get<IPersistenceManager>().QueueSave();
            _game.Play(frames / 60.0).Crash();
            Assert.InRange(Inventory.GetAmount(CurrencyType.NECTAR), before, before + 1);
        }
    }

    private void PlayOn()
    {
        var (beam, levels) = (new ID("RECIPE_ITEM_301"), _game.Get<MilestoneManager>());
        Inventory.AddAmount(CurrencyType.XP, levels.GetXPTargetForLevel(levels.PlayerLevel) + 1);
        Inventory.AddAmount(beam, 1);
        Inventory.AddAmount(new ID("ITEM_023"), 3);
        Assert.True(_game.Get<RecipeManager>().CraftRecipe(beam));
        _game.Get<CheatTimeController>().CheatTime(TimeSpan.FromHours(1));

        var (device, choices) = (_game.Get<FoundationUserData>(), _game.Get<MellixUserData>());
        device.MusicVolume.Value /= 2;
        device.SaveState(true);
        choices.CutscenesEnabled = !choices.CutscenesEnabled;
        choices.SaveState();
    }

    private void Save()
    {
        _game.Get<IPersistenceManager>().QueueSave();
        _game.Play();
    }

    private void AssertKept(string end, Action act)
    {
        var before = Progress();
        act();
        Assert.Equal($"{end} {before}", $"{end} {Progress()}");
    }

    private string Progress()
    {
        var save = JObject.Parse(_game.Get<MellixGameData>().ToJson());
        var parts = new[] { "InventoryData", "PlayerProgressionData", "TimeCheatedData" }.Select(key => save[key]!.ToString());
        return $"{string.Join('\n', parts)}\n{_game.Get<FoundationUserData>().ToJson()}\n{_game.Get<MellixUserData>().ToJson()}";
    }
}
