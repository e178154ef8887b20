using Engine;
using Quillon.Keystrand.Localisation;

namespace Quillon.Gatewise.UI;

/// <summary>The two frames in which all sign-in screens stand.</summary>
internal static class LoginBuilding
{
    private const int SCREEN_ORDER = 800;
    private const int NOTICE_ORDER = 900;

    /// <summary>Adds a sheet of paper for one step of the way into the game. The title screen behind it makes room on the right.</summary>
    public static (Canvas Canvas, SceneObject Paper) AddLoginScreen(this Scene scene, string name, string titleKey, float width, float height)
    {
        var canvas = scene.AddCanvas(name, SCREEN_ORDER);
        var paper = canvas.AddPaper(titleKey, new Layout(new(0.72f, 0.5f), new(0.72f, 0.5f), new(0.5f), new(0, -20), new(width, height)));
        return (canvas, paper);
    }

    /// <summary>Adds a message over whatever is showing, with room for its buttons.</summary>
    public static (Canvas Canvas, SceneObject Paper, LocalisedText Message) AddNotice(this Scene scene, string name, string titleKey, string textKey = "")
    {
        var (canvas, paper) = scene.AddOverlay(name, titleKey, 900, 520, NOTICE_ORDER);
        return (canvas, paper, paper.AddText("Message", textKey, TextStyle.Body.At(0.5f, 0.5f) with { Size = 34, MinSize = 22, LineHeight = 1.1f }, Layout.Fill(80, 100, 80, 170)));
    }

    /// <summary>Adds a sheet of paper in the middle, and dims what lies behind it.</summary>
    public static (Canvas Canvas, SceneObject Paper) AddOverlay(this Scene scene, string name, string titleKey, float width, float height, int sortOrder)
    {
        var canvas = scene.AddCanvas(name, sortOrder);
        canvas.AddImage("Dim", Layout.Fill(), Color.Hex("#241C48").WithAlpha(0.74f));
        return (canvas, canvas.AddPaper(titleKey, Layout.Centre(width, height)));
    }

    private static SceneObject AddPaper(this Canvas canvas, string titleKey, Layout layout)
    {
        var paper = canvas.AddImage("Paper", "ui-dialog", layout).Object;
        paper.AddRibbon(titleKey, Math.Min(720, layout.SizeDelta.X - 120));
        paper.Add<PaperEntrance>();
        return paper;
    }

    /// <summary>Lets the paper come in with a little bounce.</summary>
    private sealed class PaperEntrance : Component
    {
        protected override void OnStart()
        {
            Transform.LocalScale = new(0.86f, 0.86f, 1);
            this.ScaleTo(1, 0.3, Ease.OutBack);
        }
    }
}
