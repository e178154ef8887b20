namespace Amberlea.Dialogs;

/// <summary>What a dialog has to say. It's as high as it needs; where there is less room, the player can scroll it.</summary>
public sealed class BodyText : Component
{
    private const float BAR = 40;

    /// <summary>About six lines: fewer are tiresome to read, so the whole dialog gets smaller instead.</summary>
    private const float LEAST_HEIGHT = 260;

    private bool _isShort;

    /// <summary>Takes less room than the text needs, once.</summary>
    public void Shorten(float by)
    {
        var text = Object.Get<Label>()!;
        var (width, height) = (text.Rect.Width, Math.Max(LEAST_HEIGHT, text.Rect.Height - by));
        if (_isShort || height >= text.Rect.Height)
            return;

        _isShort = true;
        var place = Object.SiblingIndex;
        var view = Object.Parent!.AddScrollView("Scrolling", Layout.Centre(width, height));
        view.Object.SiblingIndex = place;
        view.AddScrollBar();
        view.Content.Object.Add(new LineLayout { IsColumn = true });
        view.Content.Object.Add(new SizeFitter { FitsWidth = false });
        Object.SetParent(view.Content.Object, keepPlace: false);
        text.Style = text.Style.At(0, 1) with { IsBalanced = false };
        text.Rect.Width = width - BAR;
    }
}
