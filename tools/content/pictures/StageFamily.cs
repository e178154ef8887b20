using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>
/// Everybody as they stand in a scene, by name and mood: <c>Pim_Half_Happy</c> speaks from the edge of the stage,
/// <c>Pim_Full_Happy</c> acts on it.
/// </summary>
public static class StageFamily
{
    /// <summary>A mood, and the faces that bees and friends make for it; nothing leaves the face as it always is.</summary>
    private static readonly (string Name, string BeeEyes, string BeeMouth, string FriendEye, string FriendMouth)[] MOODS =
    [
        ("Neutral", "", "bee-smile", "friend-eye", ""),
        ("Happy", "eyes-joy", "bee-laugh", "friend-eye-happy", "-open"),
        ("Surprised", "eyes-wide", "bee-laugh", "friend-eye-wide", "-open"),
        ("Sad", "", "bee-frown", "friend-eye", "friend-mouth-sad"),
        ("Sleepy", "eyes-closed", "bee-smile", "friend-eye-closed", ""),
    ];

    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps, SketchBook sketches)
    {
        var canvas = Canvas.KINDS["friend"];
        Drawing Picture(Row row, string kind, string mood, string part, string at, Dictionary<string, string> options) =>
            Drawing.Of(row, $"{row["Name"]}_{kind}_{mood}", "stage", canvas, $"stage-{row["Name"]}", ramps, art => sketches.Use(art, part, at, options)) with { IsStill = true };

        foreach (var row in Table.Read(content, "art/bees.tsv").Rows)
            foreach (var mood in MOODS)
            {
                var options = BeeFamily.Options(row);
                options["eyes"] = mood.BeeEyes.Length > 0 ? mood.BeeEyes : options["eyes"];
                options["mouth"] = mood.BeeMouth;
                yield return Picture(row, "Half", mood.Name, "bee-bust", "translate(0 -112) scale(2)", options);
                yield return Picture(row, "Full", mood.Name, "bee", "translate(0 -120) scale(1.7)", options);
            }

        foreach (var row in Table.Read(content, "art/friends.tsv").Rows)
            foreach (var mood in MOODS)
            {
                var mouth = mood.FriendMouth.StartsWith('-') ? row["Mouth"] + mood.FriendMouth : mood.FriendMouth.Length > 0 ? mood.FriendMouth : row["Mouth"];
                yield return Picture(row, "Half", mood.Name, "friend", "", FriendFamily.Options(row, mood.FriendEye, mouth)) with { OtherKeys = [$"{row["Name"]}_Full_{mood.Name}"] };
            }
    }
}
