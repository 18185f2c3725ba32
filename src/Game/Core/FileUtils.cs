namespace Stonewake.Game.Core;

/// <summary>Files of the game's own, by their path below its data folder or its cache. A refusing disk is a line in the log.</summary>
public static class FileUtils
{
    public static string GetDeviceStoragePath(string path, bool toCache = false) =>
        Path.Combine(toCache ? World.Current.Device.CacheFolder : World.Current.Device.DataFolder, path);

    public static bool FileExists(string path, bool toCache = false) => File.Exists(GetDeviceStoragePath(path, toCache));

    /// <summary>Null if there is no such file or it cannot be read.</summary>
    public static string? ReadText(string path, bool toCache = false)
    {
        string? text = null;
        if (FileExists(path, toCache)) Try(path, () => text = File.ReadAllText(GetDeviceStoragePath(path, toCache)));
        return text;
    }

    /// <summary>The file appears, or changes, only when all of it is written.</summary>
    public static bool WriteText(string path, string text, bool toCache = false) => Try(path, () =>
    {
        var file = GetDeviceStoragePath(path, toCache);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file + ".new", text);
        File.Move(file + ".new", file, overwrite: true);
    });

    public static bool RemoveFileInDeviceStorage(string path, bool toCache = false) => Try(path, () => File.Delete(GetDeviceStoragePath(path, toCache)));

    /// <summary>With everything in it.</summary>
    public static bool RemoveDirectoryInDeviceStorage(string path, bool toCache = false) => Try(path, () =>
    {
        if (Directory.Exists(GetDeviceStoragePath(path, toCache))) Directory.Delete(GetDeviceStoragePath(path, toCache), recursive: true);
    });

    public static bool RenameFileInDeviceStorage(string path, string newPath, bool toCache = false) =>
        Try(path, () => File.Move(GetDeviceStoragePath(path, toCache), GetDeviceStoragePath(newPath, toCache)));

    /// <summary>Directly in the folder; none if there is no such folder.</summary>
    public static IReadOnlyList<FileInfo> GetFilesInDeviceStorage(string path, bool toCache = false) =>
        new DirectoryInfo(GetDeviceStoragePath(path, toCache)) is { Exists: true } folder ? folder.GetFiles() : [];

    public static IReadOnlyList<DirectoryInfo> GetDirectoriesInDeviceStorage(string path, bool toCache = false) =>
        new DirectoryInfo(GetDeviceStoragePath(path, toCache)) is { Exists: true } folder ? folder.GetDirectories() : [];

    /// <summary>The value of the first text of the form name:value, or "".</summary>
    public static string getParam(string[] texts, string name)
    {
        foreach (var text in texts)
            if (text.Split(':') is [var key, var value] && key == name) return value;
        return "";
    }

    private static bool Try(string path, Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warning($"{path}: {error.Message}");
            return false;
        }
    }
}
