using Engine;

namespace Hubline;

/// <summary>A request that can wait in a queue file until the server is back.</summary>
public interface IEnqueable
{
    /// <summary>Appends this record to a JSON array and leaves the others as they are.</summary>
    string AddToList(string json);

    string CreateNewList();
}

[SavedObject]
public abstract class QueuedRequest : IEnqueable
{
    public string AddToList(string json)
    {
        var list = json[..json.LastIndexOf(']')];
        return $"{list}{(list is "[" ? "" : ",")}{Json.Write(this)}]";
    }

    public string CreateNewList() => $"[{Json.Write(this)}]";
}

/// <summary>Premium currency earned.</summary>
[SavedObject]
public sealed class AddHC : QueuedRequest
{
    [Saved("source")] public string? source { get; set; }
    [Saved("amount")] public int amount { get; set; }
    [Saved("last_transaction")] public int last_transaction { get; set; }
}

/// <summary>Premium currency spent. The cost is negative.</summary>
[SavedObject]
public sealed class SpendHC : QueuedRequest
{
    [Saved("item")] public string? item { get; set; }
    [Saved("cost")] public int cost { get; set; }
    [Saved("quantity")] public int quantity { get; set; }
    [Saved("last_transaction")] public int last_transaction { get; set; }
}

[SavedObject]
public sealed class MarkAsRead : QueuedRequest
{
    [Saved("id")] public int id { get; set; }
}

[SavedObject]
public sealed class MarkListAsRead : QueuedRequest
{
    [Saved("ids")] public List<int> ids { get; set; } = [];
}

/// <summary>A report of something that went wrong in the game.</summary>
[SavedObject]
public sealed class ErrorLog : QueuedRequest
{
    [Saved("code")] public int code { get; set; }

    /// <summary>The build number.</summary>
    [Saved("version")] public int version { get; set; }
    [Saved("msg")] public string? msg { get; set; }
    [Saved("trace")] public string? trace { get; set; }

    /// <summary>The last lines of the log.</summary>
    [Saved("console")] public string? console { get; set; }

    /// <summary>The save as text.</summary>
    [Saved("userdata")] public string? userdata { get; set; }

    /// <summary>The version that players see.</summary>
    [Saved("build")] public string? build { get; set; }
    [Saved("android")] public bool android { get; set; }
    [Saved("model")] public string? model { get; set; }
    [Saved("hacks_version")] public string? hacks_version { get; set; }

    /// <summary>A value of <see cref="Engine.LogLevel"/>.</summary>
    [Saved("logType")] public int logType { get; set; }
    [Saved("IsEditor")] public bool IsEditor { get; set; }
}
