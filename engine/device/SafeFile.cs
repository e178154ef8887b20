namespace Engine;

public static class SafeFile
{
    /// <summary>Replaces a file as a whole: whenever the game ends, there is either the old content or the new one.</summary>
    public static void Write(string path, string text)
    {
        var half = path + ".new";
        File.WriteAllText(half, text);
        File.Move(half, path, overwrite: true);
    }
}
