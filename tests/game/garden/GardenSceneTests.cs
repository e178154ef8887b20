using System.Numerics;
using Amberlea.Core;
using Amberlea.Garden;
using Engine;

namespace Amberlea.Tests.Garden;

public class GardenSceneTests
{
    [Fact]
    public void Its_pictures_fit_into_a_small_graphics_card_and_so_does_a_garden_with_every_kind_in_it()
    {
        using var game = HeadlessGame.New();
        var pages = new HashSet<PicturePage>();
        game.Get<CameraController>().ZoomByScalar(10);
        game.Until(() =>
        {
            foreach (var piece in game.Runtime.Drawing.Draw().Pieces)
                if (piece.Sheet is PicturePage page)
                    pages.Add(page);
            return game.Runtime.Clock.GameSeconds > 20;
        }, "the whole garden");
        Assert.Contains(game.Runtime.Pictures.Find("HIVE_0").Page, pages);
        Assert.InRange(Megabytes(pages), 1, 64);

        pages.UnionWith(PictureIndex.Read(Path.Combine(ContentFolder.Find(), "pictures")).Pictures
            .Where(p => new[] { "FLOWER_", "TREE_", "DECORATION_" }.Any(p.Key.StartsWith)).Select(p => p.Value.Page));
        Assert.InRange(Megabytes(pages), 1, 128);

        static double Megabytes(IEnumerable<PicturePage> pages) => pages.Sum(p => 4.0 / 3 * 4 * p.Width * p.Height) / (1 << 20);
    }
}
