/*
 * Records what players earn and spend as rows in bookings, and works out the balance from them.
 * Earn, Spend and Initialise check the call and hand it to Book, which inserts a row and lets
 * Answer report its id and the new balance. No balance is stored, so the order of the bookings
 * doesn't matter to the sum.
 */
using Hubline;
using static Hubline.Constants.errors;

namespace Amberlea.Server;

/// <summary>The ledger of premium currency. Bookings made offline come in any order, so a balance may be negative for a while.</summary>
internal static class Currency
{
    private const string START = "start";

    public static object Earn(Call call)
    {
        var record = call.Read<AddHC>();
        // Earnings are zero or more and costs zero or less, so a plain sum gives the balance: 100
        // earned and -30 spent leave 70.
        return record.amount < 0 ? throw new RefusedException(ERROR_PARAMS_INCORRECT)
            : Book(call, "earn", record.source, record.amount, 1, record.last_transaction);
    }

    public static object Spend(Call call)
    {
        var record = call.Read<SpendHC>();
        // The cost is booked as sent. The quantity is recorded beside it and not multiplied in.
        return record.cost > 0 ? throw new RefusedException(ERROR_PARAMS_INCORRECT)
            : Book(call, "spend", record.item, record.cost, record.quantity, record.last_transaction);
    }

    /// <summary>A player starts once: repeated, the call changes nothing.</summary>
    public static object Initialise(Call call)
    {
        var record = call.Read<AddHC>();
        // With a start booked already, its id is answered again, together with the balance as it
        // is now.
        var first = call.Data.Value<long>($"SELECT id FROM bookings WHERE player = {call.Player} AND kind = {START}");
        return first == 0 ? Book(call, START, record.source, record.amount, 1, 0) : Answer(call, first);
    }

    private static HCTransactionData Book(Call call, string kind, string? name, int amount, int quantity, int lastTransaction) =>
        Answer(call, call.Data.Insert(
        $"""
         INSERT INTO bookings (player, kind, name, amount, quantity, last_transaction, created_on)
         VALUES ({call.Player}, {kind}, {name.AtMost(256)}, {amount}, {quantity}, {lastTransaction}, {call.Now})
         """));

    /// <summary>
    /// Runs after the insertion, so the sum includes the new booking. It is added up as a long and
    /// clamped, since the game takes an int.
    /// </summary>
    private static HCTransactionData Answer(Call call, long booking) => new()
    {
        hc_transaction_id = (uint)booking,
        current_hc = (int)Math.Clamp(
            call.Data.Value<long>($"SELECT sum(amount) FROM bookings WHERE player = {call.Player}"), int.MinValue, int.MaxValue),
    };
}
