/*
 * Puts a whole reward dialog together by hand from pieces of the kit, with fixed words and
 * numbers. Fill adds the layers from back to front: the dimming, the halo, the comb, then the
 * dialog with its contents. Comb draws the honeycomb and the petals itself in Draw. Their scatter
 * comes from Chance, which depends on nothing but its argument, so repeated drawing gives the same
 * picture.
 */
using System.Numerics;
using Engine;

namespace Amberlea.Gallery;

/// <summary>A dialog as a whole: how the pieces of the kit belong together.</summary>
[Scene(KEY + "/Dialog")]
public sealed class DialogPage() : GalleryPage("A sweet thank-you!")
{
    protected override void Fill(Canvas canvas)
    {
        canvas.AddImage("Dim", Layout.Fill(), Color.Hex("#241C48").WithAlpha(0.74f));
        canvas.AddImage("Halo", "glow", Layout.Centre(2000, 1500)).Color = Color.Hex("#E07A2A");
        canvas.AddPanel("Comb", Layout.Centre(1770, 1320)).Add<Comb>();

        var dialog = canvas.AddImage("Dialog", "ui-dialog", Layout.Centre(930, 690).Moved(0, -14));
        dialog.AddImage("Friend", "FORESTFRIEND_001_Full", Layout.TopLeft(322, 322).Moved(28, -48)).KeepsShape = true;
        var shelf = dialog.AddImage("Shelf", Layout.TopStrip(165, 36).Moved(0, -360), Color.Hex("#FCE9C6"));
        shelf.AddImage("Upper line", Layout.TopStrip(4), Color.Hex("#EBC58A"));
        shelf.AddImage("Lower line", Layout.BottomStrip(4), Color.Hex("#EBC58A"));
        var items = shelf.AddPanel("Items", Layout.Fill());
        items.Add(new LineLayout { Spacing = 20, Align = new(0.5f) });
        foreach (var (item, amount) in new[] { ("ITEM_NECTAR", "+250"), ("ITEM_030", "x1"), ("ITEM_HC", "+5"), ("ITEM_001", "x12") })
            ButtonsPage.AddSlot(items, item, amount);

        dialog.AddLabel("Text", "“Your honey saved my tea party. Here, take these for the garden!”", TextStyle.Body with { LineHeight = 1.12f }, Layout.TopRight(510, 110).Moved(-60, -140));
        dialog.AddLabel("Friendship", "Friendship", TextStyle.Caption.At(0, 0.5f), Layout.TopLeft(150, 48).Moved(360, -248));
        var bar = dialog.AddProgress("Progress", Layout.TopLeft(360, 48).Moved(500, -248));
        // The bar and the text on it are set apart from each other; 0.7 and 7/10 have to be kept
        // in step.
        bar.Value = 0.7f;
        bar.AddLabel("Text", "7/10", TextStyle.Amount with { Size = 26, Edge = 5, EdgeColor = Color.Hex("#28654B") }, Layout.Fill(0, 0, 0, 4));

        AddTitle(dialog, "A sweet thank-you!", 660);
        dialog.AddButton("Visit", "Visit", ButtonStyle.Secondary, Layout.Bottom(255, 88).Moved(-185, 44));
        dialog.AddButton("Collect", "Collect", ButtonStyle.Primary, Layout.Bottom(340, 104).Moved(140, 36)).Open(KEY);
        dialog.AddButton("Close", "", ButtonStyle.Of("ui-round"), Layout.TopRight(88, 88).Moved(28, 28)).Open(KEY)
            .AddImage("Icon", "icon-close", Layout.Centre(64, 64).Moved(0, 3));
    }

    /// <summary>A honeycomb that glows out from behind the dialog, and petals that fall before it.</summary>
    private sealed class Comb : Graphic
    {
        protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
        {
            // Without the cell picture nothing is drawn at all, not even the petals, since they
            // come at the end of this method.
            if (Object.Runtime.Pictures.Find("ui-cell") is not { } cell)
                return;

            var rect = Rect.Rect;
            var honey = Color.Hex("#F9A02C");
            for (var row = -8; row <= 8; row++)
            {
                for (var column = -10; column <= 10; column++)
                {
                    // Odd rows are shifted by half a cell, so row 1, column 0 lies at (52.5, 91).
                    // Math.Abs matters because -3 % 2 is -1 in C# and would shift the rows above
                    // the middle the other way. The row height of 91 is about 105 * 0.866, which
                    // lets hexagons interlock.
                    var at = new Vector2((column + (Math.Abs(row) % 2 * 0.5f)) * 105, row * 91);
                    // Distance as a share of the ellipse that fits the rectangle: 0 in the middle,
                    // 1 on its edge. With a half height of 660, row 3 at column 0 gives 273 / 660
                    // = 0.41 and is left out behind the dialog, while row 4 gives 0.55 and is
                    // drawn.
                    var far = (at / (rect.Size / 2)).Length();
                    if (far is > 1 or < 0.45f)
                        continue;

                    // The 17 rows are fewer than 31, so no two cells share a number.
                    var chance = Chance((column * 31) + row);
                    // Cells shrink outwards, from about 102 at 0.45 to about 78 at the edge. Their
                    // alpha falls to 0 there too, and is capped at 0.8 near the dialog.
                    var size = 118 * (0.62f + (0.38f * (1.1f - far)));
                    list.Picture(cell, new Rect(rect.Centre + at - new Vector2(size / 2), new(size)), place, honey.WithAlpha(Math.Min(0.8f, (1 - far) * (0.5f + (1.2f * chance)))));
                }
            }

            DrawPetals(list, place);
        }

        private void DrawPetals(DrawList list, in Matrix3x2 place)
        {
            if (Object.Runtime.Pictures.Find("particle-petal") is not { } petal)
                return;

            ReadOnlySpan<string> colors = ["#FF9DB4", "#FFD9D6", "#FFD04A", "#BA98F2", "#8FCDF6"];
            for (var i = 0; i < 54; i++)
            {
                // With i below 54, the offsets of 0, 100, 200 and 300 keep the four series apart,
                // so place, size and turn do not depend on one another. Petals land within 750 to
                // the side and 500 up or down.
                var at = new Vector2((Chance(i) - 0.5f) * 1500, (Chance(i + 100) - 0.5f) * 1000);
                // Scaled and turned about its own middle first, then moved; turning after the move
                // would swing the petal round the centre of the comb.
                var turned = Matrix3x2.CreateScale(0.5f + (0.4f * Chance(i + 200))) * Matrix3x2.CreateRotation(Chance(i + 300) * MathF.Tau) * Matrix3x2.CreateTranslation(at);
                list.Picture(petal, turned * place, Color.Hex(colors[i % colors.Length]), petal.CanvasUnit());
            }
        }

        /// <summary>The same number for the same place, in no order that the eye finds.</summary>
        private static float Chance(int place) => MathF.Abs(MathF.Sin(place * 12.9898f) * 43758.547f) % 1;
    }
}
