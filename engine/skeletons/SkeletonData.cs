using System.Numerics;

namespace Engine;

/// <summary>A figure made of pictures: the bones that move them, the order in which they're drawn, its skins and animations.</summary>
public sealed class SkeletonData
{
    internal SkeletonData(string key) => Key = key;

    public string Key { get; }

    /// <summary>By name.</summary>
    public IReadOnlyDictionary<string, SkeletonAnimation> Animations { get; init; } = new Dictionary<string, SkeletonAnimation>();

    /// <summary>For each skin its pictures, by the names that slots and animations use. The skin without a name is worn at first.</summary>
    public IReadOnlyDictionary<string, IReadOnlyDictionary<string, Picture>> Skins { get; init; } =
        new Dictionary<string, IReadOnlyDictionary<string, Picture>>();

    /// <summary>Seconds in which one animation gives way to the next.</summary>
    public float Mix { get; init; }

    /// <summary>It stands in for one that is missing: it shows nothing and has every skin and animation.</summary>
    public bool IsPlaceholder { get; private init; }

    /// <summary>Parents first.</summary>
    internal IReadOnlyList<SkeletonBone> Bones { get; init; } = [];

    /// <summary>The hindmost first.</summary>
    internal IReadOnlyList<SkeletonSlot> Slots { get; init; } = [];

    public SkeletonAnimation? Find(string animation) =>
        Animations.GetValueOrDefault(animation) ?? (IsPlaceholder ? new(animation, 1) : null);

    internal static SkeletonData Placeholder(string key) => new(key) { IsPlaceholder = true };
}

/// <summary>A joint.</summary>
/// <param name="Parent">Its number; -1 for none.</param>
/// <param name="Place">Relative to the parent, in units of the world.</param>
internal sealed record SkeletonBone(string Name, int Parent, Vector2 Place);

/// <summary>A place for one picture on a bone.</summary>
/// <param name="Picture">What it shows at first, by the name that skins know; nothing for an empty slot.</param>
internal sealed record SkeletonSlot(string Name, int Bone, string? Picture, Color Color);

/// <summary>A named movement.</summary>
/// <param name="Seconds">The length of one run.</param>
public sealed record SkeletonAnimation(string Name, float Seconds)
{
    internal IReadOnlyList<BoneMotion> Bones { get; init; } = [];

    internal IReadOnlyList<SlotMotion> Slots { get; init; } = [];
}

/// <summary>How an animation moves a bone away from where it rests; nothing for what it leaves alone.</summary>
internal sealed record BoneMotion(int Bone, Channel? Move, Channel? Turn, Channel? Scale);

/// <summary>How an animation changes what a slot shows.</summary>
internal sealed record SlotMotion(int Slot, Channel? Color, Channel? Alpha, IReadOnlyList<PictureKey>? Pictures);

internal readonly record struct PictureKey(float Time, string? Picture);

/// <summary>A value over the time of an animation: keys, or a wave.</summary>
internal sealed class Channel
{
    private readonly Key[] _keys = [];
    private readonly Vector4 _wave;
    private readonly Vector4 _middle;
    private readonly float _beats;
    private readonly float _shift;

    public Channel(Key[] keys) => _keys = keys;

    /// <param name="beats">Full swings a second.</param>
    /// <param name="shift">How far into a swing it begins, from 0 to 1.</param>
    public Channel(Vector4 middle, Vector4 wave, float beats, float shift) =>
        (_middle, _wave, _beats, _shift) = (middle, wave, beats, shift);

    public Vector4 At(float time)
    {
        if (_keys.Length == 0)
            return _middle + (_wave * MathF.Sin(((time * _beats) + _shift) * MathF.Tau));

        var next = 0;
        while (next < _keys.Length && _keys[next].Time <= time)
            next++;
        if (next == 0)
            return _keys[0].Value;
        if (next == _keys.Length)
            return _keys[^1].Value;

        var (from, to) = (_keys[next - 1], _keys[next]);
        return Vector4.Lerp(from.Value, to.Value, to.Ease.At((time - from.Time) / (to.Time - from.Time)));
    }

    /// <param name="Ease">How it comes here from the key before.</param>
    public readonly record struct Key(float Time, Vector4 Value, Ease Ease);
}
