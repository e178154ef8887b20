using Engine;
using Hubline;

namespace Amberlea.Server;

/// <summary>A call that isn't granted. Its sender is told the code, and nothing of the call remains.</summary>
internal sealed class RefusedException(Constants.errors code) : Exception
{
    public Constants.errors Code { get; } = code;
}

/// <summary>One call of the game, and all that its answer may depend on.</summary>
/// <param name="Player">Who calls, 0 when nobody is logged in.</param>
internal sealed record Call(Database Data, PlatformOptions Options, long Player, IHeaderDictionary Headers, string Body)
{
    public long Now => Options.Clock.GetUtcNow().ToUnixTimeSeconds();

    /// <inheritdoc cref="Secrets.DeviceOf"/>
    public string Device => Secrets.DeviceOf(Headers) ?? throw new RefusedException(Constants.errors.ERROR_PARAMS_INCORRECT);

    public T Read<T>()
        where T : class => Json.Read<T>(Body) ?? throw new RefusedException(Constants.errors.ERROR_PARAMS_INCORRECT);
}

internal static class Limits
{
    /// <summary>So many wrong passwords or coupons block further tries for <see cref="BLOCKED"/>.</summary>
    public const int MAX_GUESSES = 10;

    public static readonly TimeSpan BLOCKED = TimeSpan.FromMinutes(15);

    /// <summary>An end that lies further ahead was set by a clock that has been put right since.</summary>
    public static bool IsBlocked(long until, long now) => until > now && until <= now + (long)BLOCKED.TotalSeconds;

    /// <summary>Refuses texts that nobody types.</summary>
    public static string? AtMost(this string? text, int length) =>
        text?.Length > length ? throw new RefusedException(Constants.errors.ERROR_PARAMS_INCORRECT) : text;
}
