namespace Amberlea.Data;

/// <summary>Names things that are made while playing: plants, orders, sounds that go on.</summary>
public static class GUIDGenerator
{
    /// <returns>22 characters that no other call returns.</returns>
    public static string NewGUID() => Convert.ToBase64String(Guid.NewGuid().ToByteArray()).TrimEnd('=');
}
