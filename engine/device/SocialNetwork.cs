namespace Engine;

/// <summary>
/// The social network that counts how often the game is opened. A device without one tells nobody; the count can be read.
/// </summary>
public sealed class SocialNetwork
{
    public bool IsInitialised { get; private set; }

    public int Activations { get; private set; }

    public void Initialise(Action completed)
    {
        IsInitialised = true;
        completed();
    }

    public void ReportActivation() => Activations++;
}
