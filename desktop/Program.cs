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

            WindowLibrary.Find();
            using var window = new GameWindow(options);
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

    private static int Fail(string? reason)
    {
        if (reason is null)
            return 0;

        Console.Error.WriteLine($"Amberlea ended: {reason}");
        return 1;
    }
}
