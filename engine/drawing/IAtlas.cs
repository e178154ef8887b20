namespace Engine;

/// <summary>Pixels that the host keeps as one texture: a page of pictures or of glyphs.</summary>
public interface IAtlas
{
    int Width { get; }

    int Height { get; }
}
