using System.Security.Cryptography;
using System.Text;

namespace Amberlea.Tests.Foundation;

/// <summary>Packs downloadable content as the game expects it.</summary>
internal static class TestContent
{
    public const string KEY = "0123456789abcdef";

    private const string SALT = "fedcba9876543210";

    public static string Encrypt(string text)
    {
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(KEY);
        return $"-{SALT}-{Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(text), Encoding.UTF8.GetBytes(SALT)))}";
    }
}
