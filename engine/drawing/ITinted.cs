namespace Engine;

/// <summary>What is seen in a colour of its own: pictures multiply theirs with it.</summary>
public interface ITinted : IPlaced
{
    Color Color { get; set; }
}
