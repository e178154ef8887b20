using Amberlea.Tests.Overworld;

namespace Amberlea.Tests.Core;

/// <summary>A class each for the two games, so that they play on two cores.</summary>
public sealed class RestlessMiddleGameTests
{
    [Theory]
    [InlineData(1, "GardenScene", 1280, 720)]
    [InlineData(2, "HiveScene", 960, 720)]
    [InlineData(3, "OverworldScene", 1720, 720)]
    public void Nothing_breaks_and_nothing_is_lost_in_a_middle_game(int seed, string screen, int width, int height)
    {
        using var game = GrownGame.Middle().Resize(width, height).Settle().Open(screen);
        new RestlessPlayer(game, seed).Fidget(steps: 350);
    }
}

public sealed class RestlessLateGameTests
{
    [Theory]
    [InlineData(4, "GardenScene", 960, 720)]
    [InlineData(5, "HiveScene", 1720, 720)]
    [InlineData(6, "OverworldScene", 1280, 720)]
    [InlineData(7, "ForestFriendLucas", 960, 720)]
    [InlineData(8, "StoreCafeScene", 1720, 720)]
    public void Nothing_breaks_and_nothing_is_lost_in_a_late_game(int seed, string screen, int width, int height)
    {
        using var game = GrownGame.Late().Resize(width, height).Settle().Open(screen);
        new RestlessPlayer(game, seed).Fidget(steps: 350);
    }
}
