using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace Hubline;

/// <summary>Writes texts encrypted, each byte as three decimal digits.</summary>
public sealed class ReturnedDataSerialiser : IDisposable
{
    private const int KEY_LENGTH = 16;
    private const string KEY_FILE = "cache.key";
    private const string PROTECTED = "protected:";

    /// <summary>A wrong digit makes a whole block of the text random bytes. Only a strict reader notices.</summary>
    private static readonly UTF8Encoding STRICT = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    private readonly Aes _aes = Aes.Create();
    private readonly byte[] _iv;

    /// <param name="secret">Key and initialisation vector, 16 bytes each.</param>
    public ReturnedDataSerialiser(byte[] secret)
    {
        if (secret.Length != 2 * KEY_LENGTH)
            throw new ArgumentException("The secret must hold a key and a vector of 16 bytes each.", nameof(secret));

        _aes.Key = secret[..KEY_LENGTH];
        _iv = secret[KEY_LENGTH..];
    }

    /// <summary>Takes the secret of this installation, which is made at its first start and readable by its user only.</summary>
    public static ReturnedDataSerialiser ForInstallation(string dataFolder) => new(LastingFile.ReadOrMake(
        Path.Combine(dataFolder, KEY_FILE),
        kept => kept.Length == 2 * KEY_LENGTH,
        () => RandomNumberGenerator.GetBytes(2 * KEY_LENGTH)));

    /// <summary>
    /// Replaces the file. A failure is logged as a warning: as an error it would be reported, queued and written again without end.
    /// </summary>
    /// <param name="copy">Where the same is written once more.</param>
    /// <returns>Whether one of them was written.</returns>
    public bool Serialise(string text, string path, string? copy = null)
    {
        var digits = Encrypt(text);
        return SafeFile.TryWrite(path, digits) | (copy is not null && SafeFile.TryWrite(copy, digits));
    }

    /// <summary>Reads a file, or deletes it when it can't be read.</summary>
    /// <returns>Null without a readable file.</returns>
    public string? Deserialise(string path)
    {
        if (!File.Exists(path))
            return null;
        if (TryDecrypt(File.ReadAllText(path), "Failed to deserialise. File is deleted.") is { } text)
            return text;

        SafeFile.Delete(path);
        return null;
    }

    /// <summary>Makes a secret fit to stand in a readable file.</summary>
    public string? Protect(string? secret) => string.IsNullOrEmpty(secret) ? secret : PROTECTED + Encrypt(secret);

    /// <returns>The secret again; a text that was never protected as it is; null when another installation protected it.</returns>
    public string? Unprotect(string? text) => text?.StartsWith(PROTECTED, StringComparison.Ordinal) == true
        ? TryDecrypt(text[PROTECTED.Length..], "A kept secret can't be read.")
        : text;

    public void Dispose() => _aes.Dispose();

    private string Encrypt(string text)
    {
        var encrypted = _aes.EncryptCbc(Encoding.UTF8.GetBytes(text), _iv);
        return string.Create(encrypted.Length * 3, encrypted, static (digits, bytes) =>
        {
            // By hand: the library's formatting was the largest part of a save.
            for (int i = 0, at = 0; i < bytes.Length; i++)
            {
                digits[at++] = (char)('0' + (bytes[i] / 100));
                digits[at++] = (char)('0' + (bytes[i] / 10 % 10));
                digits[at++] = (char)('0' + (bytes[i] % 10));
            }
        });
    }

    /// <returns>Null for what is damaged, or was encrypted by another installation.</returns>
    private string? TryDecrypt(string digits, string warning)
    {
        try
        {
            return Decrypt(digits);
        }
        catch (Exception exception) when (exception
            is FormatException or OverflowException or CryptographicException or DecoderFallbackException)
        {
            Log.Warning($"{warning} {exception.Message}");
            return null;
        }
    }

    private string Decrypt(string digits)
    {
        if (digits.Length == 0 || digits.Length % 3 != 0)
            throw new FormatException("The file is cut off.");

        var bytes = new byte[digits.Length / 3];
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] = byte.Parse(digits.AsSpan(i * 3, 3), NumberStyles.None, CultureInfo.InvariantCulture);

        // Once in some ten thousand times random bytes are a text, but hardly ever one without control characters.
        var text = STRICT.GetString(_aes.DecryptCbc(bytes, _iv));
        return text.Any(c => c < ' ' && !char.IsWhiteSpace(c)) ? throw new FormatException("It holds random bytes.") : text;
    }
}
