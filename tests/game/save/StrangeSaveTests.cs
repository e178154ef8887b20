using Amberlea.Tests.Core;
using Amberlea.Tests.Events;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Hive;
using Newtonsoft.Json.Linq;

namespace Amberlea.Tests.Save;

/// <summary>Saves of a later version, with withdrawn content or with wrong values: they start, can be played, and lose nothing.</summary>
public sealed class StrangeSaveTests
{
    private const string STRANGE = """
        {
          "InventoryData": {
            "Item": { "ITEM_NEW": 3, "FLOWER_001": 1 }, "Bee": { "BEE_NEW": 1 }, "Decoration": { "DECORATION_NEW": 2 }
          },
          "BeesData": { "AllBeeModels": { "BEE_NEW": { "EntityID": "BEE_NEW", "Rank": 2, "CurrentTask": "new flower" } } },
          "GardenGridEntitiesData": {
            "AllFlowers": {
              "new flower": { "EntityID": "new flower", "ItemID": "FLOWER_NEW", "GridPosition": "5,8" },
              "full blown": {
                "EntityID": "full blown", "ItemID": "FLOWER_001", "GridPosition": "5,8",
                "ProgressionSequenceModel": { "CurrentElementIndex": 7, "InteractionCount": 0 }
              }
            },
            "AllCrops": { "on a flower": { "EntityID": "on a flower", "ItemID": "FLOWER_101", "GridPosition": "8,8" } },
            "AllMines": {
              "new rock": {
                "EntityID": "new rock", "ItemID": "MINE_NEW", "GridPosition": "5,8",
                "IsAwaitingInteractionRewardCollection": true
              }
            },
            "AllTrees": { "new tree": { "EntityID": "new tree", "ItemID": "TREE_NEW", "GridPosition": "5,8" } },
            "AllDecorations": {
              "half turned": { "EntityID": "half turned", "ItemID": "DECORATION_001", "GridPosition": "5,8", "RotationDirection": 7 }
            }
          },
          "ForestFriendData": {
            "AllForestFriendStates": {
              "FORESTFRIEND_NEW": { "EntityID": "FORESTFRIEND_NEW", "FriendshipLevel": 2 },
              "FORESTFRIEND_001": { "ActiveRequests": [ { "RequestID": "ITEM_NEW", "IsStoryLineRequest": false } ] }
            }
          },
          "StoreItemSpotData": { "AllStoreItemSpotModels": { "SPOT_NEW": { "EntityID": "SPOT_NEW" } } },
          "ExpeditionData": {
            "AllStories": { "NEW_E001": { "ExpeditionID": "NEW_E001", "IsComplete": true } },
            "AllSites": { "SITE_NEW": { "ExpeditionID": "SITE_NEW" } },
            "AllCampaigns": { "C_NEW": { "CampaignID": "C_NEW", "CurrentExpeditionIndex": 1 } }
          },
          "OrdersData": {
            "OrderBoardOrders": [ { "OrderID": "new order", "OrderState": 2, "OrderDifficulty": 0, "CostList": [ "ITEM_NEW:3" ] } ]
          },
          "PlayerProgressionData": { "AllDiscoveredItems": [ "ITEM_NEW" ], "AllRecipeUseStats": { "RECIPE_NEW": { "HasSeen": true } } },
          "HiveStateData": {
            "AllProcessedItemBundles": [ { "BundleID": "BUNDLE_NEW", "IsPartiallyOpened": false, "CurrentBundleContents": [] } ],
            "AllProcessedUpgrades": [ "UPGRADE_NEW" ],
            "MergeTableMapData": { "AllGridCells": { "0,-1": "ITEM_NEW", "1,1": "ITEM_NEWER" } }
          },
          "EventData": {
            "EventEndOffer": {
              "EventInstanceID": "SHIPMENT_NEW", "OfferTimer": { "Duration": 9.0, "StartTime": "2027-04-02T10:00:00Z" },
              "Rewards": [ "ITEM_NEW:1" ], "HCCost": 4, "TitleKey": "", "BodyKey": "", "CompensationItems": null
            }
          },
          "ShopOfferData": { "ShopOfferModels": { "amberlea_new": { "Duration": 1e300, "StartTime": "2027-04-02T10:00:00Z" } } },
          "NewData": { "Notes": [ "2027-04-02T10:00:00Z", 1.50, null ] }
        }
        """;

    private const string TABLE = "HiveStateData.MergeTableMapData.AllGridCells";

    private static readonly JToken[] WRONG =
        [-1, 99, int.MaxValue, 1e300, true, "NEW", "9999-12-31T23:59:59Z", "0001-01-01T00:00:00", "2099-01-01T00:00:00Z"];

    [Fact]
    public void What_the_game_does_not_know_is_left_out_and_stays_in_the_save()
    {
        using var game = GrownGame.Late();
        var (save, strange) = (game.Save, GivenSave.Parse(STRANGE));
        save.Merge(strange, new() { MergeArrayHandling = MergeArrayHandling.Concat });
        save.SelectToken(TABLE)!["99,99"] = AtTheTable.JAR;
        game.StartWith(save);
        Assert.Equal((1, false), (game.OnTable(AtTheTable.JAR), game.Table.HasItem(new(99, 99))));
        Assert.DoesNotContain(game.Garden.AllEntities, entity => entity.EntityID.Contains(' ', StringComparison.Ordinal));

        // A piece keeps its cell, or another one if something lies there by now.
        strange.SelectToken(TABLE)!.Parent!.Remove();
        game.Lay(AtTheTable.COMB, "1,1");
        Assert.Equal("ITEM_NEW", (string?)game.Save.SelectToken(TABLE)!["0,-1"]);
        foreach (var steps in new[] { 0, 60 })
        {
            new RestlessPlayer(game, seed: 1).Fidget(steps);
            game.Restart();
            Assert.Empty(Missing(strange, game.Save));
            var pieces = game.Save.SelectToken(TABLE)!.Values().Select(piece => $"{piece}");
            Assert.Equal(["ITEM_NEW", "ITEM_NEWER"], pieces.Where(piece => piece.StartsWith("ITEM_NEW", StringComparison.Ordinal)).Order());
        }
    }

    [Fact]
    public void Wrong_values_keep_nobody_from_playing()
    {
        using var game = GrownGame.Late();
        var save = game.Save;

        // It opens the developers' menu, in which she would lose her way.
        save.Remove("DebugData");
        for (var seed = 1; seed <= 4; seed++)
        {
            var random = new RandomSource(seed);
            var wrong = (JObject)save.DeepClone();
            var faults = string.Join('\n', Enumerable.Range(0, 20).Select(_ => Spoil(wrong, random)));
            var exception = Record.Exception(() =>
            {
                new RestlessPlayer(game.StartWith(wrong), seed).Fidget(steps: 40);
                game.Restart();
            });
            Assert.True(exception is null, $"{faults}\n{exception}");
        }
    }

    [Fact]
    public void No_number_in_a_save_decides_how_much_is_shown()
    {
        using var game = GrownGame.Late();
        var save = game.Save;
        save.Remove("DebugData");
        var usual = CountThings();
        foreach (var number in save.Descendants().OfType<JValue>().Where(value => value.Type is JTokenType.Integer))
            number.Value = 9999;
        Assert.InRange(CountThings(), 1, 2 * usual);

        int CountThings()
        {
            game.StartWith(save).Play(3).GoOn();
            var most = 0;
            foreach (var page in new[] { "Bees", "Plants", "Friends" })
            {
                game.Open("CollectionUIContentScene").Play().Tap($"Tabs/Viewport/Content/{page}").Play();
                most = Math.Max(most, game.Runtime.Scenes.Loaded.SelectMany(scene => scene.Roots).Sum(Size));
            }

            return most;
        }

        static int Size(SceneObject thing) => 1 + thing.Children.Sum(Size);
    }

    /// <summary>Changes, removes or doubles something at random.</summary>
    private static string Spoil(JObject save, RandomSource random)
    {
        JToken place = save;
        while (place.HasValues && (place.Parent is null || random.Below(6) > 0))
            place = random.Pick([.. place.Children()]) is var child && child is JProperty member ? member.Value : child;
        var (path, wrong) = (place.Path, random.Pick(WRONG));
        switch (random.Below(6))
        {
            case 0 when place.Parent is JProperty member:
                member.Remove();
                return $"{path} is missing";
            case 1 when place.Parent is JProperty { Parent: JObject owner }:
                owner["NEW"] = place.DeepClone();
                return $"{path} stands twice";
            case 1 when place.Parent is JArray list:
                list.Add(place.DeepClone());
                return $"{path} stands twice";
            default:
                place.Replace(wrong);
                return $"{path} = {wrong}";
        }
    }

    /// <summary>The paths of what the strange document holds and the save doesn't.</summary>
    private static IEnumerable<string> Missing(JToken strange, JToken? save) => strange switch
    {
        JObject members => members.Properties().SelectMany(member => Missing(member.Value, (save as JObject)?[member.Name])),
        JArray entries => entries.Where(entry => save?.Any(saved => !Missing(entry, saved).Any()) != true).Select(entry => entry.Path),
        _ => JToken.DeepEquals(strange, save) ? [] : [strange.Path],
    };
}
