using Amberlea.Garden;

namespace Amberlea.App;

/// <summary>Binds looks that many screens share.</summary>
public static class GameCoreAssetInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Instance(new EntityStatusPanelColours());
        bindings.Instance(new ColorPalette(
            new(nameof(RarityType.Common), Color.Hex("#F0D3C0")),
            new(nameof(RarityType.Uncommon), Color.Hex("#A5CB4E")),
            new(nameof(RarityType.Rare), Color.Hex("#8FCDF6")),
            new(nameof(RarityType.Epic), Color.Hex("#FF9DB4")),
            new(nameof(RarityType.Legendary), Color.Hex("#FFD04A")))).Id("RarityColors");
    }
    public static void InstallBindings(Bindings bindings) => bindings.Instance(new ColorPalette(
        new(nameof(RarityType.Common), Palette.CREAM.Shade),
        new(nameof(RarityType.Uncommon), Palette.MOSS.Base),
        new(nameof(RarityType.Rare), Palette.SKY.Base),
        new(nameof(RarityType.Epic), Palette.ROSE.Base),
        new(nameof(RarityType.Legendary), Palette.SUN.Base))).Id("RarityColors");
}
