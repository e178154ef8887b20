namespace Amberlea.Core;

/// <summary>Pictures by name. The first of a name counts.</summary>
public sealed class SpriteLookup(params IReadOnlyList<SpriteLookup.SpriteEntry> sprites)
{
    public Picture this[string key] => sprites.First(s => s.ID == key).Sprite;

    public readonly record struct SpriteEntry(string ID, Picture Sprite);
}
