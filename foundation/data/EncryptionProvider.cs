using System.Security.Cryptography;
using System.Text;

namespace Quillon.Keystrand.DLC;

/// <summary>
/// Packs and reads downloaded content: one character, 16 characters that begin the cipher, one character, and the rest as
/// Base64. Reading a text that is too short, damaged or made with another key fails.
/// </summary>
/// <param name="key">16 characters, the same for those who pack and those who read.</param>
public sealed class EncryptionProvider(string key)
{
    private const int SALT_LENGTH = 16;
    private const string SALT_LETTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    public byte[] DecryptBytes(string encryptedString)
    {
        var salt = encryptedString.Substring(1, SALT_LENGTH);
        var payload = Convert.FromBase64String(encryptedString[(SALT_LENGTH + 2)..]);
        using var aes = NewCipher();
        return aes.DecryptCbc(payload, Encoding.UTF8.GetBytes(salt));
    }

    public string Decrypt(string encryptedString) => Encoding.UTF8.GetString(DecryptBytes(encryptedString));

    public string Encrypt(string text)
    {
        var salt = RandomNumberGenerator.GetString(SALT_LETTERS, SALT_LENGTH);
        using var aes = NewCipher();
        return $"-{salt}-{Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(text), Encoding.UTF8.GetBytes(salt)))}";
    }

    private Aes NewCipher()
    {
        var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(key);
        return aes;
    }
}
