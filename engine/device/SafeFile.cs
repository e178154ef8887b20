namespace Engine;

/// <summary>Replaces a file as a whole: whenever the game ends, there is either the old content or the new one.</summary>
public static class SafeFile
{
    public static void Write(string path, string text) => Replace(path, half => File.WriteAllText(half, text));

    public static void Write(string path, byte[] content) => Replace(path, half => File.WriteAllBytes(half, content));

    private static void Replace(string path, Action<string> write)
    {
        var half = path + ".new";
        write(half);
        File.Move(half, path, overwrite: true);
    }
}
