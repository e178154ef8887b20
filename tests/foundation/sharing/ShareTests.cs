using Quillon.Extensions.Social;

namespace Amberlea.Tests.Foundation.Sharing;

public class ShareTests
{
    [Theory]
    [InlineData("shot", "shot", ShareResult.ServerPostError, "", "")]
    [InlineData("shot-SUCCESS", "shot", ShareResult.Success, "", "")]
    [InlineData("shot-cancelled-reason:later", "shot", ShareResult.Cancelled, "later", "")]
    [InlineData("shot-lost-Why:later-Data:7", "shot", ShareResult.ServerPostError, "Invalid format", "7")]
    [InlineData("shot-success-Reason:a:b", "shot", ShareResult.Success, "Invalid format", "")]
    [InlineData("shot-success-Reason:a-Data:b-c", "", ShareResult.ServerPostError, "", "")]
    public void A_device_tells_how_a_share_ended(string message, string action, ShareResult result, string reason, string data) =>
        Assert.Equal(new(action, result, reason, data), ShareReport.Read(message));

    [Theory]
    [InlineData(SharePlatform.Facebook, ShareResult.LogInError, "ShareProviderUser not logged in")]
    [InlineData(SharePlatform.Native, ShareResult.InvalidProvider, "Native share platform not implemented")]
    public void Nothing_leaves_the_device_and_whoever_asked_hears_why(SharePlatform platform, ShareResult result, string reason)
    {
        var answers = new List<(ShareResult, string)>();
        Assert.False(
            new ShareProvider().ShareLocalImage(new(platform, "bee.png", "Bee", "Look!", "#bee"), (r, text) => answers.Add((r, text))));
        Assert.Equal([(result, reason)], answers);
    }
}
