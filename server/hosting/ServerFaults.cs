namespace Amberlea.Server;

/// <summary>What can go wrong between game and server, to be switched on in tests. Each lasts until it is switched off.</summary>
public sealed class ServerFaults
{
    /// <summary>Nobody answers.</summary>
    public bool IsUnreachable { get; set; }

    /// <summary>How many more calls go well until the other fault begins; if there is none, nobody answers then.</summary>
    public int? CallsLeft { get; set; }

    /// <summary>Every call ends with this HTTP status, 500 for example, and changes nothing.</summary>
    public int? Status { get; set; }

    public TimeSpan Delay { get; set; }

    /// <summary>The call is carried out, but the connection is cut in the middle of the answer.</summary>
    public bool CutsAnswers { get; set; }

    /// <summary>The call is carried out, but its answer is replaced by this text.</summary>
    public string? Answer { get; set; }

    internal async Task Spoil(HttpContext context, RequestDelegate next)
    {
        if (Delay > TimeSpan.Zero)
            await Task.Delay(Delay, TimeProvider.System, context.RequestAborted);

        if (CallsLeft-- > 0)
        {
            await next(context);
        }
        else if (IsUnreachable || (CallsLeft is not null && Status is null))
        {
            context.Abort();
        }
        else if (Status is { } status)
        {
            context.Response.StatusCode = status;
        }
        else if (CutsAnswers || Answer is not null)
        {
            await Replace(context, next);
        }
        else
        {
            await next(context);
        }
    }

    private async Task Replace(HttpContext context, RequestDelegate next)
    {
        var connection = context.Response.Body;
        using var whole = new MemoryStream();
        context.Response.Body = whole;
        await next(context);
        context.Response.Body = connection;
        if (Answer is not null)
        {
            context.Response.ContentLength = null;
            await context.Response.WriteAsync(Answer);
            return;
        }

        context.Response.ContentLength = whole.Length;
        await connection.WriteAsync(whole.GetBuffer().AsMemory(0, (int)whole.Length / 2));
        await connection.FlushAsync();
        context.Abort();
    }
}
