using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>Real time that also counts while the machine sleeps. .NET's own stopwatch does so only on Windows.</summary>
internal static partial class SteadyTime
{
    private const int CLOCK_BOOTTIME = 7;

    /// <summary>On Linux the clock of this name sleeps too, and has another number.</summary>
    private const int CLOCK_MONOTONIC_OF_MACOS = 6;

    private static readonly int? _clock =
        OperatingSystem.IsLinux() ? CLOCK_BOOTTIME
        : OperatingSystem.IsMacOS() ? CLOCK_MONOTONIC_OF_MACOS
        : null;

    public static double Seconds =>
        _clock is { } clock && ClockGetTime(clock, out var time) == 0
            ? time.Seconds + (time.Nanoseconds / 1e9)
            : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int ClockGetTime(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(nint Seconds, nint Nanoseconds);
}
