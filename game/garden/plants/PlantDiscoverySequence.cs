using System.Numerics;
using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Cutscenes;
using Amberlea.HUD;
using Amberlea.Levels;
using Amberlea.Tutorials;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Garden;

/// <summary>The first bloom of a kind: the camera comes close between black bars, the plant opens, and a banner names it.</summary>
public sealed class PlantDiscoverySequence(
    FullScreenInputBlocker.Factory inputBlockerFactory,
    NewFlowerDiscoveredSceneController banner,
    LetterboxingViewHUDSceneController letterbox,
    GardenGridEntityViewListController viewList,
    CameraController camera,
    OffScreenIndicatorPanel arrows,
    ModalDialogController dialogs,
    CutsceneSceneController cutscenes,
    TutorialManager tutorialManager,
    MilestoneManager milestoneManager,
    AnalyticsManager analyticsManager,
    AudioController audioController,
    IWaits waits,
    BeeViewListControllerBase beeViews)
{
    private const string CALLER = "OnEntityDiscovered";
    private const float CLOSE_ZOOM = 0.3f;
    private const float SECONDS_PER_ZOOM = 1.5f;
    private const double SECONDS_TO_ADMIRE = 2;

    /// <summary>However it ends, even with the plant or the garden gone, what it took is given back.</summary>
    public async Task PlayAsync(PlantView plant)
    {
        var token = plant.Destroyed;
        using var stash = dialogs.CreateDialogStashScope(plant);
        var blocker = inputBlockerFactory.Create(0, CanvasOrder.PANEL, null);
        plant.Animations.PlantDiscoveredAnimationPlaying = true;
        viewList.DiscoveryAnimationStart(plant);
        try
        {
            (Vector2 Position, float Zoom) before;
            try
            {
                // The status panel's pan or the end of another discovery may still have the camera and the bars.
                await waits.Until(
                    () => !dialogs.IsShowingDialog && !cutscenes.IsLoadingOrLoaded && !camera.IsAutoSequencePlaying
                        && !letterbox.IsLoadingOrLoaded,
                    token);
                before = (camera.Position, camera.CurrentZoom);
                LogForBeginners("NewFlowerSequenceStart");
                await ShowAsync(plant, token);
            }
            finally
            {
                Restore(plant, blocker);
            }

            // A new player gets her view back, or the tutorial's card would hide the bowl.
            var position = tutorialManager.IsMainTutorialActive ? before.Position : camera.Position;
            camera.InterruptAutoSequence(CALLER);
            camera.AutoPanZoomSequence(position, before.Zoom, SecondsToZoom(before.Zoom), Ease.Linear, CALLER);
            await camera.GetAutoSequenceTask().WaitAsync(token);
            audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
            LogForBeginners("NewFlowerSequenceEnd");
        }
        finally
        {
            viewList.DiscoveryAnimationEnd();
        }
    }

    private static void Reveal(PlantView plant)
    {
        if (!plant.Animations.PlantDiscoveredAnimationPlaying || plant.Object.IsEnding)
            return;

        plant.Animations.PlantDiscoveredAnimationPlaying = false;
        plant.OnRewardsCollected();
        plant.Animations.CheckIfRestartIdleAnimation();
    }

    private async Task ShowAsync(PlantView plant, CancellationToken token)
    {
        var target = plant.Transform.ToWorld(new(0, plant.Animations.OffsetYPosition));
        var trembling = plant.Animations.PlantDiscoveredPreAnimation();
        letterbox.ShowLetterBoxingAsync().Forget();
        beeViews.SetBeesVisibility(false);
        arrows.HideAllIndicators();
        camera.LockCamera = false;
        camera.AutoPanZoomSequence(target, CLOSE_ZOOM, SecondsToZoom(CLOSE_ZOOM), Ease.Linear, CALLER);
        await camera.GetAutoSequenceTask().WaitAsync(token);
        await waits.NextFrame(token);

        audioController.FireAndForget("event:/Stings/New_Flower_Discovered");
        camera.InterruptAutoSequence(CALLER);
        camera.AutoPanSequence(target, duration: 1, Ease.InOutQuad, CALLER);
        await camera.GetAutoSequenceTask().WaitAsync(token);
        await trembling.WaitAsync(token);

        Reveal(plant);
        GardenEffects.PlayBloom(plant.Object, new(0, plant.Animations.OffsetYPosition));
        banner.OpenSceneAsync(plant).Forget();
        await waits.Seconds(SECONDS_TO_ADMIRE, token);
    }

    private void Restore(PlantView plant, FullScreenInputBlocker blocker)
    {
        Reveal(plant);
        if (milestoneManager.PlayerLevel < MilestoneManager.LEVEL_TO_UNLOCK_CAMERA)
            camera.LockCamera = true;
        if (viewList.Object.IsEnding)
            return;

        blocker.Close().Forget();
        letterbox.HideLetterBoxingAsync().Forget();
        beeViews.SetBeesVisibility(true);
        arrows.ShowAllIndicators();
    }

    private float SecondsToZoom(float zoom) => MathF.Abs(zoom - camera.CurrentZoom) * SECONDS_PER_ZOOM;

    private void LogForBeginners(string eventName)
    {
        if (tutorialManager.IsMainTutorialActive)
            analyticsManager.LogEvent(eventName);
    }
}
