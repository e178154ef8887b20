using System.Security.Cryptography;
using System.Text;

namespace Quillon.Keystrand.DLC;

/// <summary>
/// Reads downloaded content: one character, 16 characters that begin the cipher, one character, and the rest as Base64.
/// A text that is too short, damaged or made with another key fails.
/// </summary>
/// <param name="key">16 characters, the same with which the content was packed.</param>
public sealed class EncryptionProvider(string key)
{
    private const int SALT_LENGTH = 16;

    public byte[] DecryptBytes(string encryptedString)
    {
        var salt = encryptedString.Substring(1, SALT_LENGTH);
        var payload = Convert.FromBase64String(encryptedString[(SALT_LENGTH + 2)..]);
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(key);
        return aes.DecryptCbc(payload, Encoding.UTF8.GetBytes(salt));
    }

    public string Decrypt(string encryptedString) => Encoding.UTF8.GetString(DecryptBytes(encryptedString));
}
