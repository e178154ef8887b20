namespace Amberlea.RestartSystem;

/// <summary>Outlives the game that is played, and forgets it when the game starts again.</summary>
public interface IGlobalRestartable
{
    void Restart();
}
