namespace Amberlea.UI;

/// <summary>A button that finds its own text and picture.</summary>
public sealed class GenericButton : Button
{
    private Label? _buttonText;
    private Image? _buttonImage;

    public Label? ButtonText
    {
        get => _buttonText ??= Object.Find<Label>();
        init => _buttonText = value;
    }

    public Image? ButtonImage
    {
        get => _buttonImage ??= Object.Find<Image>();
        init => _buttonImage = value;
    }
}
