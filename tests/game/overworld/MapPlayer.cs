/*
 * Gives HeadlessGame the moves of a player on the map, for the tests to chain. With builds a game
 * with open quarters and ends on the map; the extension members look at places, send and collect
 * trips, and swap design data. Scene changes and collecting are started without waiting for them,
 * so frames have to run afterwards: OpenMap does that itself, while after Collect the caller does
 * it with Play or Settle. Map, and what builds on it, needs the map scene to be loaded.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.HUD;
using Amberlea.Overworld;

namespace Amberlea.Tests.Overworld;

/// <summary>What a player does on the map.</summary>
internal static class MapPlayer
{
    /// <summary>
    /// In seconds: OpenMap's 20 frames make 2 seconds and LookAt's 14 make 1.4.
    /// </summary>
    private const double LONG_FRAME = 0.1;

    /// <summary>A player on the map with so many quarters open, and with further tokens.</summary>
    public static HeadlessGame With(int quarters, params string[] tokens)
    {
        var game = HeadlessGame.AtLevel(5);
        // Three quarters give the tokens 001, 002 and 003; zero gives none and leaves the fog
        // closed.
        for (var quarter = 1; quarter <= quarters; quarter++)
            game.Give($"UPGRADE_CLEARFOG_{quarter:000}");
        // The quarters are opened before the further tokens arrive, so that discoveries fall on
        // open ground.
        game.Get<OverworldManager>().CheckUpgradeInventory();
        foreach (var token in tokens)
            game.Give(token);
        return game.Settle().OpenMap();
    }

    extension(HeadlessGame game)
    {
        public OverworldView Map => game.Get<OverworldSceneController>().TargetComponent;

        public Vector2 CameraPosition => game.Get<CameraController>().Transform.Position.AsVector2();

        public HeadlessGame OpenMap()
        {
            var map = game.Get<OverworldSceneController>();
            map.SwitchToSceneAsync().Forget();
            // Being loaded is not enough; the further frames let the new scene come to rest before
            // anyone taps.
            return game.Until(() => map.IsLoaded, "the map").Frames(20, LONG_FRAME);
        }

        public HeadlessGame LookAt(string place)
        {
            game.Map.PanTo(new(place));
            // Lets the pan end, since taps and drags are worked out from where the camera stands.
            return game.Frames(14, LONG_FRAME);
        }

        public OverworldLocationView Place(string place) => game.Map.GetOverworldLocationView(new(place));

        /// <returns>The key of the picture that a place shows; none under its cloud.</returns>
        public string? PictureOf(string place, string part = "Picture") =>
            game.Place(place).Object.At(part) is { IsActiveInTree: true } picture ? picture.Get<SpriteRenderer>()!.Picture!.Key : null;

        public TileState FogOver(string place) => game.Runtime.Scenes.Find<FogView>()!.GetStateAt(game.Place(place).GridPosition);

        public HeadlessGame TapPin(string expedition) =>
            game.LookAt(game.Map.ExpeditionMarkers[expedition].LocationID.Value).Tap($"ExpeditionMarker({expedition})/Offset/Pin/Arrow");

        /// <summary>Sends an explorer with the cost paid for her, and lets her come back with luck.</summary>
        public Expedition Fly(string id)
        {
            var expedition = game.Send(id);
            // The outcome is set before the timer runs out, so that the trip completes with it.
            // The trip stays uncollected.
            expedition.WasSuccessful = true;
            expedition.Timer!.HurryTimerFully();
            game.Until(() => expedition.IsComplete, "the end of the trip");
            return expedition;
        }

        public Expedition Send(string id)
        {
            var expeditions = game.Get<ExpeditionManager>();
            var expedition = expeditions.AllExpeditions[id];
            game.Get<Inventory>().AddItems(expedition.CostItems);
            // Takes the first explorer without a task, and throws if all are busy, so a test can't
            // have more trips under way than it has explorers.
            var bee = game.Get<BeeListController>().ExplorerBees.Values.First(bee => !bee.BeeModel.HasTask);
            expeditions.StartExpedition(expedition, [bee.BeeModel.EntityID]);
            return expedition;
        }

        public HeadlessGame Collect(Expedition expedition)
        {
            game.Get<ExpeditionCollector>().CollectAsync(expedition).Forget();
            return game;
        }

        /// <summary>Sits through sequences and skips cutscenes and dialogs, until nothing holds the player back any more.</summary>
        /// <param name="read">Gets the words of each dialog.</param>
        public HeadlessGame Settle(List<string>? read = null)
        {
            var (dialogs, cutscenes) = (game.Get<ModalDialogController>(), game.Get<CutsceneSceneController>());
            // Rest means four calm frames in a row, because there can be a short gap between two
            // sequences; one busy frame sets the count back to 0.
            for (int frame = 0, calm = 0; calm < 4; frame++)
            {
                Assert.True(frame < 600, $"The game never came to rest. There is: {game.Screens}");
                // Acts on frames 9, 19, 29 and so on, about once a second, which gives a scene
                // time to appear and to react to the last click.
                var looksUp = frame % 10 == 9;
                if (looksUp && cutscenes.IsLoaded)
                    game.Runtime.Scenes.Find<CutsceneSceneAssistant>()!.SkipButtonClicked();
                else if (looksUp && game.Runtime.Scenes.Find<ModalDialogView>() is { } dialog)
                    game.Dismiss(dialog, read);

                game.Frames(1, LONG_FRAME);
                var isCalm = dialogs is { CanDisplayDialog: true, IsShowingDialog: false, DialogQueueLength: 0 }
                    && !game.Get<LetterboxingViewHUDSceneController>().IsLoadingOrLoaded
                    && !game.Get<OverworldManager>().AutoPanAnimationPlaying
                    && game.Runtime.Scenes.Find<FullScreenInputBlocker>() is null;
                calm = isCalm ? calm + 1 : 0;
            }

            return game;
        }

        /// <summary>Replaces a table of the design data, until the next restart.</summary>
        public HeadlessGame Change<T>(Func<T[], T[]> change)
            where T : BaseData
        {
            var store = game.Get<DataStore>();
            var records = change([.. store.Get<T>().Items]);
            // Removes the table's provider from the store's private field, so that Populate can
            // put the changed records in its place. The new records were copied out beforehand.
            // Renaming that field breaks this line.
            var providers = typeof(DataStore).GetField("_allProviders", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(store);
            ((IDictionary)providers!).Remove(typeof(T));
            store.Populate(records);
            return game;
        }

        private void Dismiss(ModalDialogView dialog, List<string>? read)
        {
            read?.AddRange(dialog.Object.FindAll<Label>().Select(label => label.Text));

            // She says no to questions.
            var answer = dialog is GenericModalDialogView ? "Decline" : "Accept";
            // False sorts before true, so the button with the wanted name comes first. Without one
            // it is the first button found, and without any buttons the tap goes to the point (1,
            // 1).
            var button = dialog.Object.FindAll<ModalDialogViewButton>().MinBy(button => button.Object.Name != answer);
            game.TapAt(button?.Transform.Position.AsVector2() ?? Vector2.One);
        }
    }
}
