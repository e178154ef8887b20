namespace Amberlea.Hive;

/// <summary>The hive's sorting layers, the hindmost first.</summary>
public static class HiveLayers
{
    public const int ROOM = 0;
    public const int SHADOWS = 1;
    public const int THINGS = 2;
    public const int TABLE = 3;
    public const int ITEMS = 4;
    public const int COVER = 5;
    public const int FIGURES = 6;
    public const int MARKERS = 7;
    public const int IN_HAND = 8;
}
