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
    public const int MARKERS = 7;
    public const int LIGHT = 8;
}
