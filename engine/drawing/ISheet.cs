namespace Engine;

/// <summary>Pixels that the host keeps as one texture: a page of pictures or of letters.</summary>
public interface ISheet
{
    int Width { get; }

    int Height { get; }
}
