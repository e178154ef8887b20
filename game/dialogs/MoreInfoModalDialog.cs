using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Dialogs;

/// <summary>Explains something at length. Text for which the screen is too low can be scrolled.</summary>
public sealed class MoreInfoModalDialogView : MellixModalDialogView
{
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;

    private LocalisedText _headerText = null!;
    private AddressableImage _headerImage = null!;
    private AddressableImage _middleImage = null!;
    private LocalisedText _bodyText = null!;
    private Button _closeButton = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        _headerText.SetKeyAndUpdate(modalDialog.TitleKey);
        _bodyText.SetKeyAndUpdate(modalDialog.BodyKey);
        _headerImage.ShowOrHide(modalDialog.ImagePath);
        _headerImage.Object.Parent!.Active = modalDialog.ImagePath is not null;
        _middleImage.Object.Parent!.Active = modalDialog.BodyImagePath is not null;
        if (modalDialog.BodyImagePath is { } middle)
            ShowMiddleImageAsync(middle).Forget();
        _analyticsManager.LogEvent("MoreInfoDialogShown");
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        _headerText = panel.AddRibbon();
        _closeButton = panel.AddCloseButton();
        var badge = panel.AddImage("Badge", "ui-round", Layout.Top(132, 132).About(0.5f, 0.5f).Moved(-325, 78).Loose());
        _headerImage = badge.AddAddressableImage("Header image", Layout.Centre(92, 92).Moved(0, 4));
        _middleImage = panel.AddBand("Middle", 300).AddAddressableImage("Image", Layout.Fill(0, 16, 0, 16));
        _bodyText = panel.AddBody();
    }

    protected override void OnStart() => AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");

    protected override async Task AnimateInAsync()
    {
        // One that nobody has asked for comes between the player and her next click. It goes with that click, however early.
        var isUnwanted = false;
        InputBlocker.OnTapped += () => isUnwanted = IsOver is not null;
        await base.AnimateInAsync();
        if (isUnwanted)
            Close();
        ObserveBlocker(Close);
        _closeButton.OnClicked += Close;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _analyticsManager.LogEvent("MoreInfoDialogClosed");
        AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
    }

    private void Close() => CloseAsync(ModalDialogResultType.ACCEPTED).Forget();

    private async Task ShowMiddleImageAsync(string path)
    {
        _middleImage.Alpha = 0;
        await _middleImage.LoadSpriteAsync(path);
        _middleImage.FadeTo(1, 1);
    }
}

public sealed class MoreInfoModalDialogSceneController() : ModalDialogSceneController("MoreInfoModalDialog");

[Scene("MoreInfoModalDialog")]
public sealed class MoreInfoModalDialogScene() : DialogScene<MoreInfoModalDialogView>(1100);
