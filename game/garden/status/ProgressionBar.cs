using System.Numerics;

namespace Amberlea.Garden;

/// <summary>How far an entity has come: its icon, and a coloured bar with a count or a countdown on it.</summary>
public sealed class ProgressionBar : Component
{
    private const float BAR_HEIGHT = 52;

    private Group _group = null!;
    private AddressableImage _iconImage = null!;
    private Image _fillImage = null!;
    private Slider _slider = null!;
    private Label _progressText = null!;

    /// <param name="layout">The icon is as high as this, and lies over the bar's left end.</param>
    public static ProgressionBar Build(IPlaced parent, Layout layout)
    {
        var iconSize = layout.SizeDelta.Y;
        var bar = parent.AddPanel("Progress", layout).Add<ProgressionBar>();
        bar._group = bar.Object.Add(new Group { Alpha = 0, TakesTaps = false });

        var strip = new Layout(new(0, 0.5f), new(1, 0.5f), new(0.5f), new(iconSize * 0.35f, 0), new(-iconSize * 0.7f, BAR_HEIGHT));
        var track = bar.AddImage("Track", "ui-progress", strip);
        bar._fillImage = track.AddImage("Fill", "status-bar-fill", Layout.Fill(5, 5, 5, 7));
        bar._slider = track.Object.Add(new Slider { Fill = bar._fillImage });
        bar._progressText = track.AddLabel("Text", "", TextStyle.Counter.OneLine(), Layout.Fill(28, 0, 12, 3));

        var socket = bar.AddImage("Socket", "ui-round", Layout.Left(iconSize, iconSize));
        bar._iconImage = socket.AddAddressableImage("Icon", Layout.Fill(iconSize * 0.17f) with { Position = new Vector2(0, 2) });
        return bar;
    }

    /// <summary>The bar is hidden until the icon has loaded.</summary>
    public void RebuildProgressBar(string iconSpriteAddress, Color fillColour)
    {
        DisableAllElements();
        SetIconImage(iconSpriteAddress);
        SetProgressBarColour(fillColour);
    }

    public void SetIconImage(string key) => LoadIconAsync(key).Forget();

    public void SetProgressBarColour(Color colour) => _fillImage.Color = colour;

    public void UpdateProgressBarAmount(float value) => _slider.Value = value;

    public void UpdateProgressBarText(string text) => _progressText.Text = text;

    public void DisableAllElements() => _group.Alpha = 0;

    public void EnableAllElements() => _group.Alpha = 1;

    private async Task LoadIconAsync(string key)
    {
        await _iconImage.LoadSpriteAsync(key);
        EnableAllElements();
    }
}
