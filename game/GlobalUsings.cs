// What every feature stands on.
global using Amberlea.Assets;
global using Amberlea.Core;
global using Amberlea.Data;
global using Amberlea.Dialogs;
global using Amberlea.Items;
global using Amberlea.Time;
global using Amberlea.UI;
global using Engine;
// Names of ours that .NET or the foundation has too.
global using AssetLoader = Amberlea.Assets.AssetLoader;
global using Timer = Amberlea.Time.Timer;
