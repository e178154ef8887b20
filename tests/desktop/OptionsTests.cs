using Amberlea.Desktop;

namespace Amberlea.Tests.Desktop;

public sealed class OptionsTests
{
    [Fact]
    public void Options_stand_in_any_order_and_a_page_may_be_left_out()
    {
        Assert.Equal(
            ("GardenScene", "a.png", 2.5, (960, 720), null), Read("--seconds 2.5 --size 960x720 --capture a.png --scene GardenScene"));
        Assert.Equal((null, "a.png", null, null, ""), Read("--gallery --capture a.png"));
        Assert.Equal((null, null, null, null, "Fields"), Read("--gallery Fields"));
        Assert.True(Options.Read(["--help"]).ShowsHelp);

        static (string?, string?, double?, (int, int)?, string?) Read(string line)
        {
            var read = Options.Read(line.Split(' '));
            return (read.Scene, read.Capture, read.Seconds, read.Size, read.Gallery);
        }
    }

    [Theory]
    [InlineData("--scene", "--scene needs a value. --help lists the options.")]
    [InlineData("--capture --scene X", "--capture needs a value. --help lists the options.")]
    [InlineData("--seconds soon", "--seconds needs a number of seconds, not \"soon\".")]
    [InlineData("--size 1280x0", "--size needs a size such as 1280x720, not \"1280x0\".")]
    [InlineData("--fast", "There is no option --fast. --help lists the options.")]
    public void A_wrong_command_line_says_what_is_wrong(string line, string reason) =>
        Assert.Equal(reason, Assert.Throws<UsageException>(() => Options.Read(line.Split(' '))).Message);
}
