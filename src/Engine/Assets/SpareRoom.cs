namespace Stonewake.Engine.Assets;

/// <summary>What is kept only to be quicker the next time never takes the last room of a disk: the player's game needs it.</summary>
public static class SpareRoom
{
    private const long Untouched = 100 << 20;

    /// <param name="folder">An existing one on the disk in question.</param>
    public static bool Has(string folder, long bytes)
    {
        try { return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace - bytes > Untouched; }
        // Some systems can't say it of a folder on another computer.
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException) { return true; }
    }
}
