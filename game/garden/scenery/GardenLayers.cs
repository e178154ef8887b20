namespace Amberlea.Garden;

/// <summary>The garden's sorting layers, the hindmost first.</summary>
public static class GardenLayers
{
    public const int MEADOW = 0;
    public const int WOOD_SHADOWS = 1;
    public const int WOOD = 2;
    public const int VEIL = 3;
    public const int GROUND = 4;
    public const int SHADOWS = 5;
    public const int THINGS = 6;
    public const int EFFECTS = 7;
    public const int MARKERS = 8;
    public const int LIGHT = 9;

    // Orders within the ground, above the grass.
    public const int MOUND_ORDER = 4;
    public const int BASE_GRID_ORDER = 5;

    /// <summary>The z that puts a picture just in front of its thing, and still behind the next row.</summary>
    public const float OVERLAY_DEPTH = -0.00005f;
}
