/*
 * Shows the input widgets and progress bars in three cards: settings fill the left half, text
 * fields the upper right quarter and progress the lower right. Nothing listens to the widgets; the
 * values set here are only what they start with.
 */
namespace Amberlea.Gallery;

[Scene(KEY + "/Fields")]
public sealed class FieldsPage() : GalleryPage("Fields")
{
    protected override void Fill(SceneObject paper)
    {
        var settings = AddCard(paper, "Settings", 0, 0, 0.5f, 1);
        settings.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 20, Padding = new(0, 10) });
        // AddRow returns the row itself, so the control becomes a child of the row and sits beside
        // its label.
        AddRow(settings, "Music").AddSlider("Slider", Layout.Right(430, 80)).Value = 0.7f;
        AddRow(settings, "Sounds").AddSlider("Slider", Layout.Right(430, 80)).Value = 0.2f;
        AddRow(settings, "Notifications").AddToggle("Toggle", Layout.Right(0, 0)).IsChecked = true;
        // Left as it is created, next to one that is checked by hand.
        AddRow(settings, "Vibration").AddToggle("Toggle", Layout.Right(0, 0));
        AddRow(settings, "Language").AddDropdown("Dropdown", Layout.Right(430, 84), "English", "Deutsch", "Français", "Español", "Italiano",
            "Português", "Nederlands", "Svenska");

        var writing = AddCard(paper, "Writing", 0.5f, 0.5f, 1, 1);
        writing.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 22 });
        writing.AddTextField("Name", "What is your hive called?", Layout.Top(0, 88)).Text = "Honeymoor";
        var password = writing.AddTextField("Password", "Password", Layout.Top(0, 88));
        password.IsPassword = true;

        var progress = AddCard(paper, "Progress", 0.5f, 0, 1, 0.5f);
        progress.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 22, Padding = new(0, 6) });
        // The 1 becomes a float like its neighbours. The shares give the texts 0.5/10, 7/10 and
        // 10/10, since the format drops a decimal that is zero.
        foreach (var share in new[] { 0.05f, 0.7f, 1 })
        {
            var bar = progress.AddProgress($"{share:P0}", Layout.Top(0, 48));
            bar.Value = share;
            bar.AddLabel(
                "Text",
                $"{share * 10:0.#}/10",
                TextStyle.Amount with { Size = 26, Edge = 5, EdgeColor = Palette.LEAF.Rim },
                Layout.Fill(0, 0, 0, 4));
        }
    }

    /// <summary>
    /// The name serves both as the name of the row object and as the text of its label.
    /// </summary>
    private static SceneObject AddRow(IPlaced parent, string name)
    {
        var row = parent.AddPanel(name, Layout.Top(0, 92));
        row.AddLabel("Name", name, TextStyle.Body.At(0, 0.5f));
        return row;
    }
}
