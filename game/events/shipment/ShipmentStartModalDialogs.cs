using Quillon.Keystrand.Localisation;
using Quillon.Kilnwork;

namespace Amberlea.Events;

/// <summary>Announces a shipment.</summary>
/// <param name="PictureKeys">The seedlings that a fair brings, or the goods that a market asks for.</param>
public sealed record ShipmentStartModalDialog(
    string TitleKey,
    string BodyKey,
    ModalDialogSceneController SceneController,
    IReadOnlyList<string> PictureKeys,
    ModalDialogResult? Callback = null) : ModalDialog(TitleKey, BodyKey, [new("VISIT")], SceneController, Callback);

/// <summary>Zuduvev says what he has come for, over four pictures of it.</summary>
public sealed class ShipmentStartModalDialogView : MellixModalDialogView
{
    [Inject] private readonly BuildConfiguration _build = null!;
    private LocalisedText _title = null!;
    private LocalisedText _words = null!;
    private AddressableImage[] _pictures = null!;
    private ModalDialogViewButton _button = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (ShipmentStartModalDialog)modalDialog;
        _title.SetKeyAndUpdate(dialog.TitleKey);
        _words.SetKeyAndUpdate(dialog.BodyKey);
        _pictures.FadeInAll(dialog.PictureKeys);
        CloseWith(_button, dialog.Buttons[0].LabelKey);
        if (_build.EnableDeveloperFeatures)
            ObserveBlocker(() => CloseAsync(ModalDialogResultType.DISMISSED).Forget());
        AnimateIn();
    }

    protected override void BuildBackdrop(SceneObject backdrop) => Celebration.Build(backdrop);

    protected override void BuildPanel(Image panel)
    {
        _title = panel.AddRibbon();
        (var speaker, _words) = panel.AddSpeaker();
        speaker.AddImage("Zuduvev", "Character1_Full", Layout.Fill()).KeepsShape = true;
        _pictures = panel.AddPictureSlots("Goods", ShipmentEventController.REQUIREMENTS_PER_ROW, size: 160, Layout.Centre(760, 160));
        _button = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }
}

public sealed class ShipmentCropOnlyStartModalDialogSceneController() : ModalDialogSceneController("ShipmentCropOnlyStartModalDialog");

public sealed class ShipmentMaterialStartModalDialogSceneController() : ModalDialogSceneController("ShipmentMaterialStartModalDialog");

[Scene("ShipmentCropOnlyStartModalDialog")]
public sealed class ShipmentCropOnlyStartModalDialogScene() : DialogScene<ShipmentStartModalDialogView>(width: 1040);

[Scene("ShipmentMaterialStartModalDialog")]
public sealed class ShipmentMaterialStartModalDialogScene() : DialogScene<ShipmentStartModalDialogView>(width: 1040);
