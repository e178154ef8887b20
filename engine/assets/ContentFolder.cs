namespace Engine;

/// <summary>Finds the built content: beside a published program, or in the checkout above a program that was just built.</summary>
public static class ContentFolder
{
    public static string Find()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(beside))
            return beside;

        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "content", "Content.targets")))
                return Path.Combine(folder.FullName, "content", "built");

        throw new DirectoryNotFoundException(
            $"There is no built content beside or above {AppContext.BaseDirectory}. Build the project again.");
    }
}
