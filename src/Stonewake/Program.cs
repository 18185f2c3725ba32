using System.Security.Cryptography;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Desktop;
using Stonewake.Engine.Platform;
using Stonewake.Game.Core;

var data = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Stonewake");
var log = new EngineLog(Console.Error);
using var host = new DesktopHost("Stonewake", AssetFolder.Find(), new PreferenceStore(Path.Combine(data, "preferences.json"), log), log);
host.World.Device.DataFolder = data;
if (Environment.GetEnvironmentVariable("LANG")?.Split('.')[0] is { Length: > 1 } language && language != "C") host.World.Device.Language = language.Replace('_', '-');
LaunchSettings.Current.ApplicationSecret = RandomNumberGenerator.GetHexString(17);
host.World.Scenes.Open("Init");
host.Run();
