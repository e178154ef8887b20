/*
 * Plays the sounds of the audio bank at a tap. Fill sorts the events by path and splits them into
 * loops and single effects, with a list of buttons for each. A loop's button starts and stops an
 * instance that it keeps, while an effect's button plays and forgets.
 */
namespace Amberlea.Gallery;

[Scene(KEY + "/Sounds")]
public sealed class SoundsPage() : GalleryPage("Sounds")
{
    protected override void Fill(SceneObject paper)
    {
        var audio = paper.Runtime.Audio;
        // A lookup keeps the sorted order within each half and gives an empty sequence for a
        // missing key, so a bank without loops just leaves that list empty.
        var events = audio.Bank.Events.Values.OrderBy(e => e.Path, StringComparer.Ordinal).ToLookup(e => e.IsLoop);
        var loops = AddList(AddCard(paper, "Go on until tapped again", 0, 0, 0.3f, 1), 1);
        foreach (var loop in events[true])
        {
            // Declared inside the loop, so each button's handler captures a variable of its own
            // and several loops can play at once.
            SoundInstance? playing = null;
            AddSound(loops, loop.Path, 2).OnClicked += () =>
            {
                // Fails for null and also for an instance that has ended by itself; in both cases
                // the tap starts a new one.
                if (playing is { IsPlaying: true })
                {
                    playing.Stop();
                    playing = null;
                    return;
                }

                audio.Create(loop.Path, out playing);
                playing.Start();
            };
        }

        var effects = AddList(AddCard(paper, "Heard once", 0.3f, 0, 1, 1), 3);
        foreach (var effect in events[false])
            AddSound(effects, effect.Path, 1).OnClicked += () => audio.PlayOnce(effect.Path);
    }

    private static ScrollView AddList(SceneObject card, int columns)
    {
        var list = card.AddScrollView("List", Layout.Fill());
        list.Content.Object.Add(new GridLayout { CellSize = new(324, 84), Spacing = new(12), Columns = columns, Align = new(0, 1) });
        list.Content.Object.Add(new SizeFitter { FitsWidth = false });
        list.AddScrollBar();
        return list;
    }

    /// <summary>
    /// Labels the button with the last parts of the path: "a/b/c_d" with 2 words becomes "b c d".
    /// The path must have at least that many parts, or the range throws.
    /// </summary>
    private static Button AddSound(ScrollView list, string path, int words) =>
        list.Content.AddButton(
            path, string.Join(' ', path.Split('/')[^words..]).Replace('_', ' '), ButtonStyle.Secondary, Layout.Centre(0, 0));
}
