/*
 * Adds to HeadlessGame the steps that tests with bees share, written as an extension block so that
 * they read like the game's own methods. Usually Work puts something on FREE_CELL and hands over
 * what it costs, Send gives it to a bee as her task, and Bee, FigureOf and Progress show what
 * became of it. Work uses the same cell for its pieces, so a game has room for one at a time.
 */
using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.Tests.Garden;

namespace Amberlea.Tests.Bees;

/// <summary>What tests do with bees.</summary>
internal static class Beekeeping
{
    public const string PIM = "BEE_GARDENER_01";
    public const string DORRIT = "BEE_GARDENER_02";
    public const string VIVIAN = "BEE_EXPLORER_01";

    /// <summary>A cell of the starting garden that is free, and in sight.</summary>
    public static readonly Vector2Int FREE_CELL = new(8, 7);

    extension(HeadlessGame game)
    {
        public BeeController Bee(string id) => game.Get<BeeListController>().AllBees[id];

        public BeeView FigureOf(string id) => game.Find("Bees/" + id).Get<BeeView>()!;

        // Throws if she does not have the chore at her present rank, so a test may have to add it
        // first.
        public int Progress(string beeID, string chore) => game.Bee(beeID).BeeModel.BeeChores[chore].CurrentProgress;

        /// <summary>Starts a visit as the status panel does.</summary>
        public HeadlessGame Send(string beeID, ProgressableEntityController entity)
        {
            // The thing is touched before the bee is assigned. She has to be free, since
            // AssignTask throws for a bee who already has a task.
            game.Runtime.Enter();
            entity.Interact();
            game.Get<BeeListController>().AssignTask(beeID, entity.EntityID);
            return game;
        }

        /// <summary>Puts a piece of work on the free cell, and gives the tools for it.</summary>
        public ProgressableEntityController Work(string kind)
        {
            var entity = Create();
            game.Play(0.5);
            // Matches a cost of exactly one kind of item. With no cost or several kinds nothing is
            // given.
            if (entity.SequenceModel.CurrentElement.Cost is [var cost])
                game.Give(cost.ItemID.Value, cost.Amount);
            return entity;

            ProgressableEntityController Create()
            {
                switch (kind)
                {
                    case "weed":
                        var weed = game.Get<WeedController.NewFactory>().Create(new("WEED"), FREE_CELL);
                        // The weed is registered with the garden by hand here, which the other
                        // kinds do without.
                        game.Garden.Register(weed);
                        return weed;
                    case "tired flower":
                        var flower = game.Bloom(Gardening.DAISY, FREE_CELL.X, FREE_CELL.Y);
                        // Takes all the nectar it has, which leaves the flower in need of water.
                        flower.DeductNectar(flower.Model.CurrentNectar, secondsSinceCollection: 0);
                        return flower;
                    case "ripe radish":
                        var radish = game.Discover(Gardening.RADISH).Plant(Gardening.RADISH, FREE_CELL.X, FREE_CELL.Y);
                        // Tends and collects in turn for as long as the radish is in its nurturing
                        // stage, so the number of rounds follows from the plant's data and is not
                        // fixed here.
                        while (radish.Stage == FlowerStage.Nurturing)
                        {
                            game.Tend(radish);
                            radish.CollectInteractionCooldownRewards();
                        }

                        return radish;
                    default:
                        // MINE_ROCK_01 goes to the mine factory by its prefix, while TREE_001 is
                        // planted. A mistyped kind also ends up in Plant.
                        return kind.StartsWith("MINE", StringComparison.Ordinal)
                            ? game.Get<MineController.NewFactory>().Create(new(kind), FREE_CELL)
                            : game.Plant(kind, FREE_CELL.X, FREE_CELL.Y);
                }
            }
        }
    }
}
