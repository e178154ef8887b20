using System.Numerics;
using Amberlea.Tests.Engine;

namespace Amberlea.Tests.Data;

public sealed class SettingsTableTests : IDisposable
{
    private readonly TestRuntime _game = new();

    private SettingsTable Table => new(_game.Runtime.Assets);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_row_becomes_what_its_member_is()
    {
        var shipments = Table.Read<Shipments>("Shipments");
        Assert.Equal((0.5f, TimeSpan.FromHours(1), 7),
            (shipments.RequirementValueMultiplier, shipments.MinutesBetweenInputDeliveries, shipments.Other));
        Assert.Equal(["VEGETABLE", "FRUIT", "PANTRY"], shipments.FallbackRequirementItemTypes.Select(id => id.Value));
        Assert.Equal(new Vector2(9.5f, 9.5f), Table.Read<View>("Garden").StartCameraCell);
    }

    [Fact]
    public void A_prefix_tells_records_of_one_group_apart_and_a_missing_row_is_named()
    {
        Assert.Equal(TimeSpan.FromSeconds(5400), Table.Read<Kind>("Garden surprises", prefix: "Weed").CooldownTimerDurationInSeconds);
        Assert.Contains("CooldownTimerDurationInSeconds",
            Assert.Throws<KeyNotFoundException>(() => Table.Read<Kind>("Garden surprises")).Message);
    }

    public sealed record Shipments(float RequirementValueMultiplier, TimeSpan MinutesBetweenInputDeliveries, int Other = 7)
    {
        public required IReadOnlyList<ID> FallbackRequirementItemTypes { get; init; }
    }

    public sealed record View(Vector2 StartCameraCell);

    public sealed record Kind(TimeSpan CooldownTimerDurationInSeconds);
}
