using System.Numerics;
using Amberlea.Core;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Overworld;
using Amberlea.Visitor;
using Engine;

namespace Amberlea.Bench;

/// <summary>Takes the pictures with which the README shows the game: moments of a player's late game, in its window.</summary>
internal sealed class Portraits(BenchWindow window, string folder)
{
    private readonly LateGame _game = new(window);

    public void Take()
    {
        CollectWhatWaits();
        TakeValley();
        TakeHive();
        TakeMap();
        TakeFriend();
        TakeGarden();
    }

    /// <summary>Everybody is at home, and few buttons ask to be clicked.</summary>
    private void CollectWhatWaits()
    {
        var trips = _game.Get<ExpeditionManager>();
        while (trips.PeekCompleteExpeditions() is { } trip)
            trip.MarkMissionCompleteAndRewardPlayer(showsSequenceOnCollect: false);
        _game.Get<HCCharacterController>().TryCollectReward();
        _game.Get<HCCharacterController>().GiveRandomGift(out _);
    }

    /// <summary>Plays the story's last scene until the three fly home.</summary>
    private void TakeValley()
    {
        const float OVER_THE_RIVER = 380;
        var cutscenes = _game.Get<CutsceneSceneController>();
        _game.Await(cutscenes.StartCutsceneAsync("CUTSCENE_KETTLE", displayAsOverlay: true));
        var stage = cutscenes.Scene!;
        stage.Find<CutsceneSceneAssistant>()!.SkipButton.Object.Active = false;
        window.Until(() =>
        {
            stage.Find<CutsceneController>()!.OnContinueClicked();
            return stage.FindAll<CutsceneSkeletonAssetView>().Any(bee => bee.Transform.LocalPosition.X > OVER_THE_RIVER);
        });
        Write("valley", after: 0);
        _game.Await(cutscenes.CloseCutsceneAsync());
    }

    private void TakeHive()
    {
        _game.TravelTo(World.Hive);
        Write("hive", after: 6);
    }

    private void TakeMap()
    {
        var middle = new Vector2(2.5f, -4.5f);
        _game.TravelTo(World.Map);
        _game.Get<CameraController>().AutoPanZoomSequence(middle, endZoom: 1.25f, duration: 0, Ease.Linear, "bench");
        Write("map", after: 4);
    }

    private void TakeFriend()
    {
        _game.Await(_game.Get<ForestFriendLuluSceneController>().SwitchToSceneAsync());
        Write("friend", after: 6);
    }

    private void TakeGarden()
    {
        _game.TravelTo(World.Garden);
        _game.Get<NectarCollectionController>().CollectFromNectarCollector();
        _game.Garden.ShowWhole();
        window.Play(seconds: 8);
        _game.Garden.SendBees();
        Write("garden", after: 4);
    }

    private void Write(string name, double after)
    {
        window.Play(after);
        window.WritePicture(Path.Combine(folder, name + ".png"));
    }
}
