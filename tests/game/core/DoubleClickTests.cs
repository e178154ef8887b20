using Amberlea.Tests.Overworld;

namespace Amberlea.Tests.Core;

public sealed class DoubleClickTests
{
    [Theory]
    [InlineData("GardenScene")]
    [InlineData("HiveScene")]
    [InlineData("OverworldScene")]
    public void A_double_click_does_what_a_click_does_and_Escape_leads_on(string screen)
    {
        using var player = new DoubleClicker(() => GrownGame.Late().Settle().Open(screen).Play(3), seed: 1);
        var faults = player.Walk(steps: 150);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
