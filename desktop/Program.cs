using System.Runtime;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>Starts the game in a window.</summary>
internal static class Program
{
    private static int Main(string[] arguments)
    {
        try
        {
            var options = Options.Read(arguments);
            if (options.ShowsHelp)
            {
                Console.WriteLine(Options.HELP);
                return 0;
            }

            using var folder = new DataFolder(mayLeaveNoTrace: options is not { Scene: null, Gallery: null, Capture: null, Level: null });
            CompileAhead(folder.Location);
            WindowLibrary.Find();
            using var window = new GameWindow(options, folder.Location);
            window.Run();
            return Fail(window.Failure);
        }
        catch (Exception exception) when (exception is UsageException or NoSuitableGraphicsDeviceException)
        {
            return Fail(exception.Message);
        }
        catch (Exception exception)
        {
            Console.Error.WriteLine(exception.StackTrace);
            return Fail($"{exception.GetType().Name}: {exception.Message}");
        }
    }

    /// <summary>
    /// The runtime notes which methods a start needs, and at the next one compiles them on another core before they are called.
    /// </summary>
    private static void CompileAhead(string folder)
    {
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile("start.jit");
    }

    private static int Fail(string? reason)
    {
        if (reason is null)
            return 0;

        Console.Error.WriteLine($"Amberlea ended: {reason}");
        return 1;
    }
}
