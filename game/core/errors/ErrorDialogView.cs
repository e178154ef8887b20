using Quillon.Keystrand.Localisation;
using Quillon.Kilnwork;

namespace Amberlea.Core;

/// <summary>Tells that the game has failed. It must work when nothing else does, so its texts stand in it as well.</summary>
public sealed class ErrorDialogView : Component
{
    private const float WIDTH = 980;

    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly BuildConfiguration _buildConfiguration = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    private LocalisedText _titleText = null!;
    private Image _panel = null!;
    private SceneObject _productionBody = null!;
    private SceneObject _developmentBody = null!;
    private Label _developmentBodyText = null!;
    private LocalisedText _productionBodyText = null!;
    private Button _confirmButton = null!;
    private LocalisedText _confirmButtonText = null!;
    private Button _copyButton = null!;

    public static ErrorDialogView Build(Canvas canvas)
    {
        canvas.AddImage("Dim", Layout.Fill(), Palette.DIM.WithAlpha(0.86f));
        var panel = canvas.AddDialogPanel(WIDTH);
        var view = canvas.Object.Add<ErrorDialogView>();
        view._panel = panel;
        view._titleText = Say(panel.AddRibbon(), "ERROR_DIALOG_TITLE", "Oh, crumbs!");
        (var speaker, view._productionBodyText) = panel.AddSpeaker();
        speaker.AddImage("Bee", "Quill_Full_Surprised", Layout.Fill()).KeepsShape = true;
        Say(
            view._productionBodyText,
            "ERROR_DIALOG_DESC",
            "Something in the game broke, and it was not you. Your garden is safe. Shall we wake the bees again?");
        view._productionBody = speaker.Parent!;
        view._developmentBody = AddDevelopmentBody(panel, out view._developmentBodyText);
        var buttons = panel.AddButtonRow();
        view._copyButton = buttons.AddButton("Copy", "Copy", ButtonStyle.Secondary, Layout.Centre(220, 88));
        view._confirmButton = buttons.AddButton("Restart", "Start again", ButtonStyle.Primary, Layout.Centre(380, 104));
        view._confirmButtonText = Say(
            view._confirmButton.Label!.Object.Add(new LocalisedText { IsDynamic = true }), "ERROR_DIALOG_RESTART", "Start again");
        return view;
    }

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

    protected override void OnStart()
    {
        var scale = Math.Min(1, ((UiRect)Transform).Width / (WIDTH + 40));
        _panel.Transform.LocalScale = new(0.8f * scale);
        _panel.ScaleTo(scale, 0.3, Ease.OutBack);
    }

    protected override void OnFrame(float delta)
    {
        if (Object.Runtime.Input.WentUp(Key.Escape))
            _confirmButton.Press();
    }

    private static SceneObject AddDevelopmentBody(IPlaced panel, out Label text)
    {
        var paper = panel.AddImage("Report", "ui-card", Layout.Centre(WIDTH - 120, 480));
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
        _productionBody.Active = false;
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


    public override void Build(Scene scene) => ErrorDialogView.Build(scene.AddDialogCanvas(CanvasOrder.ERROR));
}
