using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>
/// The forest friends and the guests, one to a line of <c>friends.tsv</c>: the big bust, and the portrait for maps and cards. That one
/// is there twice: as <c>KEY_Framed</c> its lower edge follows the round frame.
/// </summary>
public static class FriendFamily
{
    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps, SketchBook sketches)
    {
        foreach (var row in Table.Read(content, "art/friends.tsv").Rows)
        {
            var key = row["Key"];
            Drawing Picture(string name, string part, Canvas canvas, string page, string at = "") =>
                Drawing.Of(
                    row,
                    name,
                    "friends",
                    canvas,
                    page,
                    ramps,
                    art => sketches.Use(art, part, at, Options(row, "friend-eye", row["Mouth"])));

            var large = Canvas.KINDS["friend"] with { Scale = 2 };
            yield return Picture(key + "_Full", "friend", large, key) with { OtherKeys = [.. row.List("AlsoFull")] };
            yield return Picture(key + "_Faces", "friend-faces", large, key) with { OnlyParts = true };

            yield return Portrait("friend", suffix: "");
            yield return Portrait("friend-framed", suffix: "_Framed");

            Drawing Portrait(string part, string suffix) =>
                Picture(key + suffix, part, Canvas.KINDS["item"], "portraits", "translate(0 60) scale(.5)") with
                {
                    OtherKeys = [.. row.List("Also").Prepend("PORTRAIT_" + key).Select(name => name + suffix)],
                    IsStill = true,
                };
        }
    }

    /// <summary>What the part <c>friend</c> needs to become this one, with any face.</summary>
    public static Dictionary<string, string> Options(Row row, string eye, string mouth) => new()
    {
        ["body"] = row["Name"].ToLowerInvariant() + "-body",
        ["head"] = row["Name"].ToLowerInvariant() + "-head",
        ["eye"] = eye,
        ["gap"] = row["EyeGap"],
        ["ex"] = row["EyeX"],
        ["ey"] = row["EyeY"],
        ["es"] = row["EyeSize"],
        ["mouth"] = mouth,
        ["my"] = row["MouthY"],
    };
}
