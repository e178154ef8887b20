/*
 * Lists and links the accounts of the calling player, erases the player, and changes the name and
 * picture shown to others. Each answer method gets the Call, works on the database as call.Player,
 * and returns an object or throws RefusedException. Record describes one account by joining its
 * type and id with what Documents.User knows of the player. Maker accounts are looked up through
 * MakerAccounts.
 */
using Hubline;
using static Hubline.Constants;
using static Hubline.Constants.errors;

namespace Amberlea.Server;

/// <summary>The accounts with which a player can log in, and what they say of the person.</summary>
internal static class Accounts
{
    /// <summary>
    /// The rows are all read into a list before Record runs its own queries for each of them.
    /// </summary>
    public static object List(Call call) => new GetAccountsData
    {
        userAccounts = call.Data.List(
            $"SELECT type, id FROM accounts WHERE player = {call.Player}",
            row => (Type: row.GetInt32(0), Id: row.GetString(1))).ConvertAll(account => Record(call, account.Type, account.Id)),
    };

    /// <summary>Links a maker account. It belongs to one player only, and a player has only one.</summary>
    public static object Add(Call call)
    {
        var account = call.Read<Link>();
        if (account.account_type != (int)AccountTypes.QUILLON_LOGIN)
            throw new RefusedException(ERROR_EXTERNAL_LOGIN_FAILED);

        // A token for which no owner is found gives null, and so a refusal before anything is
        // written.
        var id = MakerAccounts.OwnerOf(call, account.access_token) ?? throw new RefusedException(ERROR_QUILLON_LOGIN_FAILED);
        // The answer 0 stands for nobody, as player numbers do elsewhere.
        var owner = call.Data.Value<long>($"SELECT player FROM accounts WHERE type = {account.account_type} AND id = {id}");
        // Linking one's own account again succeeds and changes nothing, so the game may repeat the
        // call.
        if (owner == call.Player)
            return new EmptyData();
        if (owner != 0)
            throw new RefusedException(ERROR_SOCIAL_ACCOUNT_EXISTS_UNMOVABLE);
        // The id was found free above, so zero inserted rows mean that this player already has an
        // account of this type.
        if (call.Data.Run($"INSERT OR IGNORE INTO accounts (type, id, player) VALUES ({account.account_type}, {id}, {call.Player})") == 0)
            throw new RefusedException(ERROR_DUPLICATE_SOCIAL_ACCOUNT_TYPE);

        return new EmptyData();
    }

    /// <summary>Everything goes: whatever belongs to a player is deleted with the player.</summary>
    public static object Erase(Call call)
    {
        // This comes before the deletion, which takes the player's linked accounts along.
        MakerAccounts.EraseOwnerOf(call);
        call.Data.Run($"DELETE FROM players WHERE id = {call.Player}");
        call.Data.ForgetDeleted();
        return new EmptyData();
    }

    public static object SetDisplayDetails(Call call)
    {
        var details = call.Read<DisplayDetails>();
        // AtMost refuses a longer text instead of cutting it, and lets null through. A member left
        // out therefore clears its column.
        call.Data.Run(
            $"""
             UPDATE players SET username = {details.display_name.AtMost(64)}, display_picture = {details.display_picture.AtMost(512)}, updated_on = {call.Now}
             WHERE id = {call.Player}
             """);
        return new EmptyData();
    }

    /// <summary>
    /// The id is used to find an address for maker accounts; for other types the address comes from
    /// the player's own row.
    /// </summary>
    public static UserAccountStruct Record(Call call, int type, string id)
    {
        var user = Documents.User(call);
        return new()
        {
            user_id = (string?)user["id"],
            account_type = type,
            account_id = id,
            username = (string?)user["username"],

            // Who began as a guest has told the game no address.
            email = type == (int)AccountTypes.QUILLON_LOGIN
                ? call.Data.Value<string>($"SELECT email FROM makers WHERE id = {id}")
                : (string?)user["email"],
            display_picture = (string?)user["display_picture"],
        };
    }

    private sealed record Link(int account_type, string? access_token);

    private sealed record DisplayDetails(string? display_name, string? display_picture);
}
