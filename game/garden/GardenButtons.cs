using System.Numerics;
using Amberlea.Recipes;

namespace Amberlea.Garden;

/// <summary>The buttons in the garden's corner: they show the hive or the whole garden, and open the book of recipes.</summary>
public sealed class GardenButtons : Component
{
    private const float DURATION = 0.5f;
    private const float NEAR = 0.4f;

    private static readonly ID STATION_RESEARCH = new("STATION_RESEARCH");

    [Inject] private readonly CameraController _cameraController = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly WorkshopRecipeBookSceneController _workshopRecipeBookSceneController = null!;

    /// <param name="hive">The middle of the hive.</param>
    /// <param name="garden">The middle of the garden.</param>
    public static GardenButtons Build(Canvas canvas, Vector2 hive, Vector2 garden)
    {
        var panel = canvas.AddPanel("Buttons", Layout.BottomRight(128, 440).Moved(-24, 24));
        var buttons = panel.Add<GardenButtons>();
        Add("Hive", "icon-hive", Layout.Bottom(0, 0), () => buttons.Show(hive, NEAR, "event:/SFX/BasicUI/Zoom_In_Generic"));
        Add("Garden", "icon-search", Layout.Centre(0, 0), () => buttons.Show(garden, float.MaxValue, "event:/SFX/BasicUI/Zoom_Out_Generic"));
        Add("Recipes", "icon-recipes", Layout.Top(0, 0), buttons.OpenRecipes);
        return buttons;

        void Add(string name, string icon, Layout layout, Action act)
        {
            var button = panel.AddButton(name, "", ButtonStyle.Of("ui-round"), layout);
            button.AddImage("Icon", icon, Layout.Centre(0, 0));
            button.OnClicked += act;
        }
    }

    private void Show(Vector2 place, float zoom, string sound)
    {
        _audioController.FireAndForget(sound);
        _cameraController.InterruptAutoSequence(nameof(GardenButtons));
        _cameraController.AutoPanZoomSequence(place, zoom, DURATION, Ease.InOutQuad, nameof(GardenButtons));
    }

    private void OpenRecipes()
    {
        _audioController.FireAndForget("event:/SFX/HiveScene/Menu_Open_ResearchStation");
        _workshopRecipeBookSceneController.OpenMenuAsync(STATION_RESEARCH).Forget();
    }
}
