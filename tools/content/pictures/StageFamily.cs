using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>
/// Everybody as they stand in a scene, by name and mood: <c>Pim_Half_Happy</c> speaks from the edge of the stage,
/// <c>Pim_Half_Happy_Listening</c> has closed her mouth, <c>Pim_Full_Happy</c> acts on the stage.
/// </summary>
public static class StageFamily
{
    private static readonly Mood[] MOODS =
    [
        new("Neutral", "", "bee-smile", "feelers-up", "arm-rest", "friend-eye", ""),
        new("Happy", "eyes-joy", "bee-laugh", "feelers-up", "arm-wave", "friend-eye-happy", "-open", ClosedBeeMouth: "bee-grin"),
        new("Surprised", "eyes-wide", "bee-gasp", "feelers-up", "arm-cheek", "friend-eye-wide", "-open", ClosedBeeMouth: "bee-hush"),
        new("Sad", "eyes-sad", "bee-frown", "feelers-down", "arm-rest", "friend-eye", "friend-mouth-sad"),
        new("Sleepy", "eyes-closed", "bee-smile", "feelers-down", "arm-rest", "friend-eye-closed", ""),
    ];

    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps, SketchBook sketches)
    {
        Drawing Picture(Row row, string pose, string part, string at, Dictionary<string, string> options) => Drawing.Of(
            row, $"{row["Name"]}_{pose}", "stage", Canvas.KINDS["friend"], $"stage-{row["Name"]}", ramps,
            art => sketches.Use(art, part, at, options)) with
        {
            IsStill = true,
        };

        foreach (var row in Table.Read(content, "art/bees.tsv").Rows)
        {
            var size = row.Number("Size");

            // The taller a bee, the more of her the screen's edge hides.
            var half = Art.Place(0, Math.Max(12, (size * 262) - 238), 0, size * 2.02);
            var full = Art.Place(0, -120, 0, size * 1.7);
            foreach (var mood in MOODS)
            {
                yield return Picture(row, $"Half_{mood.Name}", "bee-bust", half, BeeOptions(row, mood, mood.BeeMouth));
                yield return Picture(row, $"Full_{mood.Name}", "bee", full, BeeOptions(row, mood, mood.BeeMouth));
                if (mood.ClosedBeeMouth is { } closed)
                    yield return Picture(row, $"Half_{mood.Name}_Listening", "bee-bust", half, BeeOptions(row, mood, closed));
            }
        }

        foreach (var row in Table.Read(content, "art/friends.tsv").Rows)
        {
            foreach (var mood in MOODS)
            {
                var mouth = mood.FriendMouth is "" or ['-', ..] ? row["Mouth"] + mood.FriendMouth : mood.FriendMouth;
                var speaking = Picture(row, $"Half_{mood.Name}", "friend", "", FriendFamily.Options(row, mood.FriendEye, mouth));
                yield return speaking with { OtherKeys = [$"{row["Name"]}_Full_{mood.Name}"] };
                if (mood.ClosedBeeMouth is not null)
                {
                    var closed = FriendFamily.Options(row, mood.FriendEye, row["Mouth"]);
                    yield return Picture(row, $"Half_{mood.Name}_Listening", "friend", "", closed);
                }
            }
        }
    }

    private static Dictionary<string, string> BeeOptions(Row row, Mood mood, string mouth) => new(BeeFamily.Options(row))
    {
        ["eyes"] = mood.BeeEyes.Length > 0 ? mood.BeeEyes : row["Eyes"],
        ["mouth"] = mouth,
        ["feelers"] = mood.Feelers,
        ["arm"] = mood.Arm,
        ["halo"] = "0",
    };

    /// <summary>The faces that bees and friends make; an empty name leaves that part as it always is.</summary>
    /// <param name="ClosedBeeMouth">For listening, in a mood that opens the mouth.</param>
    private sealed record Mood(
        string Name, string BeeEyes, string BeeMouth, string Feelers, string Arm, string FriendEye, string FriendMouth,
        string? ClosedBeeMouth = null);
}
