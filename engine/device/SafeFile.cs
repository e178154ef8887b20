using System.Text;

namespace Engine;

/// <summary>
/// Replaces a file as a whole: whenever the game ends or the power fails, there is either the old content or the new one.
/// </summary>
public static class SafeFile
{
    private const UnixFileMode OWN = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <param name="isSecret">Only the user of this machine may read it.</param>
    public static void Write(string path, string text, bool isSecret = false) => Write(path, Encoding.UTF8.GetBytes(text), isSecret);

    /// <inheritdoc cref="Write(string, string, bool)"/>
    public static void Write(string path, byte[] content, bool isSecret = false)
    {
        // One that was left behind may belong to another user.
        var half = path + ".new";
        Remove(half);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, BufferSize = 0 };
        if (isSecret && !OperatingSystem.IsWindows())
            options.UnixCreateMode = OWN;
        using (var file = new FileStream(half, options))
            file.Write(content);
        Replace(path, half);
    }

    /// <summary>For what the next write makes up for: a failure is only a warning.</summary>
    public static bool TryWrite(string path, string text, bool isSecret = false) =>
        Try(path, "written", () => Write(path, text, isSecret));

    /// <summary>Puts a finished file in the place of another.</summary>
    public static void Replace(string path, string by)
    {
        // The disk may note the new name long before the content.
        using (var file = File.OpenHandle(by, access: FileAccess.ReadWrite))
            RandomAccess.FlushToDisk(file);
        Unlock(path);
        File.Move(by, path, overwrite: true);
    }

    /// <summary>Where that fails, it is a warning.</summary>
    public static void Delete(string path) => Try(path, "deleted", () => Remove(path));

    /// <summary>The name under which <see cref="PutAside"/> keeps it.</summary>
    public static string Aside(string path) => path + ".damaged";

    /// <summary>Keeps a file that the game can't use, or a folder in its place, under another name.</summary>
    public static void PutAside(string path)
    {
        if (!Path.Exists(path))
            return;

        var aside = Aside(path);
        if (Directory.Exists(aside))
            Directory.Delete(aside, recursive: true);
        Remove(aside);
        Directory.Move(path, aside);
    }

    /// <summary>
    /// Makes a file or folder of this user readable and writable: what was copied from a read-only medium isn't. Another user's stays so.
    /// </summary>
    public static void Unlock(string path)
    {
        if (!Path.Exists(path))
            return;

        Try(path, "unlocked", () =>
        {
            if (OperatingSystem.IsWindows())
                File.SetAttributes(path, File.GetAttributes(path) & ~FileAttributes.ReadOnly);
            else if (File.GetUnixFileMode(path) is var mode && !mode.HasFlag(OWN))
                File.SetUnixFileMode(path, mode | OWN);
        });
    }

    /// <summary>Lets only the user of this machine read a file that may have been made without that care. None is no failure.</summary>
    public static void MakePrivate(string path)
    {
        if (!File.Exists(path))
            return;

        Try(path, "kept from other users", () =>
        {
            if (!OperatingSystem.IsWindows() && File.GetUnixFileMode(path) != OWN)
                File.SetUnixFileMode(path, OWN);
        });
    }

    /// <summary>Windows deletes no read-only file.</summary>
    private static void Remove(string path)
    {
        Unlock(path);
        File.Delete(path);
    }

    private static bool Try(string path, string what, Action change)
    {
        try
        {
            change();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path.GetFileName(path)} can't be {what}. {exception.Message}");
            return false;
        }
    }
}
