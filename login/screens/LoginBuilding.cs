using Engine;
using Quillon.Keystrand.Localisation;

namespace Quillon.Gatewise.UI;

/// <summary>The two frames in which all sign-in screens stand.</summary>
internal static class LoginBuilding
{
    private const int SCREEN_ORDER = 800;
    private const int NOTICE_ORDER = 900;

    /// <summary>Adds a sheet of paper for one step of the way into the game. The title screen behind it makes room on the right.</summary>
    public static (Canvas Canvas, SceneObject Paper) AddLoginScreen(
        this Scene scene, string name, string titleKey, float width, float height)
    {
        const float MIDDLE = 0.72f;
        var canvas = scene.AddCanvas(name, SCREEN_ORDER);
        var paper = canvas.AddPaper(
            titleKey, new Layout(new(MIDDLE, 0.5f), new(MIDDLE, 0.5f), new(0.5f), new(0, -20), new(width, height)), 2 * (1 - MIDDLE));
        return (canvas, paper);
    }

    /// <summary>Adds a message over whatever is showing, with room for its buttons.</summary>
    public static (Canvas Canvas, SceneObject Paper, LocalisedText Message) AddNotice(
        this Scene scene, string name, string titleKey, string textKey = "")
    {
        var (canvas, paper) = scene.AddOverlay(name, titleKey, 900, 520, NOTICE_ORDER);
        paper.AddPanel("Bee", Layout.Left(190, 190).Moved(74, 34)).Add(new LoginBee { Skin = "BEE_EXPLORER_02" });
        return (canvas, paper, paper.AddText("Message", textKey,
            TextStyle.Body.At(0, 0.5f) with { Size = 34, MinSize = 22, LineHeight = 1.1f }, Layout.Fill(300, 100, 80, 170)));
    }

    /// <summary>Adds a sheet of paper in the middle, and dims what lies behind it.</summary>
    public static (Canvas Canvas, SceneObject Paper) AddOverlay(
        this Scene scene, string name, string titleKey, float width, float height, int sortOrder)
    {
        var canvas = scene.AddCanvas(name, sortOrder);
        canvas.AddImage("Dim", Layout.Fill(), Color.Hex("#241C48").WithAlpha(0.74f));
        return (canvas, canvas.AddPaper(titleKey, Layout.Centre(width, height), 1));
    }

    /// <param name="room">How much of the screen's width it may take.</param>
    private static SceneObject AddPaper(this Canvas canvas, string titleKey, Layout layout, float room)
    {
        var paper = canvas.AddImage("Paper", "ui-dialog", layout);
        paper.AddRibbon(titleKey, Math.Min(720, layout.SizeDelta.X - 120));
        canvas.Object.Add(new PaperEntrance { Paper = paper, Room = room });
        return paper.Object;
    }

    /// <summary>Lets the paper come in with a little bounce, and makes it smaller on narrow screens.</summary>
    private sealed class PaperEntrance : Component
    {
        private const float MARGIN = 44;

        public required Image Paper { get; init; }

        public required float Room { get; init; }

        protected override void OnCreated() => Paper.Transform.LocalScale = new(0.86f, 0.86f, 1);

        protected override void OnResized()
        {
            var room = (((UiRect)Transform).Rect.Width * Room) - (2 * MARGIN);
            Tweens.Kill(Paper);
            Paper.ScaleTo(Math.Min(1, room / Paper.Rect.SizeDelta.X), 0.3, Ease.OutBack);
        }
    }
}
