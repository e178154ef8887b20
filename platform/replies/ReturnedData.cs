using System.Net;
using System.Text;
using Engine;
using Newtonsoft.Json.Linq;
using static Hubline.Constants.errors;

namespace Hubline;

/// <summary>What came back over the wire. Without a connection the status is 0, and 408 if the time was up.</summary>
public readonly record struct HttpReply(HttpStatusCode StatusCode, byte[] Body)
{
    public bool IsSuccessStatusCode => (int)StatusCode is >= 200 and < 300;
    public string Text => Encoding.UTF8.GetString(Body);
}

/// <summary>Base of every answer of the platform server, and of those that the client gives itself while offline.</summary>
[SavedObject]
public abstract class ReturnedData
{
    /// <summary>Codes of <see cref="Constants.errors"/>.</summary>
    [Saved("errors")] public List<int> errors { get; set; } = [];

    public HttpStatusCode StatusCode { get; set; }
    public bool IsSuccessStatusCode { get; set; }

    public string DebugErrorInformation =>
        $"ReturnedData StatusCode={StatusCode} has errors:({(errors.Count == 0 ? "NONE" : string.Join('|', errors))})";

    protected virtual Constants.errors? CodeIfUnreadable => null;

    public bool HasErrors() => errors.Count > 0 || !IsSuccessStatusCode;

    /// <summary>Each ignored code excuses one occurrence.</summary>
    public bool HasErrors(IEnumerable<int> ignoredErrors)
    {
        var left = errors.ToList();
        foreach (var ignored in ignoredErrors)
            left.Remove(ignored);
        return left.Count > 0 || !IsSuccessStatusCode;
    }

    public bool HasErrors(bool inOfflineMode) => inOfflineMode ? HasErrors([(int)OFFLINE_OK, (int)OFFLINE_NOPE]) : HasErrors();

    public override string ToString() => DebugErrorInformation;

    /// <summary>Takes over a reply. A success whose body can't be read counts as a failed request.</summary>
    internal void Take(HttpReply reply)
    {
        StatusCode = reply.StatusCode;
        IsSuccessStatusCode = reply.IsSuccessStatusCode;
        try
        {
            if (IsSuccessStatusCode)
                Read(Checked(reply.Text));
            else if (reply.Body.Length > 0)
                ReadFailure(reply.Text);
        }
        catch (JsonReadException exception)
        {
            Log.Warning($"{GetType().Name}: the server's answer can't be read. {exception.Message}");
            IsSuccessStatusCode = false;
            if (CodeIfUnreadable is { } code)
                errors = [(int)code];
        }
    }

    protected virtual void Read(string body) => Json.Fill(this, body);

    protected virtual void ReadFailure(string body)
    {
    }

    /// <summary>Only the client puts these codes into answers, where it gives them itself.</summary>
    private static bool IsOurs(long code) => code is >= (long)ERROR_DESERIALISING_ON_RESUME and <= (long)OFFLINE_NOPE;

    /// <exception cref="InvalidJsonException">The text lacks the shape that all answers have.</exception>
    private static string Checked(string body)
    {
        var answer = ServerJson.Parse(body);
        var hasCodes = answer[nameof(errors)] switch
        {
            null or { Type: JTokenType.Null } => true,
            JArray codes => codes.All(
                code => code is JValue { Value: >= (long)int.MinValue and <= (long)int.MaxValue and var value } && !IsOurs((long)value)),
            _ => false,
        };
        if (!hasCodes)
            throw new InvalidJsonException("The errors are no list of codes.");
        if (answer.PropertyValues().Any(member => member is JArray list && list.Any(entry => entry.Type == JTokenType.Null)))
            throw new InvalidJsonException("A list has a gap.");

        return body;
    }
}
