using System.Runtime.InteropServices;

/// <summary>The language of the machine's user, like "en-US".</summary>
internal static partial class PlayersLanguage
{
    /// <summary>The first one that is set counts. "LANGUAGE" may name several.</summary>
    private static readonly string[] Variables = ["LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"];

    public static string? Find() => All().FirstOrDefault();

    /// <summary>Who only says which language he speaks often says elsewhere where he lives.</summary>
    public static string? FindCountry() => All().Select(Device.CountryOf).FirstOrDefault(static country => country is not null);

    private static IEnumerable<string> All() => Variables
        .Select(static name => Environment.GetEnvironmentVariable(name)?.Split(':', '.', '@')[0].Replace('_', '-'))
        .Append(OperatingSystem.IsWindows() ? OfWindows() : null)
        .OfType<string>().Where(static language => language is { Length: > 1 } and not "POSIX");

    private static string? OfWindows()
    {
        Span<char> name = stackalloc char[85];
        var length = GetUserDefaultLocaleName(ref name[0], name.Length);
        return length > 1 ? new string(name[..(length - 1)]) : null;
    }

    [LibraryImport("kernel32.dll", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int GetUserDefaultLocaleName(ref char name, int length);
}
