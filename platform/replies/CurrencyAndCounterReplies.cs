/*
 * Holds the answers about premium currency and about shared counters. ReturnedData.Take calls Read
 * once a successful reply has passed its shape check; the currency answer and the counter list use
 * the inherited Read, which fills the members by their saved names. The single counter needs its
 * own Read, since its member name varies.
 */
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Hubline;

public delegate void HCTransactionDelegate(HCTransactionData reply);
public delegate void ProcessPublicCounterDelegate(PublicCounterData reply);
public delegate void ProcessPublicCountersListDelegate(PublicCountersListData reply);

/// <summary>Answer to every booking of premium currency.</summary>
[SavedObject]
public sealed class HCTransactionData : ReturnedData
{
    [Saved("hc_transaction_id")] public uint hc_transaction_id { get; set; }
    [Saved("current_hc")] public int current_hc { get; set; }
}

/// <summary>A number that all players share.</summary>
[SavedObject]
public struct PublicCounter
{
    [Saved("counter_key")] public string? counter_key;
    [Saved("counter_value")] public int counter_value;
    [Saved("created_on")] public long created_on;
    [Saved("id")] public int id;
}

/// <summary>One counter. It stands in the reply under a name of its own.</summary>
[SavedObject]
public sealed class PublicCounterData : ReturnedData
{
    [Saved("success")] public bool success { get; set; }
    [Saved("message")] public string? message { get; set; }
    public PublicCounter Counter { get; set; }

    /// <summary>
    /// Take puts this code into errors when the answer can't be read.
    /// </summary>
    protected override Constants.errors? CodeIfUnreadable => Constants.errors.ERROR_UNKNOWN;

    protected override void Read(string body)
    {
        var reply = ServerJson.Parse(body);
        errors.AddRange((reply["errors"] as JArray)?.Values<int>() ?? []);
        // Takes the first member not called "errors": {"errors":[],"visits":{"counter_value":7}}
        // gives a Counter with value 7. If there is none, or it is no object, Counter keeps its
        // default.
        if (reply.Properties().FirstOrDefault(p => p.Name != "errors") is { Value: JObject counter })
            Counter = Json.Read<PublicCounter>(counter.ToString(Formatting.None));
    }
}

[SavedObject]
public sealed class PublicCountersListData : ReturnedData
{
    [Saved("success")] public bool success { get; set; }
    [Saved("message")] public string? message { get; set; }
    [Saved("counters")] public Dictionary<string, PublicCounter> counters { get; set; } = [];

    /// <summary>
    /// An unknown key yields a default PublicCounter and so 0, the same as a counter that stands at
    /// 0.
    /// </summary>
    public int GetCounterValue(string counterKey) => counters.GetValueOrDefault(counterKey).counter_value;
}
