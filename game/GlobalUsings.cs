// Names of ours that .NET has too.
global using Timer = Amberlea.TimeManagement.Timer;
