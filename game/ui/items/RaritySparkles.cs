/*
 * Draws twinkling sparkles over an item, one more for each step of rarity. Build makes an image
 * for each of the five rarities, OnCreated switches them all off, and SetSparkleRarity switches on
 * the one that fits. Each image keeps its own time and works out the size and brightness of its
 * sparkles from it whenever it is drawn.
 */
using System.Numerics;

namespace Amberlea.UI;

/// <summary>Lets an item sparkle, the more the rarer it is.</summary>
public sealed class RaritySparkles : Component
{
    private Image _commonSparkles = null!;
    private Image _uncommonSparkles = null!;
    private Image _rareSparkles = null!;
    private Image _epicSparkles = null!;
    private Image _legendarySparkles = null!;
    /// <summary>
    /// Null until a rarity is first set, when there is nothing to switch off.
    /// </summary>
    private Image? _currentActiveSparkle;

    /// <summary>Adds sparkles to an item's slot, in front of what is there.</summary>
    public static RaritySparkles Build(IPlaced slot)
    {
        var panel = slot.AddPanel("Sparkles", Layout.Fill());
        var sparkles = panel.Add<RaritySparkles>();
        sparkles._commonSparkles = Add("Common", 1, "#FFFFFF");
        sparkles._uncommonSparkles = Add("Uncommon", 2, "#D3E86F");
        sparkles._rareSparkles = Add("Rare", 3, "#8FCDF6");
        sparkles._epicSparkles = Add("Epic", 4, "#FF9DB4");
        sparkles._legendarySparkles = Add("Legendary", 5, "#FFD04A");
        return sparkles;

        Image Add(string name, int count, string color) =>
            panel.AddPanel(name, Layout.Fill()).Add(new Twinkles(count) { Color = Color.Hex(color), TakesTaps = false });
    }

    public void SetSparkleRarity(RarityType sparkleRarity)
    {
        // Switching the old one off first keeps at most one lit. An unknown rarity throws after
        // this, which leaves none lit.
        if (_currentActiveSparkle is not null)
            _currentActiveSparkle.Enabled = false;

        _currentActiveSparkle = sparkleRarity switch
        {
            RarityType.Common => _commonSparkles,
            RarityType.Uncommon => _uncommonSparkles,
            RarityType.Rare => _rareSparkles,
            RarityType.Epic => _epicSparkles,
            RarityType.Legendary => _legendarySparkles,
            _ => throw new ArgumentOutOfRangeException(nameof(sparkleRarity), sparkleRarity, "There is no such rarity."),
        };
        _currentActiveSparkle.Enabled = true;
    }

    /// <summary>
    /// Reads the fields that Build fills only after adding the component, so it must not run before
    /// Build has set them.
    /// </summary>
    protected override void OnCreated()
    {
        foreach (var sparkles in new[] { _commonSparkles, _uncommonSparkles, _rareSparkles, _epicSparkles, _legendarySparkles })
            sparkles.Enabled = false;
    }

    /// <summary>Some sparkles about the edge of a slot that come and go one after the other.</summary>
    private sealed class Twinkles(int count) : Image
    {
        private const float PERIOD = 3.2f;

        /// <summary>Shares of the slot, the first ones for those that have few.</summary>
        private static readonly Vector2[] PLACES =
        [
            new(0.76f, 0.8f), new(0.2f, 0.66f), new(0.84f, 0.42f), new(0.32f, 0.88f), new(0.16f, 0.34f),
        ];

        private float _time;

        protected override void OnCreated() => Picture = Object.Runtime.Pictures.Find("particle-sparkle");

        /// <summary>
        /// Wrapping keeps the time below 3.2. The jump back can't be seen, as the sine ends where
        /// it began.
        /// </summary>
        protected override void OnFrame(float delta) => _time = (_time + delta) % PERIOD;

        protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
        {
            if (Picture is null)
                return;

            var rect = Rect.Rect;
            // The count indexes PLACES, so it may be 5 at most.
            for (var i = 0; i < count; i++)
            {
                // Spreads the sparkles evenly over the period: of two, one is brightest while the
                // other is faintest. The result runs from -1 to 1.
                var light = MathF.Sin(((_time / PERIOD) + (i / (float)count)) * MathF.Tau);
                // Between 0.09 and 0.23 of the slot's height.
                var size = rect.Height * (0.16f + (0.07f * light));
                // A place marks the sparkle's middle, so half its size is taken off to get the
                // corner.
                var at = rect.Min + (PLACES[i] * rect.Size) - new Vector2(size / 2);
                // The opacity swings between 0.4 and 1, times that of the image and of what holds
                // it, so a sparkle never vanishes by itself.
                list.Picture(Picture, new Rect(at.X, at.Y, size, size), place, Color.WithAlpha(Color.A * alpha * (0.7f + (0.3f * light))));
            }
        }
    }
}
