namespace Stonewake.Game.Core;

/// <summary>Files of the game's own, by their path below its data folder or its cache.</summary>
public static class FileUtils
{
    /// <summary>The value of the first text of the form name:value, or "".</summary>
    public static string getParam(string[] texts, string name)
    {
        foreach (var text in texts)
            if (text.Split(':') is [var key, var value] && key == name) return value;
        return "";
    }

    public static string GetDeviceStoragePath(string path, bool toCache = false) =>
        Path.Combine(toCache ? World.Current.Device.CacheFolder : World.Current.Device.DataFolder, path);
}
