using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>Shows how an expedition ended, and collects it.</summary>
public sealed class CompleteExpeditionPanelSection : ExpeditionPanelSection
{
    [Inject] private readonly ExpeditionCollector _collector = null!;
    [Inject] private readonly ExpeditionPanelSceneController _sceneController = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;

    private SuccessRewardsComponent _successRewards = null!;
    private LocalisedText _verdict = null!;
    private Button _collectButton = null!;

    public static CompleteExpeditionPanelSection Build(SceneObject parent)
    {
        var section = Build<CompleteExpeditionPanelSection>(parent, "Complete", "EXPEDITION_WHO_IS_BACK");
        section._successRewards = SuccessRewardsComponent.Build(section.Card);
        section._verdict = section.Footer.AddText("Verdict", "", TextStyle.Subheading.OneLine(), Layout.TopStrip(48).Moved(0, -2));
        section._collectButton = section.Footer.AddTextButton(
            "Collect", "EXPEDITION_SUCCESS_COLLECT", ButtonStyle.Primary, Layout.Bottom(420, 114).Moved(0, 14));
        section._collectButton.OnClicked += () => section.CollectAsync().Forget();
        return section;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _successRewards.Setup(Expedition);
        var isWon = Expedition.WasSuccessful;
        _verdict.SetKeyAndUpdate(isWon ? "EXPEDITION_SUCCEEDED" : "EXPEDITION_FAILED");
        _collectButton.Label!.Object.Get<LocalisedText>()!
            .SetKeyAndUpdate(isWon ? "EXPEDITION_SUCCESS_COLLECT" : "EXPEDITION_FAILURE_CONTINUE");
    }

    private async Task CollectAsync()
    {
        _collectButton.Interactable = false;
        Audio.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        Audio.FireAndForget("event:/SFX/OverworldScene/Expedition_Claim_Reward");
        _haptics.PlayHapticPatternPreset(HapticPreset.MediumImpact);
        await _collector.CollectAsync(Expedition);
        if (!IsGone)
            _sceneController.CloseMenuAsync().Forget();
    }

    public sealed class Factory : Factory<Expedition, CompleteExpeditionPanelSection>;
}
