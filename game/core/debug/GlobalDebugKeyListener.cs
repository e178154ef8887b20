namespace Amberlea.Core;

/// <summary>Starts the game again with Ctrl, Shift and R, for developers.</summary>
public sealed class GlobalDebugKeyListener(IRestartController restartController, Input input) : ITickable
{
    public void Tick()
    {
        if (input.WentDown(Key.R) && input.IsDown(Key.Shift) && input.IsDown(Key.Control))
            restartController.RestartGame();
    }
}
