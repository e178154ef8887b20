using Amberlea.Cutscenes;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>Plays a cutscene again, over the book. One that the player hasn't seen is locked and keeps its title to itself.</summary>
public sealed class CutsceneThumbnailItem : Component
{
    private const float SPRITE_FADE_DURATION = 0.5f;

    [Inject] private readonly CollectionUIInformation _information = null!;
    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private LocalisedText _cutsceneTitle = null!;
    private Image _playImage = null!;
    private Image _lockedImage = null!;
    private Button _playButton = null!;

    public required CutsceneInfoData Cutscene { get; init; }

    private string CutsceneID => Cutscene.CutsceneID.Value;

    public static CutsceneThumbnailItem Build(IPlaced parent, CutsceneInfoData cutscene)
    {
        var card = parent.AddPanel("Cell", Layout.Centre(0, 0)).AddImage(cutscene.CutsceneID.Value, "ui-card", Layout.Fill(14, 0, 14, 0));
        var item = card.Object.Add(new CutsceneThumbnailItem { Cutscene = cutscene });
        item._playImage = card.AddImage("Play", "icon-play", Layout.Left(68, 68).Moved(18, 0));
        item._lockedImage = card.AddImage("Lock", "icon-lock", Layout.Left(48, 48).Moved(48, -16));
        item._playImage.Alpha = item._lockedImage.Alpha = 0;
        item._cutsceneTitle = card.AddText("Title", "", TextStyle.Detail.At(0, 0.5f).Fitted(), Layout.Fill(102, 12, 14, 12));
        item._playButton = card.Object.Add(new Button());
        item._playButton.OnClicked += item.OnPlayButtonClicked;
        return item;
    }

    public void RefreshButton()
    {
        var isUnlocked = _information.HasCutsceneBeenUnlocked(CutsceneID);
        _playButton.Interactable = isUnlocked;
        _cutsceneTitle.SetKeyAndUpdate(isUnlocked ? Cutscene.CutsceneTitle : "????");
        _cutsceneTitle.SetColour(isUnlocked ? Palette.INK : Palette.WAX.Rim);
        _playImage.FadeTo(isUnlocked ? 1 : 0.5f, SPRITE_FADE_DURATION);
        _lockedImage.Enabled = !isUnlocked;
        _lockedImage.FadeTo(1, SPRITE_FADE_DURATION);
    }

    protected override void OnStart()
    {
        Observe<CutsceneSceneController.OnCutsceneChangedHandler>(
            h => _cutsceneSceneController.OnCutsceneEnded += h, h => _cutsceneSceneController.OnCutsceneEnded -= h, OnCutsceneEnded);
        RefreshButton();
    }

    private void OnPlayButtonClicked()
    {
        _audioController.FireAndForget("event:/SFX/Other/Select_Entity");

        // With cutscenes switched off nothing plays, and no end would wake the button.
        _playButton.Interactable = !_cutsceneSceneController.CutscenesEnabled;
        _cutsceneSceneController.StartCutsceneAsync(CutsceneID, displayAsOverlay: true).Forget();
    }

    private void OnCutsceneEnded(string cutsceneID)
    {
        if (cutsceneID == CutsceneID)
            RefreshButton();
    }
}
