namespace Stonewake.Game.Platform;

/// <summary>What the game asks of the machine it runs on.</summary>
public sealed class DeviceUtilsManager : Component
{
    public static DeviceUtilsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<DeviceUtilsManager>();

    /// <summary>Language and region, joined by "-".</summary>
    public string GetDeviceLanguage() => World.Current.Device.Language is var language && language.Contains('-') ? language : language + "-UK";

    public string GetDeviceCountryCode() => GetDeviceLanguage().Split('-')[1].ToUpperInvariant();
}
