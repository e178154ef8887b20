using Amberlea.AssetManagement;
using Amberlea.ModalDialogSystem;
using Engine;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.ModalDialogs;

/// <summary>Explains something at length. Text for which the screen is too low can be scrolled.</summary>
public sealed class MoreInfoModalDialogView : MellixModalDialogView
{
    /// <summary>What stays free of the screen's height.</summary>
    private const float SCREEN_HEIGHT_TRIGGER = 100;
    private const float MIDDLE_IMAGE_HEIGHT = 300;

    private AnalyticsManager _analyticsManager = null!;
    private LocalisedText _headerText = null!;
    private AddressableImage _headerImage = null!;
    private AddressableImage _middleImage = null!;
    private LocalisedText _bodyText = null!;
    private LocalisedText _scrollBodyText = null!;
    private ScrollView _scrollBody = null!;
    private Button _closeButton = null!;

    [Inject]
    public void Init(AnalyticsManager analyticsManager) => _analyticsManager = analyticsManager;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        _headerText.SetKeyAndUpdate(modalDialog.TitleKey);
        _bodyText.SetKeyAndUpdate(modalDialog.BodyKey);
        _scrollBodyText.SetKeyAndUpdate(modalDialog.BodyKey);
        _scrollBody.Object.Active = false;
        _headerImage.ShowOrHide(modalDialog.ImagePath);
        _middleImage.Object.Active = modalDialog.BodyImagePath is not null;
        if (modalDialog.BodyImagePath is { } middle)
            ShowMiddleImageAsync(middle).Forget();
        UpdateBodySizeByBodyText();
        _analyticsManager.LogEvent("MoreInfoDialogShown");
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        _headerText = panel.AddRibbon();
        _closeButton = panel.AddCloseButton();
        _headerImage = panel.AddPanel("Header image", Layout.Centre(120, 120)).Add(new AddressableImage { KeepsShape = true });
        _middleImage = panel.AddPanel("Middle image", Layout.Centre(panel.Rect.Width - 200, MIDDLE_IMAGE_HEIGHT)).Add(new AddressableImage { KeepsShape = true });
        _bodyText = panel.AddBody();
        _scrollBody = panel.AddScrollView("Scrolling", Layout.Centre(_bodyText.Label!.Rect.Width, 0));
        _scrollBody.AddScrollBar();
        _scrollBodyText = _scrollBody.Content.Object.AddText("Text", "", _bodyText.Label.Style, Layout.Centre(_bodyText.Label.Rect.Width - 40, 0));
        _scrollBodyText.Object.Add(new SizeFitter { FitsWidth = false });
        _scrollBody.Content.Object.Add(new LineLayout { IsColumn = true });
        _scrollBody.Content.Object.Add(new SizeFitter { FitsWidth = false });
    }

    protected override void OnStart() => AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");

    protected override async Task AnimateInAsync()
    {
        await base.AnimateInAsync();
        ObserveBlocker(Close);
        Observe(h => _closeButton.OnClicked += h, h => _closeButton.OnClicked -= h, Close);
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

    private void UpdateBodySizeByBodyText()
    {
        var limit = (Object.Runtime.Screen.Size.Y / ParentCanvas.Scale) - SCREEN_HEIGHT_TRIGGER;
        var excess = DialogMovementHolder.Height - limit;
        if (excess <= 0)
            return;

        _scrollBody.Object.Active = true;
        ((UiRect)_scrollBody.Transform).Height = _bodyText.Label!.Rect.Height - excess;
        _bodyText.Object.Active = false;
    }
}

public sealed class MoreInfoModalDialogSceneController : ModalDialogSceneController
{
    public override string SceneAssetID => MoreInfoModalDialogScene.KEY;
}

[Scene(KEY)]
public sealed class MoreInfoModalDialogScene() : DialogScene<MoreInfoModalDialogView>(1100)
{
    public const string KEY = "MoreInfoModalDialog";
}
