using Amberlea.Core;
using Engine;

namespace Amberlea.Tests.Core.Errors;

public sealed class ErrorAtStartTests
{
    [Theory]
    [InlineData("SplashScene")]
    [InlineData("SceneTransitionScene")]
    [InlineData("GardenScene")]
    public void An_error_during_the_start_can_be_left_behind_as_well(string reached)
    {
        using var game = HeadlessGame.AtTheDoor().Expect("The kettle fell over.");
        var way = new Shortcut(game.Runtime);
        game.Until(() => game.Screens.Contains(reached, StringComparison.Ordinal), reached, way.Step);
        Log.Exception(new InvalidOperationException("The kettle fell over."));
        game.Until(() => game.Screens.Contains("ErrorDialog", StringComparison.Ordinal), "the error dialog").Play(3).Tap("Restart").GoIn().Play(3);
        Assert.DoesNotContain("Dialog", game.Screens);
        Assert.DoesNotContain("SceneTransitionScene", game.Screens);
        Assert.Single(game.Analytics.Logged, "GameReloadedFromError");
    }
}
