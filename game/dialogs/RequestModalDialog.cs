using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Dialogs;

/// <summary>Somebody asks the player for something.</summary>
/// <param name="TitleContainerColor">Colours the ribbon.</param>
public sealed record RequestModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    Color? TitleTextColor = null,
    Color? TitleContainerColor = null,
    ModalDialogResult? Callback = null,
    string? ImagePath = null,
    string? BodyImagePath = null,
    string? TargetID = null,
    int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, Callback, ImagePath, BodyImagePath, TargetID, Priority);

/// <summary>Shows a request. A tap beside it does the same as its button.</summary>
public sealed class RequestModalDialogView : MellixModalDialogView
{
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;

    private LocalisedText _titleText = null!;
    private LocalisedText _bodyText = null!;
    private ModalDialogViewButton _button = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var request = (RequestModalDialog)modalDialog;
        _titleText.SetKeyAndUpdate(request.TitleKey);
        _bodyText.SetKeyAndUpdate(request.BodyKey);
        _titleText.Paint(request.TitleTextColor, request.TitleContainerColor);
        CloseWith(_button, request.Buttons[0].LabelKey);
        ObserveBlocker(Accept);
        _analyticsManager.LogEvent("RequestDialogShown");
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        _titleText = panel.AddRibbon();
        _bodyText = panel.AddBody();
        _button = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _analyticsManager.LogEvent("RequestDialogClosed");
    }
}

public sealed class RequestModalDialogSceneController() : ModalDialogSceneController("RequestModalDialog");

[Scene("RequestModalDialog")]
public sealed class RequestModalDialogScene() : DialogScene<RequestModalDialogView>(860);
