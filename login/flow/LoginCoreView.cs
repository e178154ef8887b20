using Engine;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.UI;

namespace Quillon.Gatewise.Core;

/// <summary>Goes once through the login flow, whose tree stands on the object below, and tells how it ended.</summary>
public sealed class LoginCoreView : UIViewBase
{
    private bool? _result;

    public required BehaviourOwner Flow { get; init; }

    /// <returns>Whether the player is logged in.</returns>
    public async Task<bool> Startup()
    {
        Flow.Tree!.OnFinished += HandleOnGraphFinished;
        Flow.StartBehaviour();
        await Object.Runtime.Waits.Until(() => _result is not null);
        return _result!.Value;
    }

    /// <summary>Breaks the flow off; a run that isn't over has failed.</summary>
    public void Shutdown() => Flow.StopBehaviour(false);

    private void HandleOnGraphFinished(bool success)
    {
        CLog.LogFormat("Graph finished with success: {0}", success);
        _result ??= success;
    }
}
