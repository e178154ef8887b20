using Amberlea.Desktop;

namespace Amberlea.Tests.Desktop;

public sealed class PageBudgetTests
{
    /// <summary>With its mip levels.</summary>
    private const long PAGE_BYTES = 480_000;

    private readonly Dictionary<char, PicturePage> _pages =
        "abcde".ToDictionary(name => name, name => new PicturePage($"{name}", 300, 300, 4));

    [Theory]
    [InlineData("a b c c", "")]
    [InlineData("a b c d", "a")]
    [InlineData("a b c a d e", "bc")]
    [InlineData("abcde abcde", "")]
    [InlineData("abcd abc", "d")]
    [InlineData("a b c d a", "ab")]
    public void Of_more_than_three_pages_those_go_that_were_unused_longest_but_none_on_show(string frames, string expected)
    {
        var (budget, evicted) = (new PageBudget(3 * PAGE_BYTES), "");
        foreach (var shown in frames.Split(' '))
        {
            foreach (var name in shown)
                budget.Use(_pages[name]);
            budget.NextFrame();
            while (budget.TryEvict(out var page))
                evicted += page.File;
        }

        Assert.Equal(expected, evicted);
    }

    [Fact]
    public void What_was_just_read_stays_until_it_can_be_shown()
    {
        var budget = new PageBudget(0);
        budget.Await(_pages['a']);
        Assert.False(IsEvictedIn(frames: 60));
        budget.Use(_pages['a']);
        Assert.True(IsEvictedIn(frames: 2));

        bool IsEvictedIn(int frames)
        {
            for (var i = 0; i < frames; i++)
                budget.NextFrame();
            return budget.TryEvict(out _);
        }
    }
}
