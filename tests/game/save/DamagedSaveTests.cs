using Amberlea.App;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Overworld;
using Amberlea.Tests.Bees;
using Amberlea.Tests.Events;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Overworld;
using Newtonsoft.Json.Linq;

namespace Amberlea.Tests.Save;

public sealed class DamagedSaveTests
{
    private static readonly string[] DAMAGE = ["null", "\"\"", "{}", "[{}]"];

    /// <summary>
    /// Each member is damaged in each way and read. A start takes too long for that, so each one tries the next outcome of every list
    /// of every bucket together.
    /// </summary>
    [Fact]
    public void No_member_that_is_null_or_unreadable_stops_a_start_or_harms_another_bucket()
    {
        using var game = WellPlayed();
        using var reader = new PlayedGame(game.Platform, "reader");
        var save = reader.Save;
        var whole = Read(save, game.Get<MellixGameData>().ToJson());
        var damages = whole.Properties().SelectMany(bucket => Damages(save, whole, bucket)).ToList();
        Assert.InRange(damages.Count, 120, int.MaxValue);

        foreach (var buckets in damages.Where(damage => damage.IsOfWholeBucket).Chunk(5))
            Start(game, whole, buckets);
        var lists = damages.Where(damage => !damage.IsOfWholeBucket).GroupBy(damage => damage.List).Select(list => list.ToList()).ToList();
        for (var turn = 0; turn < lists.Max(list => list.Count); turn++)
            Start(game, whole, [.. lists.SelectMany(list => list.Skip(turn).Take(1))]);
    }

    private static HeadlessGame WellPlayed()
    {
        var game = HeadlessGame.AtLevel(8);
        var data = game.Get<DataStore>();
        foreach (var token in data.Get<UpgradeTokenData>().Items.Concat<BaseData>(data.Get<DiscoveryTokenData>().Items))
            game.Give(token.ID.Value);
        game.Get<OverworldManager>().CheckUpgradeInventory();
        game.Give(data.Get<ItemBundleData>().Items.Last().ID.Value);
        game.RestartAt(EventPlay.FAIR.AddMinutes(1)).GoOn();
        game.Fill(game.Shipment.Model.Rows[0].Requirements[0]);
        game.Send(Beekeeping.PIM, game.Work("weed"));
        var free = data.Get<GardenCellData>().Items.Where(cell => cell.IsAccessible).Select(cell => cell.Position)
            .Where(cell => !game.Views.GridEntityViews.ContainsKey(cell)).ToList();
        game.Discover(Gardening.RADISH, Gardening.SHRUB).Bloom(Gardening.DAISY, free[0].X, free[0].Y);
        game.Plant(Gardening.RADISH, free[1].X, free[1].Y);
        game.Plant(Gardening.SHRUB, free[2].X, free[2].Y);
        game.Get<DecorationController.NewFactory>().Create(new("DECORATION_001"), free[3], rotationDirection: default);
        game.Send(game.Get<ExpeditionManager>().AllExpeditions.Keys.First());
        return game.GoOn();
    }

    /// <summary>One damage for each different outcome of reading.</summary>
    private static IEnumerable<Damage> Damages(MellixGameData save, JObject whole, JProperty bucket)
    {
        var outcomes = new HashSet<string> { $"{bucket.Value}" };
        var next = bucket.Next as JProperty ?? whole.Properties().First();
        foreach (var member in Members(bucket.Value))
        {
            foreach (var text in DAMAGE)
            {
                var damage = new Damage(member.Path, text);
                var document = new JObject(bucket, next);
                damage.Do(document);
                var read = Read(save, $"{document}");
                Assert.True(JToken.DeepEquals(next.Value, read[next.Name]), $"{damage} harms {next.Name}.");
                if (outcomes.Add($"{read[bucket.Name]}"))
                    yield return damage;
            }
        }
    }

    private static void Start(HeadlessGame game, JObject whole, Damage[] damages)
    {
        var document = (JObject)whole.DeepClone();
        foreach (var damage in damages)
            damage.Do(document);
        var fault = Record.Exception(() => game.StartWith(document));
        Assert.True(fault is null, $"{string.Join('\n', damages)}\n{fault}");
    }

    /// <summary>Of entries that have the same members, the first stands for all.</summary>
    private static IEnumerable<JToken> Members(JToken token)
    {
        var children = token.Children().Select(child => (child as JProperty)?.Value ?? child).ToList();
        var isCollection = token is JArray || token.Children<JProperty>().All(member => member.Name.Any(c => char.IsDigit(c) || c == '_'));
        return [token, .. (isCollection ? children.DistinctBy(Shape) : children).SelectMany(Members)];

        static string Shape(JToken entry) => string.Join(
            ' ', entry.Children<JProperty>().Where(m => m.Value.HasValues || m.Value.Type is JTokenType.String).Select(m => m.Name));
    }

    private static JObject Read(MellixGameData save, string text)
    {
        save.GenerateDefaultState();
        save.FromJsonOverwrite(text, onError: _ => { });
        return GivenSave.Parse(save.ToJson());
    }

    private sealed record Damage(string Path, string Text)
    {
        /// <summary>The bucket and its member.</summary>
        public string List => string.Join('.', Path.Split('.', '[').Take(2));

        public bool IsOfWholeBucket => !Path.Contains('.', StringComparison.Ordinal);

        public void Do(JObject document) => document.SelectToken(Path)!.Replace(JToken.Parse(Text));

        public override string ToString() => $"{Path} = {Text}";
    }
}
