using Engine;

namespace Quillon.Extensions.Managers;

/// <summary>Fetches one bundle from a file or a server, unless its version is kept already.</summary>
internal sealed class BundleRequest(AssetBundleDefinition definition, BundleCache cache, HttpClient http, FrameContext frames)
{
    private const uint CRC_POLYNOMIAL = 0xEDB88320;

    private readonly CancellationTokenSource _aborted = new();
    private volatile float _progress;

    /// <summary>From 0 to 1.</summary>
    public float Progress => _progress;

    public int ResponseCode { get; private set; }

    /// <summary>"Network Error" or "Http Error" when nothing came.</summary>
    public string? Failure { get; private set; }

    public string Error { get; private set; } = "";

    /// <summary>Nothing after a failure, and when what came was damaged.</summary>
    public AssetBundle? Bundle { get; private set; }

    public void Abort() => _aborted.Cancel();

    public Task SendAsync(bool isPackaged) => frames.Outside(async () =>
    {
        try
        {
            Bundle = cache.Find(definition.BundleID, definition.BundleHash);
            if (Bundle is not null)
                return;

            if (isPackaged)
            {
                await using var file = File.OpenRead(definition.AssetURL);
                await UnpackAsync(file, file.Length);
                return;
            }

            using var response = await http.GetAsync(definition.AssetURL, HttpCompletionOption.ResponseHeadersRead, _aborted.Token);
            ResponseCode = (int)response.StatusCode;
            if (!response.IsSuccessStatusCode)
            {
                (Failure, Error) = ("Http Error", response.ReasonPhrase ?? "");
                return;
            }

            await using var body = await response.Content.ReadAsStreamAsync(_aborted.Token);
            await UnpackAsync(body, response.Content.Headers.ContentLength ?? 0);
        }
        catch (Exception e)
            when (e is HttpRequestException or OperationCanceledException or InvalidOperationException or UriFormatException)
        {
            (Failure, Error) = ("Network Error", e.Message);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or JsonReadException or UnauthorizedAccessException)
        {
            Error = e.Message;
        }
    });

    private async Task UnpackAsync(Stream source, long length)
    {
        using var archive = new MemoryStream();
        var part = new byte[81920];
        for (int count; (count = await source.ReadAsync(part, _aborted.Token)) > 0;)
        {
            await archive.WriteAsync(part.AsMemory(0, count));
            _progress = length > 0 ? Math.Min(1, archive.Length / (float)length) : 0;
        }

        if (definition.BundleCRC != 0 && Crc(archive.GetBuffer().AsSpan(0, (int)archive.Length)) != definition.BundleCRC)
            throw new InvalidDataException("The bundle's checksum is wrong.");

        archive.Position = 0;
        Bundle = cache.Unpack(definition.BundleID, definition.BundleHash, archive);
    }

    private static uint Crc(ReadOnlySpan<byte> bytes)
    {
        var crc = uint.MaxValue;
        foreach (var value in bytes)
        {
            crc ^= value;
            for (var bit = 0; bit < 8; bit++)
                crc = (crc & 1) != 0 ? (crc >> 1) ^ CRC_POLYNOMIAL : crc >> 1;
        }

        return ~crc;
    }
}
