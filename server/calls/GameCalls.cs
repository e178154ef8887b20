/*
 * Ties each endpoint of the game to the method that answers it, and runs that method under common
 * rules. Map registers the routes at the start; for each request, MapCall reads the body and hands
 * it to Answer. Answer opens a transaction, checks for maintenance, finds the player through
 * Sessions.Authenticate, calls the method and writes its reply as JSON. Refusals and unreadable
 * input leave the transaction as exceptions and become replies with an error code.
 */
using Engine;
using Hubline;
using static Hubline.Constants.errors;

namespace Amberlea.Server;

/// <summary>The calls of the game: which there are, who may make them, and how they are refused.</summary>
internal sealed class GameCalls(Database data, PlatformOptions options)
{
    /// <summary>
    /// For calls that bring neither a save nor a report. A call's body is read while the database waits, so a long one would hold up
    /// everybody.
    /// </summary>
    private const int MAX_SMALL_BYTES = 64 * 1024;

    /// <summary>
    /// A new call needs a line here, with Open if it must work without a login and Protected
    /// otherwise. One that may exceed MAX_SMALL_BYTES needs its own limit as well.
    /// </summary>
    public void Map(WebApplication app)
    {
        Open(HttpMethods.Get, Endpoints.SETTINGS, Settings.Get);
        Open(HttpMethods.Post, Endpoints.LOGIN, Sessions.Login);
        Open(HttpMethods.Get, Endpoints.RECOVER_USER, Sessions.Recover);
        // Open, because a game can fail before anybody has logged in.
        Open(HttpMethods.Post, Endpoints.LOG, Reports.Add, options.MaxPlayerBytes);

        Protected(HttpMethods.Get, Endpoints.SESSION, Sessions.Get);
        Protected(HttpMethods.Get, Endpoints.USER, Documents.Load);
        Protected(HttpMethods.Post, Endpoints.USER, Documents.Save, options.MaxPlayerBytes);

        Protected(HttpMethods.Get, Endpoints.GET_ACCOUNTS, Accounts.List);
        Protected(HttpMethods.Post, Endpoints.ADD_ACCOUNT, Accounts.Add);
        Protected(HttpMethods.Get, Endpoints.ERASE_DATA, Accounts.Erase);
        Protected(HttpMethods.Post, Endpoints.SET_DISPLAY_DETAILS, Accounts.SetDisplayDetails);

        Protected(HttpMethods.Post, Endpoints.ADD_HC, Currency.Earn);
        Protected(HttpMethods.Post, Endpoints.SPEND_HC, Currency.Spend);
        Protected(HttpMethods.Post, Endpoints.INIT_HC, Currency.Initialise);

        Protected(HttpMethods.Get, Endpoints.CHECK_MAILBOX, Mailbox.List);
        Protected(HttpMethods.Post, Endpoints.READ_MAIL, Mailbox.MarkRead);
        Protected(HttpMethods.Post, Endpoints.CREATE_MAIL, Mailbox.Send);
        Protected(HttpMethods.Post, Endpoints.COUPON_REDEEM, Mailbox.RedeemCoupon);
        // Both endpoints give the same list.
        Protected(HttpMethods.Get, Endpoints.NEWS, News.List);
        Protected(HttpMethods.Get, Endpoints.GLOBAL_NEWS, News.List);

        Protected(HttpMethods.Post, Endpoints.COUNTER_CHECK, Counters.Check);
        Protected(HttpMethods.Post, Endpoints.COUNTER_INCREMENT, Counters.Increment);
        Protected(HttpMethods.Post, Endpoints.SUBSCRIBE, Newsletter.Subscribe);

        Protected(HttpMethods.Get, Endpoints.FRIENDS_GET, Friends.List);
        Protected(HttpMethods.Get, Endpoints.FRIEND_CODE, Friends.Code);
        Protected(HttpMethods.Post, Endpoints.FRIENDS_LINK, Friends.Link);
        Protected(HttpMethods.Post, Endpoints.FRIEND_REMOVE, Friends.Remove);

        Protected(HttpMethods.Get, Endpoints.SUPPORT_TICKETS, SupportDesk.List);
        Protected(HttpMethods.Post, Endpoints.SUPPORT_TICKETS, SupportDesk.Create);
        Protected(HttpMethods.Post, Endpoints.SUPPORT_READ, SupportDesk.Read);

        // Besides doing without a login, these calls are answered during maintenance.
        void Open(string method, string endpoint, Func<Call, object> answer, int mostBytes = MAX_SMALL_BYTES) =>
            MapCall(method, endpoint, answer, needsPlayer: false, mostBytes);
        // These are refused during maintenance, and the player is demanded from
        // Sessions.Authenticate.
        void Protected(string method, string endpoint, Func<Call, object> answer, int mostBytes = MAX_SMALL_BYTES) =>
            MapCall(method, endpoint, answer, needsPlayer: true, mostBytes);
        void MapCall(string method, string endpoint, Func<Call, object> answer, bool needsPlayer, int mostBytes) =>
            app.MapMethods($"/{options.ApiName}/api/{endpoint}", [method], async context =>
            {
                // A plain request delegate: for any other handler the framework compiles an adapter at every start.
                try
                {
                    // The bytes arrive before the transaction begins, so a slow sender doesn't
                    // hold up the database; parsing happens inside it. A null body is refused in
                    // Answer.
                    var body = await context.Request.ReadBodyAsync(mostBytes);
                    var reply = Answer(context.Request.Headers, body, answer, needsPlayer);
                    // Refusals go out this way too, with the same HTTP status as a success. The
                    // game has to look at the errors in the JSON.
                    await Results.Text(reply, "application/json").ExecuteAsync(context);
                }
                catch (BadHttpRequestException unfinished)
                {
                    // A slow network is no fault of the server, which would otherwise log it as one.
                    context.Response.StatusCode = unfinished.StatusCode;
                }
            });
    }

    /// <summary>A refusal is an answer like any other, with a code in it.</summary>
    private string Answer(IHeaderDictionary headers, string? body, Func<Call, object> answer, bool needsPlayer)
    {
        try
        {
            // The catch blocks stand outside on purpose: an exception must leave this function for
            // the transaction to be undone. Whatever has to outlast an error must be returned as a
            // reply, as Mailbox does with wrong coupons.
            return data.InTransaction(() =>
            {
                // Authenticate needs a call to find out who is calling, so the first one has
                // player 0. The method gets a copy with the number filled in.
                var call = new Call(data, options, 0, headers, body ?? throw new RefusedException(ERROR_PARAMS_INCORRECT));
                // Comes before the login check, so that during maintenance everybody is told of
                // it, whatever the state of their session.
                if (needsPlayer && Settings.IsInMaintenance(data))
                    throw new RefusedException(ERROR_GAME_IN_MAINTENANCE);

                var reply = answer(call with { Player = Sessions.Authenticate(call, needsPlayer) });
                // A string is taken for finished JSON. Writing it again would wrap it in quotes.
                return reply as string ?? Json.Write(reply);
            });
        }
        catch (RefusedException refused)
        {
            return Json.Write(new EmptyData { errors = [(int)refused.Code] });
        }
        catch (Exception exception) when (exception is JsonReadException or System.Text.Json.JsonException or OverflowException)
        {
            // Malformed JSON and numbers out of range are the sender's mistakes and are answered
            // like a refusal. Exceptions of other kinds pass through.
            return Json.Write(new EmptyData { errors = [(int)ERROR_PARAMS_INCORRECT] });
        }
    }
}
