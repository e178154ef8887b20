/*
 * Shows a friend's note with two answers: continue, which only closes it, and visit, which also
 * moves the map to the friend. BuildPanel makes the parts, and BuildDialog fills them, so it must
 * run second. The friend's ID is read from the dialog's TargetID and kept by the visit button's
 * handler.
 */
using Amberlea.Overworld;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Dialogs;

/// <summary>A note that a forest friend has left. It lies there at once, and is taken away with the others' slide.</summary>
public sealed class ForestFriendModalDialogView : MellixModalDialogView
{
    private const float VISIT_PAN_SECONDS = 2;

    [Inject] private readonly OverworldSceneController _map = null!;

    private LocalisedText _forestFriendText = null!;
    private LocalisedText _noteText = null!;
    private AddressableImage _forestFriendImage = null!;
    private ModalDialogViewButton _continueButton = null!;
    private ModalDialogViewButton _visitFriendButton = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        // Checked before anything is filled in: without an ID there is nobody to visit, and the
        // exception stops the build.
        var friend = new ID(modalDialog.TargetID ?? throw new ArgumentException("A note needs its friend's ID.", nameof(modalDialog)));
        _forestFriendText.SetKeyAndUpdate(modalDialog.TitleKey);
        _noteText.SetKeyAndUpdate(modalDialog.BodyKey);
        _forestFriendImage.LoadSpriteAsyncVoid(
            modalDialog.ImagePath ?? throw new ArgumentException("A note needs its friend's picture.", nameof(modalDialog)));
        CloseWith(_continueButton, "CONTINUE");
        _visitFriendButton.SetLocalizedButtonText("VISIT");
        // Wired by hand, not with CloseWith as the other button is, because this answer has to
        // start the escort as well.
        _visitFriendButton.OnClicked += () => Visit(friend);
        ShowAtOnce();
    }

    protected override void BuildPanel(Image panel)
    {
        _forestFriendText = panel.AddRibbon();
        (var place, _noteText) = panel.AddSpeaker();
        _forestFriendImage = place.Add(new AddressableImage { KeepsShape = true });
        var buttons = panel.AddButtonRow();
        _visitFriendButton = ModalDialogViewButton.BuildSecondary(buttons);
        _continueButton = ModalDialogViewButton.BuildPrimary(buttons);
    }

    /// <summary>The answer comes first: a dialog whose screen goes would be shown again on the map.</summary>
    private void Visit(ID friend)
    {
        // Switched off first, so that a second press can't give another result or start a second
        // escort.
        _visitFriendButton.Interactable = false;
        SetResult(ModalDialogResultType.ACCEPTED);
        // Not awaited: the map carries on by itself once the result is given.
        _map.EscortAsync(friend, VISIT_PAN_SECONDS).Forget();
    }
}

public sealed class ForestFriendModalDialogSceneController() : ModalDialogSceneController("ForestFriendModalDialog");

[Scene("ForestFriendModalDialog")]
public sealed class ForestFriendModalDialogScene() : DialogScene<ForestFriendModalDialogView>(980);
