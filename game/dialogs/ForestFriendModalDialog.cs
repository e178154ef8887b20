using Quillon.Keystrand.Localisation;

namespace Amberlea.Dialogs;

/// <summary>A note that a forest friend has left. It lies there at once, and is taken away with the others' slide.</summary>
public sealed class ForestFriendModalDialogView : MellixModalDialogView
{
    private LocalisedText _forestFriendText = null!;
    private LocalisedText _noteText = null!;
    private AddressableImage _forestFriendImage = null!;
    private ModalDialogViewButton _continueButton = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        _forestFriendText.SetKeyAndUpdate(modalDialog.TitleKey);
        _noteText.SetKeyAndUpdate(modalDialog.BodyKey);
        _forestFriendImage.LoadSpriteAsyncVoid(modalDialog.ImagePath ?? throw new ArgumentException("A note needs its friend's picture.", nameof(modalDialog)));
        CloseWith(_continueButton, "CONTINUE");
        FitIntoScreen();
    }

    protected override void BuildPanel(Image panel)
    {
        _forestFriendText = panel.AddRibbon();
        (var place, _noteText) = panel.AddSpeaker();
        _forestFriendImage = place.Add(new AddressableImage { KeepsShape = true });
        _continueButton = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }
}

public sealed class ForestFriendModalDialogSceneController : ModalDialogSceneController
{
    public override string SceneAssetID => "ForestFriendModalDialog";
}

[Scene("ForestFriendModalDialog")]
public sealed class ForestFriendModalDialogScene() : DialogScene<ForestFriendModalDialogView>(980);
