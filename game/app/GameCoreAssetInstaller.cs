using Amberlea.Garden;

namespace Amberlea.App;

/// <summary>Binds looks that many screens share.</summary>
public static class GameCoreAssetInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Instance(new EntityStatusPanelColours());
        bindings.Instance(new ColorPalette(
            new(nameof(RarityType.Common), Palette.CREAM.Shade),
            new(nameof(RarityType.Uncommon), Palette.MOSS.Base),
            new(nameof(RarityType.Rare), Palette.SKY.Base),
            new(nameof(RarityType.Epic), Palette.ROSE.Base),
            new(nameof(RarityType.Legendary), Palette.SUN.Base))).Id("RarityColors");
    }
}
