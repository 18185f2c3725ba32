namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Files beside the downloads themselves: what is known about them. A disk that refuses costs a line in the log and no more.</summary>
internal sealed class Disk(DiskDriver driver)
{
    /// <summary>-1 without such a file, null if the disk does not say it.</summary>
    public long? SizeOf(string file) => Try<long?>(file, () => driver.File_Exists(file) ? driver.File_GetInfo(file).Length : -1);

    public JsonNode? File_ReadJSON(string file) => Try(file, () => driver.File_Exists(file) ? JsonReading.Parse(driver.File_ReadAllText(file)) : null);

    public void File_WriteJSON(string file, JsonObject json) => Try(file, () =>
    {
        var folder = Path.GetDirectoryName(file)!;
        if (!driver.Directory_Exists(folder)) driver.Directory_CreateDirectory(folder);
        driver.File_WriteAllText(file, json.ToJsonString());
        return true;
    });

    private static T? Try<T>(string file, Func<T?> work)
    {
        try { return work(); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Debug.TaggedLogWarning(LogManager.CACHE, $"{Path.GetFileName(file)}: {error.Message}");
            return default;
        }
    }
}
