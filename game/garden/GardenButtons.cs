using System.Numerics;
using Amberlea.CameraControl;
using Amberlea.Items.ItemTypes;
using Amberlea.Preproduction.UI;
using Engine;

namespace Amberlea.Garden;

/// <summary>The buttons in the garden's corner: they show the hive or the whole garden, and open the book of recipes.</summary>
public sealed class GardenButtons : Component
{
    private const float DURATION = 0.5f;

    private static readonly ID STATION_RESEARCH = new("STATION_RESEARCH");

    private CameraController _cameraController = null!;
    private WorkshopRecipeBookSceneController _workshopRecipeBookSceneController = null!;

    /// <param name="hive">Where the hive is seen best, and how near.</param>
    /// <param name="garden">The middle of the garden.</param>
    public static GardenButtons Build(Canvas canvas, (Vector2 Place, float Zoom) hive, Vector2 garden)
    {
        var panel = canvas.AddPanel("Buttons", Layout.BottomRight(128, 440).Moved(-24, 24));
        var buttons = panel.Add<GardenButtons>();
        Add("Hive", "icon-hive", Layout.Bottom(0, 0), () => buttons.Show(hive.Place, hive.Zoom));
        Add("Recipes", "icon-book", Layout.Top(0, 0), () => buttons._workshopRecipeBookSceneController.OpenMenuAsync(STATION_RESEARCH).Forget());
        Add("Garden", "icon-search", Layout.Centre(0, 0), () => buttons.Show(garden, float.MaxValue));
        return buttons;

        void Add(string name, string icon, Layout layout, Action act)
        {
            var button = panel.AddButton(name, "", ButtonStyle.Of("ui-round"), layout);
            button.AddImage("Icon", icon, Layout.Centre(0, 0));
            button.OnClicked += act;
        }
    }

    [Inject]
    public void Init(CameraController cameraController, WorkshopRecipeBookSceneController workshopRecipeBookSceneController) =>
        (_cameraController, _workshopRecipeBookSceneController) = (cameraController, workshopRecipeBookSceneController);

    private void Show(Vector2 place, float zoom)
    {
        _cameraController.InterruptAutoSequence(nameof(GardenButtons));
        _cameraController.AutoPanZoomSequence(place, zoom, DURATION, Ease.InOutQuad, nameof(GardenButtons));
    }
}
