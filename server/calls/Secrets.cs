using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.WebUtilities;

namespace Amberlea.Server;

/// <summary>Tokens and passwords. The database holds only what can't be turned back into them.</summary>
internal static class Secrets
{
    private const int ROUNDS = 600_000;
    private const int LENGTH = 32;

    public static string NewToken() => WebEncoders.Base64UrlEncode(RandomNumberGenerator.GetBytes(LENGTH));

    /// <summary>For tokens: they are random, so a fast hash is enough.</summary>
    public static string Hash(string token) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token)));

    /// <summary>The device that calls, as a hash: its ID opens the accounts of its guests.</summary>
    public static string? DeviceOf(IHeaderDictionary headers) =>
        headers["device-id"].ToString() is { Length: > 0 and <= 128 } device ? Hash(device) : null;

    /// <summary>For passwords: slow, and salted for each.</summary>
    public static string HashPassword(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        return $"{Convert.ToHexStringLower(salt)}.{Convert.ToHexStringLower(Derive(password, salt))}";
    }

    /// <summary>Takes as long for someone without a password.</summary>
    public static bool IsPassword(string password, string? hash)
    {
        var parts = (hash ?? $"{new string('0', 32)}.").Split('.');
        return Equal(Derive(password, Convert.FromHexString(parts[0])), Convert.FromHexString(parts[1]));
    }

    public static bool Equal(ReadOnlySpan<byte> one, ReadOnlySpan<byte> other) => CryptographicOperations.FixedTimeEquals(one, other);

    private static byte[] Derive(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, ROUNDS, HashAlgorithmName.SHA256, LENGTH);
}
