using Amberlea.Progression;

namespace Amberlea.Tests.Progression;

public sealed class ProgressionSequenceTests
{
    private readonly List<string> _heard = [];

    [Fact]
    public void It_advances_by_counting_and_tells_the_new_place()
    {
        var growth = Listen(new Growth([2, 1]));
        growth.CountSingleInteraction();
        growth.CountSingleInteraction();
        growth.CountSingleInteraction();
        growth.CountSingleInteraction();
        Assert.Equal(["counted 0.1", "counted 0.2", "moved 1.0", "counted 1.1", "moved 2.0", "finished 2.0"], _heard);
        Assert.True(growth.IsFinished && growth.IsFinite && !growth.IsDefault);
    }

    [Fact]
    public void An_endless_last_stage_counts_for_ever_and_a_save_goes_on_where_it_was()
    {
        var growth = new Growth([1, -1]);
        growth.CountSingleInteraction();
        var saved = Json.Write(growth);
        Assert.Equal("""{"CurrentElementIndex":1,"InteractionCount":0}""", saved);

        var loaded = Json.Read<Growth>(saved)!;
        loaded.SetProgressionElementsAfterLoading(growth.ProgressionElements);
        Listen(loaded);
        loaded.CountSingleInteraction();
        loaded.CountSingleInteraction();
        Assert.Equal(["counted 1.0", "counted 1.0"], _heard);
        Assert.False(loaded.IsFinite || loaded.IsCurrentElementFinite || loaded.IsFinished);
    }

    [Theory]
    [InlineData("BEFORE the final element", -1, 1)]
    [InlineData("== 0", 1, 0)]
    [InlineData("< -1", -2)]
    [InlineData("greater than or equal")]
    public void Stages_that_could_never_end_or_begin_are_refused(string reason, params int[] targets) =>
        Assert.Contains(reason, Assert.ThrowsAny<ArgumentException>(() => new Growth(targets)).Message);

    private Growth Listen(Growth growth)
    {
        growth.OnInteractionCounted += () => Note("counted");
        growth.OnSequenceIndexChanged += () => Note("moved");
        growth.OnSequenceFinished += () => Note("finished");
        return growth;

        void Note(string what) => _heard.Add($"{what} {growth.CurrentElementIndex}.{growth.InteractionCount}");
    }

    private sealed class Growth : ProgressionSequenceModel<ProgressionSequenceElement>
    {
        public Growth()
        {
        }

        public Growth(int[] targets)
            : base([.. targets.Select((target, i) => new ProgressionSequenceElement($"Stage{i}", target, 1))], 0, 0)
        {
        }
    }
}
