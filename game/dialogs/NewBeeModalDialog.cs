using Quillon.Keystrand.Localisation;

namespace Amberlea.Dialogs;

/// <summary>Introduces a bee that has joined the colony or risen in rank.</summary>
/// <param name="SubTitleKey">The bee's name.</param>
/// <param name="BodyKey">What the bee has to say.</param>
/// <param name="BeeTypeKey">The bee's job.</param>
/// <param name="ImagePath">The bee's picture.</param>
public sealed record NewBeeModalDialog(
    string TitleKey,
    string SubTitleKey,
    string BodyKey,
    string BeeTypeKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    ModalDialogResult? Callback = null,
    string? ImagePath = null,
    string? BodyImagePath = null,
    string? TargetID = null,
    int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, Callback, ImagePath, BodyImagePath, TargetID, Priority);

/// <summary>Shows a bee in all her glory.</summary>
public sealed class NewBeeModalDialogView : MellixModalDialogView
{
    private LocalisedText _dialogTitleText = null!;
    private LocalisedText _beeNameText = null!;
    private LocalisedText _beeJobText = null!;
    private LocalisedText _beeQuipText = null!;
    private AddressableImage _beeImage = null!;
    private ModalDialogViewButton _continueButton = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (NewBeeModalDialog)modalDialog;
        AudioController.FireAndForget("event:/Stings/Collect_New_Bee");
        _dialogTitleText.SetKeyAndUpdate(dialog.TitleKey);
        _beeNameText.SetKeyAndUpdate(dialog.SubTitleKey);
        _beeJobText.SetKeyAndUpdate(dialog.BeeTypeKey);
        _beeQuipText.SetKeyAndUpdate(dialog.BodyKey);
        _beeImage.ShowOrHide(dialog.ImagePath);
        CloseWith(_continueButton, dialog.Buttons[0].LabelKey);
        AnimateIn();
    }

    protected override void BuildBackdrop(SceneObject backdrop) => Celebration.Build(backdrop);

    protected override void BuildPanel(Image panel)
    {
        _dialogTitleText = panel.AddRibbon();
        var stage = panel.AddPanel("Stage", Layout.Centre(500, 300));
        stage.AddImage("Glow", "glow", Layout.Centre(500, 500)).TakesTaps = false;
        _beeImage = stage.AddAddressableImage("Bee", Layout.Centre(380, 380));
        var who = panel.AddPanel("Who", Layout.Centre(760, 0));
        who.Add(new LineLayout { IsColumn = true, Align = new(0.5f) });
        who.Add(new SizeFitter { FitsWidth = false });
        _beeNameText = who.AddText("Name", "", TextStyle.Name.OneLine(), Layout.Centre(760, 52));
        _beeJobText = who.AddText("Job", "", TextStyle.Caption.Fitted(), Layout.Centre(760, 32));
        _beeQuipText = panel.AddBody();
        _continueButton = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }
}

public sealed class NewBeeModalDialogSceneController() : ModalDialogSceneController("NewBeeModalDialog");

[Scene("NewBeeModalDialog")]
public sealed class NewBeeModalDialogScene() : DialogScene<NewBeeModalDialogView>(930);
