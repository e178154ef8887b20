/*
 * Keeps the questions players send and the replies they get. The player calls Read and Create
 * change the tables first and then answer through List, so the player gets the state after the
 * change. Unanswered and Reply take the database directly and open their own transaction, while
 * the player calls open none themselves. A ticket counts as unanswered as long as no row in
 * ticket_replies points to it, so a single Reply takes it off the keeper's list and frees a place
 * for the player's next question.
 */
using Engine;
using Hubline;
using static Hubline.Constants.errors;

namespace Amberlea.Server;

/// <summary>The players' questions to the server's keeper, and the keeper's replies.</summary>
internal static class SupportDesk
{
    /// <summary>
    /// Counted per player. With four unanswered tickets a fifth is accepted, with five the next is
    /// refused until one of them gets a reply.
    /// </summary>
    private const int MOST_UNANSWERED = 5;
    private const int MOST_FIELDS = 8;

    public static object List(Call call) => new SupportTicketsData { tickets = TicketsOf(call.Data, call.Player) };

    /// <summary>Lists the tickets, whose replies are no longer new from then on.</summary>
    public static object Read(Call call)
    {
        // Runs before the list is built, so new_comments is already 0 for the replies marked here.
        // The subquery keeps it to the player's own tickets.
        call.Data.Run($"UPDATE ticket_replies SET is_read = 1 WHERE ticket IN (SELECT id FROM tickets WHERE player = {call.Player})");
        return List(call);
    }

    public static object Create(Call call)
    {
        var ticket = call.Read<NewTicket>();
        var unanswered = TicketsOf(call.Data, call.Player).Count(t => t.replies.Count == 0);
        // The pattern also fails for null, so missing fields are refused like a ninth one, while
        // an empty set passes. The throw comes before the INSERT, so a refused ticket leaves no
        // row.
        if (string.IsNullOrWhiteSpace(ticket.text) || ticket.fields is not { Count: <= MOST_FIELDS } || unanswered >= MOST_UNANSWERED)
            throw new RefusedException(ERROR_PARAMS_INCORRECT);

        var (text, fields) = (
            ticket.text.AtMost(SupportTicket.MAX_TEXT_LENGTH), Json.Write(ticket.fields).AtMost(SupportTicket.MAX_TEXT_LENGTH));
        call.Data.Run($"INSERT INTO tickets (player, text, fields, created_on) VALUES ({call.Player}, {text}, {fields}, {call.Now})");
        return List(call);
    }

    /// <summary>For the keeper: all tickets that have no reply yet, as JSON.</summary>
    public static string Unanswered(Database data) => Json.Write(data.InTransaction(() => data.List(
        $"SELECT id, text, fields, created_on FROM tickets WHERE id NOT IN (SELECT ticket FROM ticket_replies) ORDER BY id",
        row => new
        {
            id = row.GetInt64(0),
            text = row.GetString(1),
            fields = Json.Read<Dictionary<string, string>>(row.GetString(2)),
            created_on = row.GetInt64(3),
        })));

    /// <returns>False if there is no such ticket.</returns>
    public static bool Reply(Database data, long ticket, string text) =>
        data.InTransaction(
            () => data.Run($"INSERT INTO ticket_replies (ticket, text) SELECT id, {text} FROM tickets WHERE id = {ticket}") > 0);

    /// <summary>
    /// Runs one query for the tickets and two more for each, so 5 tickets take 11. The first list
    /// is complete and its reader closed before the inner queries start.
    /// </summary>
    private static List<SupportTicket> TicketsOf(Database data, long player) =>
    [
        .. data.List(
            $"SELECT id, text FROM tickets WHERE player = {player} ORDER BY id", row => (Id: row.GetInt64(0), Text: row.GetString(1)))
            .Select(ticket => new SupportTicket
            {
                text = ticket.Text,
                replies = data.List($"SELECT text FROM ticket_replies WHERE ticket = {ticket.Id} ORDER BY id", row => row.GetString(0)),
                new_comments = data.Value<int>($"SELECT count(*) FROM ticket_replies WHERE ticket = {ticket.Id} AND is_read = 0"),
            }),
    ];

    private sealed record NewTicket(string? text, Dictionary<string, string>? fields);
}
