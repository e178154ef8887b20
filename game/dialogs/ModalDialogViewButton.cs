using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Dialogs;

/// <summary>A button of a dialog. Its text and its picture come with what the dialog says.</summary>
public sealed class ModalDialogViewButton : Button
{
    private const float ICON = 56;
    private const float GAP = 14;

    private LocalisedText _buttonText = null!;
    private AddressableImage _buttonImage = null!;
    private bool _refusesInRed;

    /// <summary>The one thing that the dialog wants the player to do.</summary>
    public static ModalDialogViewButton BuildPrimary(IPlaced parent) =>
        Build(parent, "Accept", ButtonStyle.Primary, Layout.Centre(350, 104));

    public static ModalDialogViewButton BuildSecondary(IPlaced parent) =>
        Build(parent, "Decline", ButtonStyle.Secondary, Layout.Centre(280, 88));

    public void SetLocalizedButtonText(string buttonKey) => _buttonText.SetKeyAndUpdate(buttonKey);

    /// <summary>Shows a picture beside the text; without an address all stays as it is.</summary>
    public void SetButtonSprite(string? spriteAddress)
    {
        if (!string.IsNullOrEmpty(spriteAddress))
            ShowSpriteAsync(spriteAddress).Forget();
    }

    /// <summary>Writes in red on the button if it refuses now.</summary>
    public void UpdateButtonTextColor()
    {
        _refusesInRed = !Interactable;
        ShowRefusal();
    }

    protected override void OnUsableChanged(bool usable)
    {
        base.OnUsableChanged(usable);
        if (!usable)
            ShowRefusal();
    }

    private static ModalDialogViewButton Build(IPlaced parent, string name, ButtonStyle style, Layout layout)
    {
        var face = parent.AddImage(name, style.Picture, layout);
        var button = face.Object.Add(new ModalDialogViewButton { Style = style, Face = face });
        button._buttonText = button.AddText(
            "Text", "", style.Text with { MinSize = style.Text.Size * 0.5f, LineHeight = 0.9f }, Layout.Fill(30, 6, 30, 14));
        button.Label = button._buttonText.Label;
        button._buttonImage = button.AddAddressableImage("Icon", Layout.Centre(ICON, ICON).Moved(0, 4));
        button._buttonImage.Object.Active = false;
        return button;
    }

    private void ShowRefusal()
    {
        if (_refusesInRed)
            _buttonText.SetColour(new Color(1, 0, 0));
    }

    private async Task ShowSpriteAsync(string address)
    {
        await _buttonImage.LoadSpriteAsync(address);
        _buttonImage.Object.Active = true;
        var text = _buttonText.Label!;
        text.Rect.OffsetMin += new Vector2(ICON + GAP, 0);
        _buttonImage.Rect.AnchoredPosition -= new Vector2((Math.Min(text.Rect.Width, text.Measure().X) + GAP) / 2, 0);
    }
}
