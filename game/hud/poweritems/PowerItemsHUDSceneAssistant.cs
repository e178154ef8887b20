namespace Amberlea.HUD;

/// <summary>The strip from which power items are dragged into the world.</summary>
public sealed class PowerItemsHUDSceneAssistant : HUDSceneAssistant
{
    public static readonly ID WATER_ITEM_ID = new("ITEM_001");
    public static readonly ID HURRY_PLANTS_ITEM_ID = new("ITEM_HURRY_PLANTS");
    public static readonly ID FAST_NECTAR_ITEM_ID = new("ITEM_FAST_NECTAR");
    public static readonly ID PICKAXE_ITEM_ID = new("ITEM_034");
    public static readonly ID AXE_ITEM_ID = new("ITEM_036");
    public static readonly ID SHEARS_ITEM_ID = new("ITEM_035");
    public static readonly ID HURRY_EXPEDITIONS_ITEM_ID = new("ITEM_HURRY_EXPEDITIONS");

    // TODO: the slots
    protected override void Build(SceneObject holder)
    {
    }
}

[Scene("PowerItemsHUDScene")]
public sealed class PowerItemsHUDScene : HUDScene<PowerItemsHUDSceneAssistant>;
