using System.Globalization;
using System.Runtime.CompilerServices;

namespace Amberlea.Tests;

internal static class Culture
{
    /// <summary>Tests read numbers as the invariant culture writes them, on whatever machine they run.</summary>
    [ModuleInitializer]
    internal static void Settle() => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
}
