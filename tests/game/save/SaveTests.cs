using Amberlea.App;
using Amberlea.Levels;
using Amberlea.Save;
using Amberlea.Tests.Platform;

namespace Amberlea.Tests.Save;

public sealed class SaveTests : IDisposable
{
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void Progress_moves_from_one_device_to_the_other_into_the_objects_that_the_game_holds()
    {
        using (var phone = new PlayedGame(_platform, "phone").Load())
        {
            Assert.Equal("""{"InventoryData":{""", phone.Save.ToJson()[..18]);
            Items(phone)[InventoryCategoryType.Currency][CurrencyType.NECTAR] = 12;
            phone.Bucket<PlayerProgressionModel>("_playerProgressionModel").PlayerLevel = 3;
            phone.Bucket<CheatTimeModel>("_cheatTimeModel").TimeCheated = TimeSpan.FromHours(2);
            phone.Account.PublicData.Level = 3;
            phone.Store();
        }

        using var tablet = new PlayedGame(_platform, "tablet");
        var items = Items(tablet);
        var applied = 0;
        tablet.Save.OnPostGameDataAppliedComplete += () => applied++;
        tablet.Load();
        Assert.Equal(
            (12, 20), (items[InventoryCategoryType.Currency][CurrencyType.NECTAR], items[InventoryCategoryType.Currency][CurrencyType.HC]));
        Assert.Equal(3, tablet.Bucket<PlayerProgressionModel>("_playerProgressionModel").PlayerLevel);
        Assert.Equal(TimeSpan.FromHours(2), tablet.Bucket<CheatTimeModel>("_cheatTimeModel").TimeCheated);
        Assert.Equal((3u, 13), (tablet.Account.PublicData.GetLevel(), tablet.Account.PublicData.SaveVersion));
        Assert.True(applied > 0);
    }

    [Fact]
    public void A_save_keeps_its_form_and_survives_what_it_does_not_know()
    {
        using var game = new PlayedGame(_platform);
        game.Save.GenerateDefaultState();
        var keys = System.Text.Json.JsonDocument.Parse(game.Save.ToJson()).RootElement.EnumerateObject().Select(member => member.Name);
        string[] order =
        [
            "InventoryData", "CollectionInfoData", "BeesData", "TimeCheatedData", "GardenGridEntitiesData", "ForestFriendData",
            "OverworldData", "StoreItemSpotData", "ExpeditionData", "OrdersData", "PlayerProgressionData", "StatisticsData",
            "HiveStateData", "MicroEventData", "EventData", "TutorialData", "NectarCollectorData", "ShopOfferData",
            "HardCurrencyTransactionData", "MailData", "DebugData", "HCCharacterData", "RewardVideosABTesting",
        ];
        Assert.Equal(order, keys);

        var progress = game.Bucket<PlayerProgressionModel>("_playerProgressionModel");
        progress.PlayerLevel = 5;
        game.Save.FromJsonOverwrite("""{"Of a later game":{"A":1},"PlayerProgressionData":null}""");
        Assert.Equal(5, progress.PlayerLevel);
    }

    [Fact]
    public void Only_its_owners_get_a_part_of_the_save()
    {
        using var game = new PlayedGame(_platform);
        Assert.NotNull(game.Project.Make<CheatTimeController>());
        Assert.Throws<InvalidOperationException>(() => game.Project.Make<Nosy>());
    }

    [Theory]
    [InlineData(5, 12_06_13, 13, "told of 6")]
    [InlineData(12, 12_13, 13, "")]
    [InlineData(13, 12, 13, "")]
    [InlineData(14, 12, 14, "")]
    public void An_older_save_takes_every_step_to_the_present_form_in_order(int version, int nectar, int now, string messages)
    {
        StoreSaveOf(version);
        using var game = new PlayedGame(_platform, bind: bindings =>
        {
            SavePatcherInstaller.BindSavePatcher<Step13>(bindings);
            SavePatcherInstaller.BindSavePatcher<Step14>(bindings);
            SavePatcherInstaller.BindSavePatcher<Step6>(bindings);
            SavePatcherInstaller.BindSavePatcher<Step5>(bindings);
        }).Load();
        Assert.Equal(nectar, Items(game)[InventoryCategoryType.Currency][CurrencyType.NECTAR]);
        Assert.Equal(now, game.Account.PublicData.SaveVersion);
        Assert.Equal(messages, string.Join(", ", game.Get<MellixSavePatcherDirector>().PatchMessageKeys));
    }

    [Fact]
    public void A_save_that_is_too_old_begins_anew_and_takes_no_other_step()
    {
        StoreSaveOf(5);
        using var game = new PlayedGame(_platform, bind: bindings =>
        {
            SavePatcherInstaller.BindSavePatcher<Step13>(bindings);
            bindings.Bind<ISavePatcher<MellixGameData>>().To<Wipe>();
        }).Load();
        Assert.Equal((13, true), (game.Account.PublicData.SaveVersion, game.Save.DataWipedPreload));
        Assert.False(Items(game)[InventoryCategoryType.Currency].ContainsKey(CurrencyType.NECTAR));
        Assert.Single(Items(game)[InventoryCategoryType.Bee]);
    }

    private static InventoryCategories Items(PlayedGame game) => game.Bucket<InventoryCategories>("_inventoryCategories");

    /// <summary>Saves a game with 12 drops of nectar as if an older one had done it.</summary>
    private void StoreSaveOf(int version)
    {
        using var game = new PlayedGame(_platform).Load();
        Items(game)[InventoryCategoryType.Currency][CurrencyType.NECTAR] = 12;
        game.Account.PublicData.SaveVersion = version;
        game.Store();
    }

    private sealed class Nosy(CheatTimeModel model)
    {
        public CheatTimeModel Model => model;
    }

    /// <summary>Writes its number behind the nectar.</summary>
    private abstract class Step(int version) : ISavePatcher<MellixGameData>
    {
        public int Version => version;

        public void ApplyPatch(MellixGameData gameData)
        {
            var currencies = SavePatcherHelper.GetDataBucket<InventoryCategories>(
                gameData, "_inventoryCategories")![InventoryCategoryType.Currency];
            currencies[CurrencyType.NECTAR] = (currencies[CurrencyType.NECTAR] * 100) + version;
        }
    }

    private sealed class Step5() : Step(5);

    private sealed class Step6() : Step(6), ISavePatcher<MellixGameData>
    {
        string? ISavePatcher<MellixGameData>.MessageKey => "told of 6";
    }

    private sealed class Step13() : Step(13);

    private sealed class Step14() : Step(14);

    private sealed class Wipe : SaveNuker
    {
        public override int Version => 8;
    }
}
