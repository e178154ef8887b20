using Amberlea.Audio;
using Amberlea.ModalDialogSystem;
using Engine;
using Quillon.Keystrand.Localisation;
using Quillon.Kilnwork;

namespace Amberlea.ErrorHandling;

/// <summary>Tells that the game has failed. It must work when nothing else does, so its texts stand in it as well.</summary>
public sealed class ErrorDialogView : Component
{
    private AudioController _audioController = null!;
    private BuildConfiguration _buildConfiguration = null!;
    private ILocalisationProvider _localisationProvider = null!;
    private LocalisedText _titleText = null!;
    private SceneObject _developmentBody = null!;
    private Label _developmentBodyText = null!;
    private LocalisedText _productionBodyText = null!;
    private Button _confirmButton = null!;
    private LocalisedText _confirmButtonText = null!;
    private Button _copyButton = null!;

    public static ErrorDialogView Build(Canvas canvas)
    {
        canvas.AddImage("Dim", Layout.Fill(), Color.Hex("#241C48").WithAlpha(0.86f));
        var panel = canvas.AddImage("Panel", "ui-dialog", Layout.Centre(960, 620));
        var view = canvas.Object.Add<ErrorDialogView>();
        view._titleText = Say(panel.AddRibbon("", 640), "ERROR_DIALOG_TITLE", "Oh, crumbs!");
        panel.AddImage("Bee", "Quill_Half_Surprised", Layout.Top(210, 210).Moved(0, -84)).KeepsShape = true;
        view._productionBodyText = Say(
            panel.AddText("Text", "", TextStyle.Body.At(0.5f, 0.5f), Layout.TopStrip(150, 110).Moved(0, -300)),
            "ERROR_DIALOG_DESC",
            "Something in the game broke, and it was not you. Your garden is safe. Shall we wake the bees again?");
        view._developmentBody = AddDevelopmentBody(panel, out view._developmentBodyText);
        view._confirmButton = panel.AddButton("Restart", "Start again", ButtonStyle.Primary, Layout.Bottom(380, 104).Moved(0, 44));
        view._confirmButtonText = Say(view._confirmButton.Label!.Object.Add(new LocalisedText { IsDynamic = true }), "ERROR_DIALOG_RESTART", "Start again");
        view._copyButton = panel.AddButton("Copy", "Copy", ButtonStyle.Secondary, Layout.BottomLeft(190, 80).Moved(64, 54));
        return view;
    }

    [Inject]
    public void Init(AudioController audioController, BuildConfiguration buildConfiguration, ILocalisationProvider localisationProvider) =>
        (_audioController, _buildConfiguration, _localisationProvider) = (audioController, buildConfiguration, localisationProvider);

    /// <summary>Ends when the player wants to start again.</summary>
    public async Task ShowErrorAndWaitForResponseAsync(string? stackTraceText)
    {
        if (_localisationProvider.IsGameLocalisationsReady)
        {
            foreach (var text in new[] { _titleText, _productionBodyText, _confirmButtonText })
                text.SetKeyAndUpdate(text.Key);
        }

        if (stackTraceText is not null && _buildConfiguration.EnableDeveloperFeatures)
            ShowDevelopmentBody(stackTraceText);

        await _confirmButton.Clicked(Destroyed);
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _confirmButton.Interactable = false;
    }

    protected override void OnCreated()
    {
        _copyButton.Object.Active = false;
        _developmentBody.Active = false;
    }

    private static SceneObject AddDevelopmentBody(IPlaced panel, out Label text)
    {
        var paper = panel.AddImage("Report", "ui-card", Layout.Fill(50, 80, 50, 170));
        var view = paper.AddScrollView("View", Layout.Fill(24, 20, 24, 20));
        view.Content.Object.Add(new SizeFitter { FitsWidth = false });
        text = view.Content.Object.Add(new Label { Style = TextStyle.Small.At(0, 1), IsPlain = true });
        return paper.Object;
    }

    /// <summary>Gives a text its key, and words that stand there until the tables can be read.</summary>
    private static LocalisedText Say(LocalisedText text, string key, string words)
    {
        text.Key = key;
        text.Label!.Text = words;
        return text;
    }

    private void ShowDevelopmentBody(string stackTraceText)
    {
        _productionBodyText.Object.Active = false;
        _developmentBody.Active = true;
        _developmentBodyText.Text = stackTraceText;
        _copyButton.Object.Active = true;
        _copyButton.OnClicked += () => Object.Runtime.Input.Clipboard.Text = stackTraceText;
    }
}

[Scene(KEY)]
public sealed class ErrorDialog : SceneDescription
{
    public const string KEY = "ErrorDialog";

    public override void Build(Scene scene) => ErrorDialogView.Build(scene.AddCanvas("Canvas", DialogBuilding.SORT_ORDER * 10));
}
