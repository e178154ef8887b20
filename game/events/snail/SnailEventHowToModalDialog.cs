/*
 * Supplies the picture, scene and controller of the how-to dialog that SnailEventPanelView queues.
 */
namespace Amberlea.Events;

/// <summary>Explains what Pockets does.</summary>
public sealed class SnailEventHowToModalDialogView : HowToDialogView
{
    protected override void BuildPicture(Image panel) =>
        panel.AddBand("Picture", height: 300).AddImage("Pockets", "ItemSnailScreenshot", Layout.Centre(0, 0));
}

public sealed class SnailEventHowToModalDialogSceneController() : ModalDialogSceneController("SnailEventHowToModalDialog");

/// <summary>
/// Must stay the same name as the one the controller above passes to its base.
/// </summary>
[Scene("SnailEventHowToModalDialog")]
public sealed class SnailEventHowToModalDialogScene() : DialogScene<SnailEventHowToModalDialogView>(width: 1040);
