using Engine;
using Gatewise.Nodes;
using Gatewise.ServerData;
using Quillon.Gatewise.UI;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.UI;

namespace Quillon.Gatewise.Core;

/// <summary>Goes once through the login flow and tells how it ended.</summary>
public sealed class LoginCoreView : UIViewBase
{
    [Inject] private readonly LoginServices _services = null!;

    private bool? _result;

    public required BehaviourOwner Flow { get; init; }

    /// <returns>Whether the player is logged in.</returns>
    public async Task<bool> Startup()
    {
        var tree = Flow.Tree!;
        tree.Variables.Set(_services);
        tree.OnFinished += HandleOnGraphFinished;
        tree.Start();
        await Object.Runtime.Waits.Until(IsStartupComplete);
        return _result!.Value;
    }

    /// <summary>The flow has come to an end, good or bad.</summary>
    public bool IsStartupComplete() => _result is not null;

    /// <summary>Breaks the flow off; a run that isn't over has failed.</summary>
    public void StopBehaviour() => Flow.StopBehaviour(false);

    public void Shutdown() => StopBehaviour();

    private void HandleOnGraphFinished(bool success)
    {
        CLog.LogFormat("Graph finished with success: {0}", success);
        _result ??= success;
    }
}

[Scene(LoginCore.SceneName)]
public sealed class LoginCoreScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        var root = scene.Add(LoginCore.SceneName);
        root.Add<LoginUIController>();
        root.Add(new LoginCoreView { Flow = root.Add(new BehaviourOwner { Tree = new(LoginFlow.Build()) }) });
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Bind<GDPRConsentManager>();
        bindings.Bind<ServerVersionChecker>();
        bindings.Bind<LoginServices>();
        bindings.Bind<LoginUIServices>();
    }
}
