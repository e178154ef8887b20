// Names of ours that .NET or the foundation has too.
global using AssetLoader = Amberlea.AssetManagement.AssetLoading.AssetLoader;
global using Timer = Amberlea.TimeManagement.Timer;
