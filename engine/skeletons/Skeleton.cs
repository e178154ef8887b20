using System.Numerics;

namespace Engine;

/// <summary>One figure in motion: plays the animations of its data on numbered tracks, the higher ones over the lower ones.</summary>
public sealed class Skeleton
{
    private readonly IWaits _waits;
    private readonly List<SkeletonEntry?> _tracks = [];
    private readonly Matrix3x2[] _bones;
    private readonly BonePose[] _bonePoses;
    private readonly SlotPose[] _slotPoses;
    private readonly BonePose[] _bonesBefore;
    private readonly SlotPose[] _slotsBefore;
    private IReadOnlyDictionary<string, Picture>? _pictures;
    private float _mixed = 1;
    private float _mix = 1;

    public Skeleton(SkeletonData data, IWaits waits)
    {
        Data = data;
        _waits = waits;
        _bones = new Matrix3x2[data.Bones.Count];
        _bonePoses = new BonePose[data.Bones.Count];
        _bonesBefore = new BonePose[data.Bones.Count];
        _slotPoses = new SlotPose[data.Slots.Count];
        _slotsBefore = new SlotPose[data.Slots.Count];
        Wear("");
        TakeRest();
        Place();
    }

    public SkeletonData Data { get; }

    /// <summary>The name of the skin that it wears; empty for the first one.</summary>
    public string Skin { get; private set; } = "";

    /// <summary>Mirrors the figure itself; its object stays as it is.</summary>
    public bool FlipX { get; set; }

    public bool FlipY { get; set; }

    /// <summary>The smallest upright rectangle around what is to be seen, in units of the world about the figure's origin.</summary>
    public Rect Bounds
    {
        get
        {
            Rect? all = null;
            var flip = Matrix3x2.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1);
            for (var i = 0; i < _slotPoses.Length; i++)
            {
                if (PictureOf(i) is not { } picture)
                    continue;

                var part = picture.WorldBounds().Around(_bones[Data.Slots[i].Bone] * flip);
                all = all is { } sofar ? Rect.Between(Vector2.Min(sofar.Min, part.Min), Vector2.Max(sofar.Max, part.Max)) : part;
            }

            return all ?? default;
        }
    }

    /// <summary>
    /// The pictures that it shows, the hindmost first, each with its place about the figure's origin in units of the world.
    /// </summary>
    public IEnumerable<(Picture Picture, Matrix3x2 Place, Color Color)> Parts
    {
        get
        {
            for (var i = 0; i < _slotPoses.Length; i++)
            {
                if (PictureOf(i) is { } picture)
                    yield return (picture, _bones[Data.Slots[i].Bone], _slotPoses[i].Color);
            }
        }
    }

    /// <summary>Puts on another skin. One that doesn't exist is a warning, and the figure keeps what it wears.</summary>
    /// <param name="skin">Empty for the first one.</param>
    public void Wear(string skin)
    {
        if (Data.Skins.TryGetValue(skin, out var pictures))
            (Skin, _pictures) = (skin, pictures);
        else if (!Data.IsPlaceholder)
            Log.Warning($"The skeleton \"{Data.Key}\" has no skin \"{skin}\".");
    }

    /// <summary>
    /// Plays an animation by name. Its first pose shows at once. In place of one that doesn't exist, the figure rests for a second.
    /// </summary>
    /// <param name="mix">Seconds in which it takes over from what the track played; by default the figure's own.</param>
    public SkeletonEntry Play(string animation, bool loop = false, int track = 0, float? mix = null)
    {
        if (Data.Find(animation) is not { } found)
        {
            Log.Warning($"The skeleton \"{Data.Key}\" has no animation \"{animation}\".");
            found = new(animation, 1);
        }

        while (_tracks.Count <= track)
            _tracks.Add(null);
        if (_tracks[track] is not null)
            BeginMix(mix ?? Data.Mix);

        var entry = new SkeletonEntry(found, loop, _waits);
        _tracks[track] = entry;
        Pose();
        return entry;
    }

    /// <summary>Plays an animation once, and then what was looping before. While it runs already, nothing happens.</summary>
    public void PlayBetween(string animation)
    {
        if (Playing() is { Loops: true, Animation.Name: var before })
            Play(animation).OnCompleted += () => Play(before, loop: true);
    }

    /// <summary>What a track plays, also when it stands at its end.</summary>
    public SkeletonEntry? Playing(int track = 0) => track < _tracks.Count ? _tracks[track] : null;

    /// <summary>Stops a track. The figure holds its pose until something else is played.</summary>
    public void Stop(int track = 0)
    {
        if (track < _tracks.Count)
            _tracks[track] = null;
    }

    /// <summary>Stops all tracks.</summary>
    public void StopAll() => _tracks.Clear();

    /// <summary>Stops all tracks and stands as it was drawn.</summary>
    public void Rest()
    {
        StopAll();
        TakeRest();
        Place();
    }

    public void Advance(float seconds)
    {
        if (_tracks.TrueForAll(static t => t is null))
            return;

        _mixed += seconds;
        for (var i = 0; i < _tracks.Count; i++)
            _tracks[i]?.Advance(seconds);
        Pose();
    }

    /// <param name="place">From units of the world about the figure's origin to pixels of the window.</param>
    internal void Draw(DrawList list, in Matrix3x2 place, Color tint)
    {
        var flipped = FlipX || FlipY ? Matrix3x2.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1) * place : place;
        for (var i = 0; i < _slotPoses.Length; i++)
        {
            var color = _slotPoses[i].Color * tint;
            if (color.A > 0 && PictureOf(i) is { } picture)
                list.Picture(picture, _bones[Data.Slots[i].Bone] * flipped, color, picture.WorldUnit());
        }
    }

    private Picture? PictureOf(int slot) => _slotPoses[slot].Picture is { } name ? _pictures?.GetValueOrDefault(name) : null;

    private void BeginMix(float seconds)
    {
        (_mixed, _mix) = (0, seconds);
        _bonePoses.CopyTo(_bonesBefore, 0);
        _slotPoses.CopyTo(_slotsBefore, 0);
    }

    private void Pose()
    {
        TakeRest();
        for (var i = 0; i < _tracks.Count; i++)
        {
            if (_tracks[i] is { } entry)
                Apply(entry.Animation, entry.Time);
        }

        if (_mixed < _mix)
            Mix(_mixed / _mix);
        Place();
    }

    private void TakeRest()
    {
        Array.Fill(_bonePoses, new(Vector2.Zero, 0, Vector2.One));
        for (var i = 0; i < _slotPoses.Length; i++)
            _slotPoses[i] = new(Data.Slots[i].Color, Data.Slots[i].Picture);
    }

    private void Apply(SkeletonAnimation animation, float time)
    {
        for (var i = 0; i < animation.Bones.Count; i++)
        {
            var motion = animation.Bones[i];
            ref var pose = ref _bonePoses[motion.Bone];
            if (motion.Move?.At(time) is { } move)
                pose.Move = new(move.X, move.Y);
            if (motion.Turn?.At(time) is { } turn)
                pose.Turn = turn.X;
            if (motion.Scale?.At(time) is { } scale)
                pose.Scale = new(scale.X, scale.Y);
        }

        for (var i = 0; i < animation.Slots.Count; i++)
        {
            var motion = animation.Slots[i];
            ref var pose = ref _slotPoses[motion.Slot];
            if (motion.Color?.At(time) is { } color)
                pose.Color = new(color.X, color.Y, color.Z, color.W);
            if (motion.Alpha?.At(time) is { } alpha)
                pose.Color = pose.Color.WithAlpha(alpha.X);
            if (motion.Pictures is { } pictures)
                pose.Picture = PictureAt(pictures, time);
        }
    }

    private static string? PictureAt(IReadOnlyList<PictureKey> keys, float time)
    {
        var at = 0;
        while (at + 1 < keys.Count && keys[at + 1].Time <= time)
            at++;
        return keys[at].Picture;
    }

    private void Mix(float share)
    {
        share = Ease.InOutSine.At(share);
        for (var i = 0; i < _bonePoses.Length; i++)
        {
            var (from, to) = (_bonesBefore[i], _bonePoses[i]);
            _bonePoses[i] = new(
                Vector2.Lerp(from.Move, to.Move, share), float.Lerp(from.Turn, to.Turn, share), Vector2.Lerp(from.Scale, to.Scale, share));
        }

        for (var i = 0; i < _slotPoses.Length; i++)
            _slotPoses[i].Color = Color.Lerp(_slotsBefore[i].Color, _slotPoses[i].Color, share);
    }

    private void Place()
    {
        for (var i = 0; i < _bones.Length; i++)
        {
            var (bone, pose) = (Data.Bones[i], _bonePoses[i]);
            var place = Matrix3x2.CreateScale(pose.Scale) * Matrix3x2.CreateRotation(pose.Turn * MathF.PI / 180);
            place.Translation = bone.Place + pose.Move;
            _bones[i] = bone.Parent < 0 ? place : place * _bones[bone.Parent];
        }
    }

    private record struct BonePose(Vector2 Move, float Turn, Vector2 Scale);

    private record struct SlotPose(Color Color, string? Picture);
}
