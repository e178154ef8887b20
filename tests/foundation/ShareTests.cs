using Quillon.Extensions.Social;

namespace Amberlea.Tests.Foundation;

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
}
