/*
 * Fills a panel with a title, an optional picture, a text and one or two buttons, the first of
 * which accepts and the second declines. BuildPanel makes both buttons, and BuildDialog decides
 * which of them plays which part before it gives them labels and results. Sounds mark the opening
 * and the end.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Dialogs;

/// <summary>Shows a message, or asks a question that is answered with one of two buttons.</summary>
public class GenericModalDialogView : MellixModalDialogView
{
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    private LocalisedText _titleText = null!;
    private LocalisedText _bodyText = null!;
    private AddressableImage _image = null!;
    private ModalDialogViewButton _acceptButton = null!;
    private ModalDialogViewButton _declineButton = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        // Some of these texts come from a server: they are shown as they are, and never filled in like a format.
        _titleText.SetTextExplicit(_localisationProvider.GetString(modalDialog.TitleKey));
        _bodyText.SetTextExplicit(_localisationProvider.GetString(modalDialog.BodyKey));
        _image.ShowOrHide(modalDialog.ImagePath);

        // For a step that can't be undone, accepting moves to the button built as secondary, and
        // declining gets the primary one. The names are swapped as well, so each name still goes
        // with its part. This has to come before SetUp, which ties results to the buttons, and a
        // second call on the same view would swap them back.
        if (modalDialog.IsIrrevocable)
        {
            (_acceptButton, _declineButton) = (_declineButton, _acceptButton);
            (_acceptButton.Object.Name, _declineButton.Object.Name) = (_declineButton.Object.Name, _acceptButton.Object.Name);
        }

        // At least one button is required: an empty list throws here.
        SetUp(_acceptButton, modalDialog.Buttons[0], ModalDialogResultType.ACCEPTED);
        // SetUp doesn't pass on whether the button can be pressed, so that is set here, before the
        // text colour is updated.
        _acceptButton.Interactable = modalDialog.Buttons[0].ButtonInteractable;
        _acceptButton.UpdateButtonTextColor();
        // With a single button the other is switched off and never given a label or a result.
        _declineButton.Object.Active = modalDialog.Buttons.Count > 1;
        if (modalDialog.Buttons.Count > 1)
            SetUp(_declineButton, modalDialog.Buttons[1], ModalDialogResultType.DECLINED);
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        _titleText = panel.AddRibbon();
        _image = panel.AddAddressableImage("Image", Layout.Centre(190, 190));
        _bodyText = panel.AddBody();
        var buttons = panel.AddButtonRow();
        _declineButton = ModalDialogViewButton.BuildSecondary(buttons);
        _acceptButton = ModalDialogViewButton.BuildPrimary(buttons);
    }

    /// <summary>
    /// Tied to the end of the view, not to a button, so the sound comes however the dialog goes
    /// away.
    /// </summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
    }

    private void SetUp(ModalDialogViewButton button, ButtonInfo info, ModalDialogResultType result)
    {
        CloseWith(button, info.LabelKey, result);
        button.SetButtonSprite(info.SpriteReference);
    }
}

public sealed class GenericModalDialogSceneController() : ModalDialogSceneController("GenericModalDialog");

[Scene("GenericModalDialog")]
public sealed class GenericModalDialogScene() : DialogScene<GenericModalDialogView>(900);
