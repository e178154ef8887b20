namespace Amberlea.Events;

/// <summary>Explains a fair.</summary>
/// <param name="FlowerIDs">What Zuduvev's seedlings grow into.</param>
/// <param name="CropIDs">What each of them gives.</param>
public sealed record ShipmentEventCropHowToModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    string? ImagePath,
    IReadOnlyList<string> FlowerIDs,
    IReadOnlyList<string> CropIDs) : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, ImagePath: ImagePath);

/// <summary>Shows each plant of the fair over the crate that its harvest fills.</summary>
public sealed class ShipmentEventCropHowToModalDialogView : HowToDialogView
{
    private const int COLUMNS = ShipmentEventController.REQUIREMENTS_PER_ROW;

    private readonly AddressableImage[] _plants = new AddressableImage[COLUMNS];
    private readonly AddressableImage[] _harvests = new AddressableImage[COLUMNS];
    private AddressableImage _portrait = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (ShipmentEventCropHowToModalDialog)modalDialog;
        _portrait.ShowOrHide(dialog.ImagePath is { } portrait ? portrait + "_Framed" : null);
        _plants.FadeInAll(dialog.FlowerIDs, suffix: "_Active");
        _harvests.FadeInAll(dialog.CropIDs);
        base.BuildDialog(dialog);
    }

    protected override void BuildPicture(Image panel)
    {
        var badge = panel.AddImage("Badge", "ui-round", Layout.Top(160, 160).Moved(-340, 88).Loose());
        _portrait = badge.AddAddressableImage("Portrait", Layout.Fill(21).Moved(0, 4));
        var band = panel.AddBand("Steps", height: 430);
        for (var i = 0; i < COLUMNS; i++)
        {
            var column = band.AddPanel("Crop", Layout.Centre(200, 400).Moved((i - 1.5f) * 230, 0));
            column.AddImage("Soil", "MOUND_CROP", Layout.Top(190, 90).Moved(0, -80)).KeepsShape = true;
            _plants[i] = column.AddAddressableImage("Plant", Layout.Top(150, 140).Moved(0, -4));
            column.AddImage("Arrow", "icon-arrow-down", Layout.Centre(52, 52).Moved(0, -4));
            var crate = column.AddImage("Crate", "crate-open-back", Layout.Bottom(196, 168));
            _harvests[i] = crate.AddAddressableImage("Harvest", Layout.Top(116, 116).Moved(0, -4));
            crate.AddImage("Front", "crate-open-front", Layout.Fill());
        }
    }
}

public sealed class ShipmentEventCropHowToModalDialogSceneController() : ModalDialogSceneController("ShipmentEventCropHowToModalDialog");

[Scene("ShipmentEventCropHowToModalDialog")]
public sealed class ShipmentEventCropHowToModalDialogScene() : DialogScene<ShipmentEventCropHowToModalDialogView>(width: 1100);
