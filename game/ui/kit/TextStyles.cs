namespace Amberlea.UI;

/// <summary>The game's text styles beyond the engine's. A new size gets a name here.</summary>
public static class TextStyles
{
    private static readonly TextStyle GIANT = TextStyle.Title with { Size = 170, Edge = 18 };
    private static readonly TextStyle DISPLAY = TextStyle.Title with { Size = 110, Edge = 16 };
    private static readonly TextStyle BANNER = TextStyle.Title with { Size = 72, Edge = 9 };
    private static readonly TextStyle NAME = TextStyle.Heading with { Size = 46 };
    private static readonly TextStyle SUBHEADING = TextStyle.Heading with { Size = 32 };
    private static readonly TextStyle SPEECH = TextStyle.Body with { Size = 41 };
    private static readonly TextStyle NOTICE = TextStyle.Body.At(0.5f, 0.5f) with { Size = 36, LineHeight = 1.16f, IsBalanced = true };
    private static readonly TextStyle NOTE = TextStyle.Body with { Size = 27 };
    private static readonly TextStyle DETAIL = TextStyle.Counter with { Size = 28 };
    private static readonly TextStyle AMOUNT_LARGE = TextStyle.Amount with { Size = 42, Edge = 8 };
    private static readonly TextStyle OUTLINED = TextStyle.Amount with { Size = 34 };
    private static readonly TextStyle BADGE = TextStyle.Amount with { Size = 26, Edge = 0 };
    private static readonly TextStyle IN_WORLD = TextStyle.Amount with { Size = 64, Edge = 12 };

    extension(TextStyle)
    {
        /// <summary>One number that is the whole message.</summary>
        public static TextStyle Giant => GIANT;

        /// <summary>A few white words that fill the screen.</summary>
        public static TextStyle Display => DISPLAY;

        /// <summary>Large and white, between a title and the display size.</summary>
        public static TextStyle Banner => BANNER;

        /// <summary>Whom or what a page is about.</summary>
        public static TextStyle Name => NAME;

        public static TextStyle Subheading => SUBHEADING;

        /// <summary>What somebody says.</summary>
        public static TextStyle Speech => SPEECH;

        /// <summary>A sentence alone on an empty page.</summary>
        public static TextStyle Notice => NOTICE;

        /// <summary>Running text on a small card; the least size that a HUD may use.</summary>
        public static TextStyle Note => NOTE;

        /// <summary>A number or a word beside an icon.</summary>
        public static TextStyle Detail => DETAIL;

        public static TextStyle AmountLarge => AMOUNT_LARGE;

        /// <summary>White words that can be read over anything.</summary>
        public static TextStyle Outlined => OUTLINED;

        /// <summary>White without a rim, on a badge or a tag.</summary>
        public static TextStyle Badge => BADGE;

        /// <summary>Floats over a thing, on a canvas in the world.</summary>
        public static TextStyle InWorld => IN_WORLD;
    }

    /// <summary>Shrinks where it doesn't fit.</summary>
    public static TextStyle Fitted(this TextStyle style) => style with { MinSize = style.Size * 0.55f };

    /// <summary>Its lines are about equally long, so that no word stands alone in the last one.</summary>
    public static TextStyle Balanced(this TextStyle style) => style with { IsBalanced = true };

    /// <summary>Never breaks, and shrinks where it doesn't fit.</summary>
    public static TextStyle OneLine(this TextStyle style) => style.Fitted() with { Wraps = false };

    public static TextStyle Rimmed(this TextStyle style, Color edge) => style with { EdgeColor = edge };
}
