/*
 * Runs ScriptChecks over a two-line script and compares its one fault with the expected text.
 * Pictures and figures come from the built content, so the cases rely on the names there:
 * stage-hive and the figure bee must exist, stage-moon and wasp must not.
 */
using Amberlea.ContentBuild.Checks;
using Amberlea.ContentBuild.Tables;

namespace Amberlea.Tests.ContentBuild;

public sealed class ScriptChecksTests
{
    [Theory]
    [InlineData("> Dance Pim", "There is no command Dance.")]
    [InlineData("> AddProp", "AddProp needs propID.")]
    [InlineData("> MoveProp Box far 0 1", "\"far\" is no number for xTarget of MoveProp.")]
    [InlineData("> MoveProp Box 0 0 1 linear", "MoveProp doesn't know the word linear for easeType.")]
    [InlineData("> RemoveProp Box Slide", "RemoveProp doesn't know the word Slide for transitionType.")]
    [InlineData("> RegisterProp stage-moon", "There is no picture stage-moon.")]
    [InlineData("> RegisterSkeletonProp Pim wasp", "There is no figure wasp.")]
    [InlineData("> RegisterSkeletonProp Pim bee BEE_POSTMAN", "The figure bee has no skin BEE_POSTMAN.")]
    [InlineData("Pim: It’s me!", "\"Pim: It’s me!\" has a curved quote, a long dash or a bar.")]
    [InlineData("> RegisterProp stage-hive", null)]
    public void A_wrong_line_stops_the_build_and_is_named(string line, string? reason)
    {
        var script = new DialogueScript();
        script.Add("play.txt", "# PLAY\n" + line);
        var pictures = PictureIndex.Read(Path.Combine(ContentFolder.Find(), "pictures"));
        var faults = new Faults();
        ScriptChecks.Run(script, pictures, new(Path.Combine(ContentFolder.Find(), "skeletons"), pictures), faults);
        var found = Record.Exception(faults.ThrowIfAny) as AggregateException;
        // Single also fails if a line brings two faults. Where no reason is given, both sides must
        // be null.
        Assert.Equal(reason is null ? null : "play.txt, line 2: " + reason, found?.InnerExceptions.Single().Message);
    }
}
