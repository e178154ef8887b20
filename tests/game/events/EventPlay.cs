using Amberlea.Events;

namespace Amberlea.Tests.Events;

/// <summary>Takes a player through the calendar and its dialogs.</summary>
internal static class EventPlay
{
    public const string AMBER = "ITEM_HC";
    public const string NECTAR = "ITEM_NECTAR";
    public const string MARKET_ROW = "UPGRADE_CLEARFOG_003";

    /// <summary>A Friday, on which the snail comes too.</summary>
    public static readonly DateTime FAIR = new(2027, 4, 2, 10, 0, 0, DateTimeKind.Utc);

    public static readonly DateTime MARKET = FAIR.AddDays(14);
    public static readonly TimeSpan LENGTH = TimeSpan.FromDays(3);

    /// <summary>A player who has opened Market Row and starts her game a minute after the given time.</summary>
    public static HeadlessGame At(DateTime time, TimeSpan timeZone = default) =>
        HeadlessGame.AtLevel(5, timeZone).Give(MARKET_ROW).RestartAt(time.AddMinutes(1));

    extension(HeadlessGame game)
    {
        public EventDirector Director => game.Get<EventDirector>();

        public ShipmentEventController Shipment => game.Director.ShipmentEventControllers.Values.Single();

        public DateTime Now => game.Get<TimeController>().Now;

        public bool Shows(string screen) => game.Screens.Split(' ').Contains(screen);

        public HeadlessGame RestartAt(DateTime time) => game.Restart(after: time - game.Now).Play();

        /// <summary>Lets the clock run on in the open game, until the calendar has had a look at it.</summary>
        public HeadlessGame WaitUntil(DateTime time) => game.Skip(time - game.Now).Frames(210, seconds: 0.1);

        public HeadlessGame Set(string item, int amount)
        {
            var change = amount - game.Amount(item);
            if (change < 0)
                game.Get<Inventory>().RemoveAmount(new ID(item), -change);
            return change > 0 ? game.Give(item, change) : game;
        }

        /// <summary>Taps every line and dialog away: by its close button if it has one, else by accepting.</summary>
        public HeadlessGame GoOn()
        {
            var dialogs = game.Get<ModalDialogController>();
            return game.Until(() => dialogs.DialogQueueLength == 0 && dialogs.CanDisplayDialog, "the end of the dialogs", () =>
            {
                game.Play(0.5);
                if (WAYS_ON.FirstOrDefault(game.Has) is { } way)
                    game.Tap(way);
            });
        }

        public HeadlessGame Fill(params IEnumerable<ShipmentEventModel.ItemRequirement> crates)
        {
            foreach (var crate in crates)
            {
                game.Give(crate.Item.ItemID, crate.Item.Amount);
                game.Shipment.CommitItems(crate, game.Shipment.Model.Rows[crate.RowIndex], crate.RowIndex);
            }

            return game;
        }
    }

    private static readonly string[] WAYS_ON = ["Bubble/Continue", "Tap area", "Dialog/Close", "Accept"];
}
