/*
 * Adds one optional picture to the generic dialog, and leaves texts, buttons and sounds to the
 * base class.
 */
namespace Amberlea.Dialogs;

/// <summary>The generic dialog with a large picture below its text.</summary>
public sealed class GenericImageBodyDialogView : GenericModalDialogView
{
    private AddressableImage _bodyImage = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        // Comes before the base call, which ends by starting the animation: by then the picture is
        // already in or out of the layout.
        _bodyImage.ShowOrHide(modalDialog.BodyImagePath);
        base.BuildDialog(modalDialog);
    }

    protected override void BuildPanel(Image panel)
    {
        base.BuildPanel(panel);
        _bodyImage = panel.AddAddressableImage("Body image", Layout.Centre(panel.Rect.Width - 200, 320));
        // Added last, it would lie below the buttons. Taking their index moves it in front of
        // them, straight after the text.
        _bodyImage.Object.SiblingIndex = panel.Object.At("Buttons")!.SiblingIndex;
    }
}

public sealed class GenericImageBodyDialogSceneController() : ModalDialogSceneController("GenericImageBodyDialog");

[Scene("GenericImageBodyDialog")]
public sealed class GenericImageBodyDialogScene() : DialogScene<GenericImageBodyDialogView>(1000);
