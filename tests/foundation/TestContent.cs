using Quillon.Keystrand.DLC;

namespace Amberlea.Tests.Foundation;

/// <summary>Packs downloadable content with the key of the tests.</summary>
internal static class TestContent
{
    public const string KEY = "0123456789abcdef";

    public static string Encrypt(string text) => new EncryptionProvider(KEY).Encrypt(text);
}
