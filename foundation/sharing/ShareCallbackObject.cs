using Engine;
using Quillon.Keystrand.Log;

namespace Quillon.Extensions.Social;

/// <summary>What a device tells about a share.</summary>
/// <param name="Reason">Why it ended so, if the device says it.</param>
public readonly record struct ShareReport(string ActionName, ShareResult Result, string Reason = "", string Data = "")
{
    private const string INVALID = "Invalid format";

    /// <summary>Reads "action-result-Reason:text-Data:text", of which the end may be missing.</summary>
    public static ShareReport Read(string message) => message.Split('-') switch
    {
        [var action] => new(action, ShareResult.ServerPostError),
        [var action, var result] => new(action, ResultOf(result)),
        [var action, var result, var reason] => new(action, ResultOf(result), ValueOf(reason, "Reason")),
        [var action, var result, var reason, var data] => new(action, ResultOf(result), ValueOf(reason, "Reason"), ValueOf(data, "Data")),
        _ => new("", ShareResult.ServerPostError),
    };

    private static ShareResult ResultOf(string text) => text.ToLowerInvariant() switch
    {
        "success" => ShareResult.Success,
        "cancelled" => ShareResult.Cancelled,
        _ => ShareResult.ServerPostError,
    };

    private static string ValueOf(string block, string label) =>
        block.Split(':') is [var name, var value] && name.Equals(label, StringComparison.OrdinalIgnoreCase) ? value : INVALID;
}

/// <summary>Hears from the device how a share ended, and tells it together with the thing that was shared.</summary>
public sealed class ShareCallbackObject<T> : Component
{
    private T _originalObject = default!;

    public event Action<T, ShareReport>? OnResultReceived;

    public void Initialise(T originalObject) => _originalObject = originalObject;

    public void OnResultCallback(string result)
    {
        CLog.Log($"ShareCallbackObject received message \"{result}\"");
        var report = ShareReport.Read(result);
        CLog.Log(
            $"ShareCallbackObject:\nActionName:{report.ActionName}\nResult:{report.Result}\nReason:{report.Reason}\nData:{report.Data}");
        OnResultReceived?.Invoke(_originalObject, report);
    }
}
