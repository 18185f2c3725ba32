/// <summary>Nobody else on the machine reads the player's files. On Windows his program data are closed to others anyway.</summary>
internal static class PrivateFolder
{
    private const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    public static void Close(string folder)
    {
        if (OperatingSystem.IsWindows()) return;
        try
        {
            // Files that come later lie in a closed folder. These may be copied out of it.
            foreach (var entry in Directory.GetFileSystemEntries(folder).Prepend(folder))
                if (File.GetUnixFileMode(entry) is var mode && (mode & Owner) != mode) File.SetUnixFileMode(entry, mode & Owner);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"Warning: Others can read the player's files: {error.Message}");
        }
    }
}
