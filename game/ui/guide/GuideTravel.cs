using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Overworld;
using Amberlea.Shop;

namespace Amberlea.UI;

public enum GuideScene
{
    Garden,
    Hive,
    Overworld,
    Shop,
}

/// <summary>Where the guide sends the player for an item.</summary>
/// <param name="Place">A part of the hive, a place on the map or a pack of the shop.</param>
public sealed record GuideDestination(GuideScene Scene, string? Place = null);

/// <summary>Takes the player to where an item comes from.</summary>
public sealed class GuideTravel(
    GardenSceneController garden,
    HiveSceneController hive,
    OverworldSceneController map,
    ShopPanelSceneController shop,
    OpenPanels panels,
    MilestoneManager milestones,
    TooltipTravelController travel)
{
    /// <summary>The guide opens no world before its level does.</summary>
    public bool CanGoTo(GuideDestination destination) => destination.Scene switch
    {
        GuideScene.Hive => milestones.PlayerLevel >= MilestoneManager.LEVEL_HIVE_UNLOCKED,
        GuideScene.Overworld => milestones.PlayerLevel >= MilestoneManager.LEVEL_OVERWORLD_UNLOCKED,
        GuideScene.Garden or GuideScene.Shop => true,
    };

    /// <summary>Pans within the world that is open; another one is opened and told what she came for.</summary>
    public void GoTo(GuideDestination destination)
    {
        var (scene, place) = destination;
        if (scene == GuideScene.Shop)
        {
            shop.OpenMenuAsync(place is null ? null : new ID(place)).Forget();
            return;
        }

        SceneController world = scene == GuideScene.Hive ? hive : scene == GuideScene.Overworld ? map : garden;
        if (world == hive)
        {
            hive.VisitAsync(place).Forget();
        }
        else if (!world.IsLoaded)
        {
            travel.SetTravelDestination(world.SceneAssetID, place);
            world.LoadSceneAsync().Forget();
        }
        else if (world == map && map.TargetComponent.GetLocationToPan(place, out _))
        {
            map.VisitAsync(new(place!)).Forget();
        }
        else
        {
            panels.Close();
        }
    }
}
