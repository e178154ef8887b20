namespace Quillon.Extensions.Social;

public enum SharePlatform
{
    Facebook = 0,
    Twitter = 1,
    Instagram = 2,
    Native = 3,
}

public enum ShareResult
{
    Success = 0,
    Cancelled = 1,
    SourceFileError = 2,
    ServerPostError = 3,
    ServerResponseError = 4,
    InvalidProvider = 5,
    LogInError = 6,
}

/// <summary>A picture on the device that a player wants others to see.</summary>
public sealed record SharedImage(SharePlatform TargetPlatform, string FilePath, string FileDisplayName, string Message, string HashTag);

/// <summary>
/// Takes what players want to share. No network is connected, so nothing leaves the device, and whoever asked is told why.
/// </summary>
public sealed class ShareProvider
{
    /// <param name="resultCallback">Hears what came of it, and why.</param>
    /// <returns>Whether sharing has begun.</returns>
    public bool ShareLocalImage(SharedImage image, Action<ShareResult, string>? resultCallback)
    {
        var (result, reason) = image.TargetPlatform switch
        {
            SharePlatform.Facebook or SharePlatform.Twitter => (ShareResult.LogInError, "ShareProviderUser not logged in"),
            SharePlatform.Instagram or SharePlatform.Native =>
                (ShareResult.InvalidProvider, $"{image.TargetPlatform} share platform not implemented"),
        };
        resultCallback?.Invoke(result, reason);
        return false;
    }
}
