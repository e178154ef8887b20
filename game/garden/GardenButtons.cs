using System.Numerics;
using Amberlea.CameraControl;
using Engine;

namespace Amberlea.Garden;

/// <summary>The buttons in the garden's corner: they show the hive, or the whole garden.</summary>
public sealed class GardenButtons : Component
{
    private const float DURATION = 0.5f;

    private CameraController _cameraController = null!;

    /// <param name="hive">Where the hive is seen best, and how near.</param>
    /// <param name="garden">The middle of the garden.</param>
    public static GardenButtons Build(Canvas canvas, (Vector2 Place, float Zoom) hive, Vector2 garden)
    {
        var panel = canvas.AddPanel("Buttons", Layout.BottomRight(128, 290).Moved(-24, 24));
        var buttons = panel.Add<GardenButtons>();
        Add("Hive", "icon-hive", Layout.Bottom(0, 0), () => buttons.Show(hive.Place, hive.Zoom));
        Add("Garden", "icon-search", Layout.Top(0, 0), () => buttons.Show(garden, float.MaxValue));
        return buttons;

        void Add(string name, string icon, Layout layout, Action act)
        {
            var button = panel.AddButton(name, "", ButtonStyle.Of("ui-round"), layout);
            button.AddImage("Icon", icon, Layout.Centre(0, 0));
            button.OnClicked += act;
        }
    }

    [Inject]
    public void Init(CameraController cameraController) => _cameraController = cameraController;

    private void Show(Vector2 place, float zoom)
    {
        _cameraController.InterruptAutoSequence(nameof(GardenButtons));
        _cameraController.AutoPanZoomSequence(place, zoom, DURATION, Ease.InOutQuad, nameof(GardenButtons));
    }
}
