using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>Real time that also counts while the machine sleeps. On Linux .NET's own stopwatch stands still then.</summary>
internal static partial class SteadyTime
{
    private const int CLOCK_BOOTTIME = 7;

    public static double Seconds =>
        OperatingSystem.IsLinux() && ClockGetTime(CLOCK_BOOTTIME, out var time) == 0
            ? time.Seconds + (time.Nanoseconds / 1e9)
            : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int ClockGetTime(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(nint Seconds, nint Nanoseconds);
}
