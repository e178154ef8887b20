namespace Amberlea.Time;

public sealed class ServerTimeNotYetValidException()
    : Exception("Epoch has not been set yet! We are unable to get the current time until we've received it from the server!");
