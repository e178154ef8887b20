using System.Collections.Concurrent;

namespace Amberlea.Server;

/// <summary>One request as it came in.</summary>
public sealed record LoggedRequest(string Method, string Path, string Query, IReadOnlyDictionary<string, string> Headers, string Body);

/// <summary>All requests since the start, in their order. Those that a fault kept away aren't here.</summary>
public sealed class RequestLog
{
    private readonly ConcurrentQueue<LoggedRequest> _requests = new();

    public IReadOnlyList<LoggedRequest> Requests => [.. _requests];

    /// <summary>The requests whose path ends so.</summary>
    public IReadOnlyList<LoggedRequest> To(string endpoint) =>
        [.. _requests.Where(r => r.Path.EndsWith("/" + endpoint.TrimStart('/'), StringComparison.Ordinal))];

    public void Clear() => _requests.Clear();

    internal async Task Keep(HttpContext context, RequestDelegate next)
    {
        context.Request.EnableBuffering();
        using var reader = new StreamReader(context.Request.Body, leaveOpen: true);
        var body = await reader.ReadToEndAsync(context.RequestAborted);
        context.Request.Body.Position = 0;
        _requests.Enqueue(new(
            context.Request.Method,
            context.Request.Path,
            context.Request.QueryString.Value ?? "",
            context.Request.Headers.ToDictionary(h => h.Key, h => h.Value.ToString(), StringComparer.OrdinalIgnoreCase),
            body));
        await next(context);
    }
}
