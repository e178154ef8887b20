/*
 * Turns the JSON text of one figure into a SkeletonData, or fails with a FormatException that
 * names the place. A reader serves a single figure and gathers the names of its bones, slots and
 * pictures while it goes. The order of the sections counts: slots refer to bones, animations to
 * both, and skins come last because they look up just the pictures that slots and animations have
 * named by then. On the way pixels become units of the world, y is turned upwards and turns change
 * their sign.
 */
using System.Numerics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Engine;

/// <summary>
/// Reads a figure from its JSON text. Places are pixels of its drawing, y running down, and turns are clockwise, as drawings have them.
/// </summary>
public sealed class SkeletonReader
{
    private const float PIXELS_PER_UNIT = 128;

    private readonly PictureIndex _pictures;
    /// <summary>
    /// A name's position here is the number that parents, slots and motions store, so it must grow
    /// in step with the list that ReadBones returns.
    /// </summary>
    private readonly List<string> _bones = [];
    private readonly List<string> _slots = [];
    /// <summary>
    /// Names of pictures that slots or animations use; ReadSkin looks up these and no others.
    /// </summary>
    private readonly HashSet<string> _parts = [];

    private SkeletonReader(PictureIndex pictures) => _pictures = pictures;

    /// <exception cref="FormatException">It can't be used; the message says where and why.</exception>
    public static SkeletonData Read(string key, string text, PictureIndex pictures)
    {
        try
        {
            return new SkeletonReader(pictures).Read(key, JObject.Parse(text));
        }
        catch (Exception wrong) when (wrong is JsonException or InvalidCastException or ArgumentException or OverflowException)
        {
            // The exceptions of Wrong are FormatExceptions already, so they pass the filter
            // unchanged and keep their place in the text.
            throw new FormatException(wrong.Message, wrong);
        }
    }

    private SkeletonData Read(string key, JObject root)
    {
        Only(root, "bones", "slots", "skins", "animations", "mix");
        var bones = ReadBones(Section(root, "bones"));
        // ToList makes ReadSlot run now. Left lazy, it would fill _slots and _parts too late for
        // the animations and skins below.
        var slots = Section(root, "slots").Properties().Select(ReadSlot).ToList();
        var animations = new Dictionary<string, SkeletonAnimation>(StringComparer.Ordinal);
        // The dictionary is handed over while it fills, so "like" can reach only animations
        // further up.
        foreach (var animation in Section(root, "animations").Properties())
            animations.Add(animation.Name, ReadAnimation(animation, animations));

        var skins = Section(root, "skins").Properties().ToDictionary(s => s.Name, ReadSkin, StringComparer.Ordinal);
        if (!skins.ContainsKey(""))
            throw Wrong(root["skins"]!, "one skin must have no name (\"\"): it is worn at first");

        // Without "mix" it is 0, and a Skeleton then changes over at once unless Play is given
        // another time.
        return new(key)
        {
            Bones = bones,
            Slots = slots,
            Skins = skins,
            Animations = animations,
            Mix = (float?)root["mix"] ?? 0,
        };
    }

    private List<SkeletonBone> ReadBones(JObject section)
    {
        var places = new List<Vector2>();
        var bones = new List<SkeletonBone>();
        foreach (var property in section.Properties())
        {
            var bone = Object(property.Value);
            Only(bone, "at", "in");
            var place = Place(bone["at"] ?? new JArray(0, 0));
            // A bone's name joins _bones at the end of its round, so it can't be its own parent,
            // and parents come first. Skeleton.Place needs that: it multiplies by the parent's
            // finished matrix.
            var parent = bone["in"] is { } above ? Known(_bones, (string)above!, "bone above this one", above) : -1;
            // The text gives places in the whole drawing, a bone keeps its distance from the
            // parent: with the parent at [128, 0] and the bone at [128, 256], (1, -2) - (1, 0)
            // gives (0, -2).
            bones.Add(new(property.Name, parent, parent < 0 ? place : place - places[parent]));
            places.Add(place);
            _bones.Add(property.Name);
        }

        return bones;
    }

    private SkeletonSlot ReadSlot(JProperty property)
    {
        var slot = Object(property.Value);
        Only(slot, "bone", "picture", "color", "alpha");
        var bone = Known(_bones, (string?)slot["bone"] ?? property.Name, "bone", slot);
        // Leaving "picture" out means the slot's own name; an explicit null means an empty slot.
        var picture = slot.TryGetValue("picture", out var named) ? (string?)named : property.Name;
        if (picture is not null)
            _parts.Add(picture);
        var color = slot["color"] is { } tint ? Color.Hex((string)tint!) : Color.White;
        _slots.Add(property.Name);
        return new(property.Name, bone, picture, slot["alpha"] is { } alpha ? color.WithAlpha((float)alpha) : color);
    }

    /// <summary>
    /// Either the drawing that gives all parts, or an object with a picture for each; "*" names the drawing for the others. In place of one
    /// drawing there may be several: the first that has the part gives it.
    /// </summary>
    private IReadOnlyDictionary<string, Picture> ReadSkin(JProperty property)
    {
        var own = property.Value as JObject;
        var drawings = (own is null ? property.Value : own["*"]) switch
        {
            null => [],
            JArray several => several.Select(d => (string)d!).ToList(),
            var one => [(string)one!],
        };
        var pictures = new Dictionary<string, Picture>(StringComparer.Ordinal);
        foreach (var part in _parts)
        {
            var named = (string?)own?[part];
            // A picture named for the part rules out the drawings. Otherwise drawings "a" and "b"
            // are tried for "arm" as "a/arm", then "b/arm".
            var keys = named is null ? drawings.Select(drawing => $"{drawing}/{part}") : [named];
            if (keys.Select(_pictures.Pictures.GetValueOrDefault).FirstOrDefault(p => p is not null) is { } picture)
                pictures.Add(part, picture);
            else if (named is not null)
                throw Wrong(property, $"there is no picture \"{named}\"");
        }

        // A part that no drawing has is merely left out, and its slot shows nothing in this skin;
        // a skin left without any picture is refused.
        if (pictures.Count == 0)
            throw Wrong(property, $"no drawing \"{string.Join("\", \"", drawings)}\" has one of the parts {string.Join(", ", _parts)}");

        return pictures;
    }

    private SkeletonAnimation ReadAnimation(JProperty property, Dictionary<string, SkeletonAnimation> before)
    {
        var animation = Object(property.Value);
        Only(animation, "seconds", "like", "parts");
        SkeletonAnimation? model = null;
        if (animation["like"] is { } like && !before.TryGetValue((string)like!, out model))
            throw Wrong(like, $"\"{like}\" is no animation above this one");

        var seconds = (float?)animation["seconds"] ?? model?.Seconds ?? throw Wrong(animation, "needs \"seconds\"");
        // New dictionaries by number, so that what this animation changes leaves its model
        // untouched.
        var bones = (model?.Bones ?? []).ToDictionary(b => b.Bone);
        var slots = (model?.Slots ?? []).ToDictionary(s => s.Slot);
        foreach (var part in Section(animation, "parts").Properties())
        {
            var channels = Object(part.Value);
            Only(channels, "move", "turn", "scale", "color", "alpha", "picture");
            // The channels decide whether the name must be a bone, a slot or both: "arm" with
            // "turn" and "alpha" needs one of each.
            if (channels["move"] is not null || channels["turn"] is not null || channels["scale"] is not null)
            {
                var bone = Known(_bones, part.Name, "bone", part);
                var old = bones.GetValueOrDefault(bone);
                // Replaced channel by channel: where only "turn" is given, the model's move and
                // scale stay.
                bones[bone] = new(
                    bone,
                    Channel(channels["move"], Kind.Way) ?? old?.Move,
                    Channel(channels["turn"], Kind.Turn) ?? old?.Turn,
                    Channel(channels["scale"], Kind.Scale) ?? old?.Scale);
            }

            if (channels["color"] is not null || channels["alpha"] is not null || channels["picture"] is not null)
            {
                var slot = Known(_slots, part.Name, "slot", part);
                var old = slots.GetValueOrDefault(slot);
                slots[slot] = new(
                    slot,
                    Channel(channels["color"], Kind.Tint) ?? old?.Color,
                    Channel(channels["alpha"], Kind.Alpha) ?? old?.Alpha,
                    Pictures(channels["picture"]) ?? old?.Pictures);
            }
        }

        return new(property.Name, seconds) { Bones = [.. bones.Values], Slots = [.. slots.Values] };
    }

    /// <summary>Keys as [time, value…, ease], or a wave.</summary>
    private static Channel? Channel(JToken? token, Kind kind)
    {
        if (token is null)
            return null;

        if (token is JObject wave)
        {
            Only(wave, "wave", "about", "beats", "shift");
            // A wave swings about the rest value unless told otherwise: a scale with "wave" 0.1
            // runs between 0.9 and 1.1.
            var middle = wave["about"] is { } about ? kind.Read(about) : kind.Rest;
            return new(
                middle,
                kind.Read(wave["wave"] ?? throw Wrong(wave, "needs \"wave\"")),
                (float?)wave["beats"] ?? 1,
                (float?)wave["shift"] ?? 0);
        }

        var keys = new List<Channel.Key>();
        foreach (var key in Keys(token))
        {
            // A last string is an ease only after time and value; in a key of two, such as a time
            // and a color, it is the value itself.
            var eased = key.Count > 2 && key.Last is { Type: JTokenType.String };
            if (!Enum.TryParse<Ease>(eased ? (string)key.Last! : nameof(Ease.InOutSine), out var ease))
                throw Wrong(key, $"\"{key.Last}\" is no ease");

            keys.Add(new((float)key[0], kind.Read(new JArray(key.Skip(1).SkipLast(eased ? 1 : 0))), ease));
        }

        return new([.. keys]);
    }

    private List<PictureKey>? Pictures(JToken? token)
    {
        var keys = token is null ? null : Keys(token).Select(k => new PictureKey((float)k[0], (string?)k[1])).ToList();
        // Pictures that only an animation shows must be known to the skins too; nulls, which empty
        // the slot, are dropped here.
        _parts.UnionWith(keys?.Select(k => k.Picture).OfType<string>() ?? []);
        return keys;
    }

    private static List<JArray> Keys(JToken token)
    {
        var keys = token.Select(k => k is JArray { Count: > 1 } key ? key : throw Wrong(k, "must be a key such as [0.5, 10]")).ToList();
        // Times must rise strictly, since Channel.At and Skeleton.PictureAt stop searching at the
        // first later key.
        for (var i = 1; i < keys.Count; i++)
        {
            if ((float)keys[i][0] <= (float)keys[i - 1][0])
                throw Wrong(keys[i], "doesn't come after the key before it");
        }

        // An empty list can't pass: Channel would take it for a wave, and PictureAt reads the
        // first key unasked.
        return keys.Count > 0 ? keys : throw Wrong(token, "has no keys");
    }

    /// <summary>
    /// A missing section counts as an empty one, but one that is there must be an object.
    /// </summary>
    private static JObject Section(JObject parent, string name) => parent[name] is { } section ? Object(section) : [];

    private static JObject Object(JToken token) => token as JObject ?? throw Wrong(token, "must be an object in braces");

    private static void Only(JObject section, params string[] known)
    {
        if (section.Properties().FirstOrDefault(p => !known.Contains(p.Name)) is { } stranger)
            throw Wrong(stranger, $"is unknown here; there are {string.Join(", ", known)}");
    }

    private static int Known(List<string> names, string name, string kind, JToken at) =>
        names.IndexOf(name) is >= 0 and var index ? index : throw Wrong(at, $"\"{name}\" is no {kind}");

    private static Vector2 Place(JToken token)
    {
        var numbers = Numbers(token);
        // [64, 128] becomes (0.5, -1).
        return numbers.Length == 2 ? new Vector2(numbers[0], -numbers[1]) / PIXELS_PER_UNIT : throw Wrong(token, "must be two numbers");
    }

    private static float[] Numbers(JToken token) => token is JArray several ? [.. several.Select(n => (float)n)] : [(float)token];

    /// <summary>
    /// Returns the exception instead of throwing it, so that callers can throw within an
    /// expression.
    /// </summary>
    private static FormatException Wrong(JToken at, string reason) =>
        new($"{(at.Path.Length > 0 ? at.Path : "the file")}{(at is IJsonLineInfo line && line.HasLineInfo() ? $" (line {line.LineNumber})" : "")}: {reason}");

    /// <param name="Read">Turns the numbers of a key into a value.</param>
    /// <param name="Rest">The value of a part that nothing moves.</param>
    private sealed record Kind(Func<JToken, Vector4> Read, Vector4 Rest)
    {
        /// <summary>
        /// Skeleton adds this to the bone's place, so it is a distance from rest, not a place in
        /// the drawing.
        /// </summary>
        public static readonly Kind Way = new(t => new(Place(t), 0, 0), default);

        /// <summary>
        /// Clockwise becomes negative because y runs up in the world: 90 is kept as -90.
        /// </summary>
        public static readonly Kind Turn = new(t => new(-Numbers(t)[0]), default);

        /// <summary>
        /// The last number serves as y, so [2] scales both ways by 2 and [2, 3] each by its own.
        /// </summary>
        public static readonly Kind Scale = new(t => Numbers(t) is var n ? new(n[0], n[^1], 0, 0) : default, Vector4.One);

        public static readonly Kind Alpha = new(t => new(Numbers(t)[0]), Vector4.One);

        public static readonly Kind Tint = new(t => Color.Hex((string)t.First!) is var c ? new(c.R, c.G, c.B, c.A) : default, Vector4.One);
    }
}
