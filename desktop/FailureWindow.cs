using System.Runtime.CompilerServices;
using Amberlea.UI;
using Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>Tells why the game can't start, in its own window: many Linux systems have no message box.</summary>
internal sealed class FailureWindow(string reason, string folder) : GameWindow(Options.Read(["--gallery"]), folder)
{
    /// <summary>Waits until it has been read. Where no window opens either, nothing happens.</summary>
    public static void Show(string reason)
    {
        var folder = Directory.CreateTempSubdirectory("amberlea-");
        try
        {
            ContextsToDelete(null).Clear();
            using var window = new FailureWindow(reason, folder.FullName);
            window.Run();
        }
        catch (Exception exception)
        {
            Console.Error.WriteLine($"No window can tell this. {exception.Message}");
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Reads no file: that may be what is wrong.</summary>
    protected override BuildSettings ReadBuild() => new();

    protected override Start Open(BuildSettings build)
    {
        const string KEY = "Failure";
        Runtime.Scenes.Register(KEY, () => new Notice(reason, Exit));
        return new(Runtime.Scenes.Load(KEY));
    }

    /// <summary>
    /// The framework leaves a closed window's graphics context to the next window's loop. By then it's gone with the connection to the
    /// screen, and deleting it would crash.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.StaticField, Name = "_disposeContexts")]
    private static extern ref List<nint> ContextsToDelete(GraphicsDevice? framework);

    private sealed class Notice(string reason, Action close) : SceneDescription
    {
        public override void Build(Scene scene)
        {
            scene.Add("Camera").Add(new Camera());
            var canvas = scene.AddCanvas("Canvas");
            canvas.AddImage("Meadow", Layout.Fill(), Palette.MEADOW_FAR);
            var paper = canvas.AddImage("Paper", "ui-dialog", Layout.Centre(1200, 620));
            var style = TextStyle.Body.At(0.5f, 0.5f) with { Size = 34, MinSize = 18 };
            paper.AddLabel("Reason", reason, style, Layout.Fill(100, 100, 100, 180));
            paper.AddButton("Close", "Okay", ButtonStyle.Primary, Layout.Bottom(340, 108).Moved(0, 66)).OnClicked += close;
        }
    }
}
