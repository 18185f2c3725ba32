namespace Stonewake.Server.Storage;

/// <summary>A file that nobody needs any more. Where another program holds it, the next start clears it up.</summary>
internal static class Leftover
{
    public static void Delete(string file)
    {
        try { File.Delete(file); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
    }
}
