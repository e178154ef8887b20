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
}
