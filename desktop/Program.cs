using System.Globalization;
using System.Runtime;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>Starts the game in a window.</summary>
internal static class Program
{
    private static int Main(string[] arguments)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = ReadableCulture.Of(CultureInfo.CurrentCulture);
        var isWatched = true;
        try
        {
            var options = Options.Read(arguments);
            if (options.ShowsHelp)
            {
                Console.WriteLine(Options.HELP);
                return 0;
            }

            isWatched = !Console.IsErrorRedirected || options.IsUnattended;
            WindowLibrary.Find();
            using var folder = new DataFolder(
                DataFolder.Chosen, mayLeaveNoTrace: options is not { Scene: null, Gallery: null, Capture: null, Level: null });
            CompileAhead(folder.Location);
            using var window = new GameWindow(options, folder.Location);
            window.Run();
            return window.Failure is { } failure ? Fail(failure, isWatched) : 0;
        }
        catch (UsageException exception)
        {
            return Fail(exception.Message, isWatched);
        }
        catch (NoSuitableGraphicsDeviceException)
        {
            return Fail("This computer can't draw the game with OpenGL. A newer graphics driver may help.", isWatched);
        }
        catch (Exception exception)
        {
            Console.Error.WriteLine(exception.StackTrace);
            return Fail($"{exception.GetType().Name}: {exception.Message}", isWatched);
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

    /// <param name="isWatched">Somebody reads the terminal. After a double click there is none.</param>
    private static int Fail(string reason, bool isWatched)
    {
        Console.Error.WriteLine($"Amberlea ended: {reason}");
        if (!isWatched && !NativeWindow.Tell("Amberlea", reason))
            FailureWindow.Show(reason);
        return 1;
    }
}
