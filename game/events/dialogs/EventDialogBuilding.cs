namespace Amberlea.Events;

/// <summary>What the events' dialogs and panels have in common.</summary>
public static class EventDialogBuilding
{
    /// <summary>Adds a row of empty cells for pictures.</summary>
    public static AddressableImage[] AddPictureSlots(this IPlaced parent, string name, int count, float size, Layout layout)
    {
        var row = parent.AddPanel(name, layout);
        row.Add(new LineLayout { Spacing = 24, Align = new(0.5f) });
        return
        [
            .. Enumerable.Range(0, count).Select(_ => row.AddImage("Slot", "ui-slot", Layout.Centre(size, size))
                .AddAddressableImage("Picture", Layout.Centre(size * 0.72f, size * 0.72f).Moved(0, 4))),
        ];
    }

    /// <summary>Fades a picture into each image; into none, if there are too few for all.</summary>
    public static void FadeInAll(this IReadOnlyList<AddressableImage> images, IReadOnlyList<string> keys, string suffix = "")
    {
        if (keys.Count < images.Count)
            return;

        foreach (var (image, key) in images.Zip(keys))
            image.FadeInAsync(key + suffix, seconds: 1).Forget();
    }

    public static async Task FadeInAsync(this AddressableImage image, string key, double seconds)
    {
        image.Alpha = 0;
        await image.LoadSpriteAsync(key);
        image.FadeTo(1, seconds, Ease.OutCubic);
    }
}
