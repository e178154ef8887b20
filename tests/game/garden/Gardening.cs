using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Tests.Garden;

/// <summary>What tests do in the garden.</summary>
internal static class Gardening
{
    public const string DAISY = "FLOWER_001";
    public const string SHRUB = "FLOWER_021";
    public const string RADISH = "FLOWER_101";

    extension(HeadlessGame game)
    {
        public GardenGridEntityListController Garden => game.Get<GardenGridEntityListController>();

        public GardenGridEntityViewListController Views => game.Runtime.Scenes.Find<GardenGridEntityViewListController>()!;

        /// <summary>The seedling of a new game.</summary>
        public FlowerController Clover => game.Garden.AllFlowerControllers.Values.First();

        /// <summary>Puts a seedling on a cell, as the edit menu does.</summary>
        public PlantController Plant(string item, int x, int y)
        {
            var (id, cell) = (new ID(item), new Vector2Int(x, y));
            return (game.Get<DataStore>().Get<FlowerData>().TryGet(id, out var data) ? data.Group : default) switch
            {
                FlowerGroup.FLOWER => game.Get<FlowerController.NewFactory>().Create(id, cell),
                FlowerGroup.CROP => game.Get<CropController.NewFactory>().Create(id, cell),
                FlowerGroup.SHRUB => game.Get<ShrubController.NewFactory>().Create(id, cell),
                FlowerGroup.UNKNOWN => game.Get<TreeController.NewFactory>().Create(id, cell),
            };
        }

        /// <summary>Puts a flower in bloom on a cell.</summary>
        public FlowerController Bloom(string item, int x, int y) =>
            game.Discover(item).Get<FlowerController.NewFactory>().Create(new(item), new(x, y), stageIndex: 1, interactionCount: 0);

        /// <summary>The player knows these kinds already, so that none of them is announced.</summary>
        public HeadlessGame Discover(params string[] items)
        {
            foreach (var item in items)
                game.Garden.MarkEntityAsDiscovered(new(item), entityUniqueID: null);
            return game;
        }

        /// <summary>Runs a visit to its end at once, and the rest after it as well. What they leave waits for a tap.</summary>
        public HeadlessGame Tend(ProgressableEntityController entity)
        {
            game.Runtime.Enter();
            entity.Interact();
            entity.InteractionTimer!.HurryTimerFully();
            entity.HurryCooldownTimer();
            return game.Play(0.1);
        }

        public TView ViewOf<TView>(GridEntityController entity)
            where TView : GridEntityView => (TView)game.Views.GridEntityViews[entity.GridPosition];

        /// <summary>Where the middle of an entity's picture is in the window.</summary>
        public Vector2 PointOn(GridEntityController entity) =>
            game.Runtime.Drawing.MainCamera!.ToScreen(game.ViewOf<GridEntityView>(entity).Picture.SpriteRenderer.Bounds.Centre);

        public HeadlessGame Tap(GridEntityController entity) => game.TapAt(game.PointOn(entity));

        public string PictureOf(GridEntityController entity) => game.ViewOf<GridEntityView>(entity).Picture.SpriteRenderer.Picture!.Key;

        public ActionMarkerType? MarkerOf(GridEntityController entity) =>
            game.ViewOf<ProgressableEntityView>(entity).UI.EntityActionMarker is { IsShowing: true } marker ? marker.MarkerType : null;
    }
}
