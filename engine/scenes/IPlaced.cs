namespace Engine;

/// <summary>What has a place: an object, its transform and every component on it.</summary>
public interface IPlaced
{
    Transform Transform { get; }
}
