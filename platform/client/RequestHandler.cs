using System.Net;
using System.Text;
using Engine;

namespace Hubline;

/// <summary>One request with its headers. Whatever happens on the way, its answer comes back to the frame loop.</summary>
public sealed class RequestHandler(HttpClient http, FrameContext frames, string server_uri)
{
    private const string PLATFORM_HEADER = "X-Client-Platform";

    private readonly Dictionary<string, string> _headers = new()
    {
        ["NewHttpClient"] = "true",
        [PLATFORM_HEADER] = OperatingSystem.IsIOS() ? "ios" : "android",
    };

    /// <summary>How long the whole answer may take; the client has a limit of its own.</summary>
    public TimeSpan TimeOut { get; init; } = Timeout.InfiniteTimeSpan;

    public void SetHeader(string key, string val) => _headers.Add(key, val);

    public void UnsetHeader(string key) => _headers.Remove(key);

    public void SetServerUri(string uri_str) => server_uri = uri_str;

    public void OverridePlatform(string platform) => _headers[PLATFORM_HEADER] = platform;

    public Task<HttpReply> PerformGet() => SendAsync(HttpMethod.Get, () => null);

    public Task<HttpReply> PostJson(string payload) =>
        SendAsync(HttpMethod.Post, () => new StringContent(payload, Encoding.UTF8, "application/json"));

    public Task<HttpReply> PostForm(IReadOnlyList<KeyValuePair<string, string?>> payload) =>
        SendAsync(HttpMethod.Post, () => new FormUrlEncodedContent(payload.Select(p => KeyValuePair.Create(p.Key, p.Value ?? ""))));

    private Task<HttpReply> SendAsync(HttpMethod method, Func<HttpContent?> content) => frames.Outside(async () =>
    {
        try
        {
            using var request = new HttpRequestMessage(method, server_uri) { Content = content() };
            foreach (var (key, value) in _headers)
                request.Headers.TryAddWithoutValidation(key, value);

            using var end = new CancellationTokenSource(TimeOut);
            using var response = await http.SendAsync(request, end.Token);
            return new HttpReply(response.StatusCode, await response.Content.ReadAsByteArrayAsync(end.Token));
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException or OperationCanceledException
            or UriFormatException or InvalidOperationException or NotSupportedException)
        {
            // The last three: what the server's settings name is no web address.
            Log.Warning($"{server_uri.Split('?')[0]} can't be reached. {exception.Message}");
            return new HttpReply(exception is OperationCanceledException ? HttpStatusCode.RequestTimeout : 0, []);
        }
    });
}
