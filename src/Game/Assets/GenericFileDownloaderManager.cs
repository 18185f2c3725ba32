using System.Globalization;
using System.Text;

namespace Stonewake.Game.Assets;

/// <summary>Loads single files and keeps each under its whole address. A file bears the server's date, and comes again only when the
/// server has another one.</summary>
public sealed class GenericFileDownloaderManager
{
    public enum eResult
    {
        E_OK,
        /// <summary>The address is wrong or does not answer. There is an older copy.</summary>
        E_NO_URL,
        /// <summary>The file did not arrive. There is an older copy.</summary>
        E_NO_DOWNLOAD,
        /// <summary>Nothing arrived, and there is no copy.</summary>
        E_ERROR,
    }

    private const string Versioned = "versioned";

    public static GenericFileDownloaderManager SharedInstance => SingletonManager.Get<GenericFileDownloaderManager>();

    /// <summary>The same into the folder of all that nobody clears.</summary>
    public void downloadFile(string url, Action<eResult, string> done) => downloadFile(url, Versioned, done);

    /// <param name="folder">Below the game's data folder.</param>
    /// <param name="done">Gets the file's path below the data folder, whether there is one or not.</param>
    public void downloadFile(string url, string folder, Action<eResult, string> done)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme != Uri.UriSchemeHttp && address.Scheme != Uri.UriSchemeHttps)
        {
            done(eResult.E_ERROR, "");
            return;
        }
        var path = $"{folder}/{NameOf(url)}";
        var file = FileUtils.GetDeviceStoragePath(path);
        NetworkManager.SharedInstance.UploadExternalPacket(url, "HEAD", path, null, (_, status, headers) =>
        {
            var changed = DateOf(headers);
            if (status != 200) Tell(eResult.E_NO_URL);
            else if (changed is { } date && new FileInfo(file) is { Exists: true, Length: > 0 } known && known.LastWriteTimeUtc == date)
                done(eResult.E_OK, path);
            else NetworkManager.SharedInstance.DownloadFile(path, url, file, (failed, _, _) =>
            {
                if (failed) Tell(eResult.E_NO_DOWNLOAD);
                else
                {
                    if (changed is { } date) File.SetLastWriteTimeUtc(file, date);
                    done(eResult.E_OK, path);
                }
            });
        });

        void Tell(eResult fault) => done(File.Exists(file) ? fault : eResult.E_ERROR, path);
    }

    /// <summary>For a file that is read at once.</summary>
    /// <param name="done">Gets null if the file did not come.</param>
    public void downloadFile(string url, Action<byte[]?> done) =>
        downloadFile(url, (result, file) =>
        {
            if (result != eResult.E_OK) Debug.TaggedLogWarning(LogManager.CACHE, $"{url} was not downloaded: {result}");
            done(result == eResult.E_OK ? File.ReadAllBytes(FileUtils.GetDeviceStoragePath(file)) : null);
        });

    /// <summary>Some signs, and names of any length, are not for every disk.</summary>
    private static string NameOf(string url)
    {
        const int most = 150;
        // The game's own server has another port at each start.
        if (new Uri(url) is { IsLoopback: true } own && own.Port == LaunchSettings.Current.ServerPort) url = "://" + own.PathAndQuery;
        var address = url[(url.IndexOf("://", StringComparison.Ordinal) + 3)..].Replace("/", "___");
        var name = string.Concat(address.Select(static sign => char.IsAsciiLetterOrDigit(sign) || sign is '.' or '-' or '_' ? sign : '_'));
        return name == address && name.Length <= most ? name
            : $"{StringUtils.CRC32(Encoding.UTF8.GetBytes(url)).ToString(CultureInfo.InvariantCulture)}_{name[^Math.Min(most, name.Length)..]}";
    }

    /// <summary>Servers that don't know it leave it out, or send the year 1, which not every disk takes.</summary>
    private static DateTime? DateOf(string headers) =>
        DateTime.TryParse(JsonReading.Parse(headers).Text("Last-Modified"), CultureInfo.InvariantCulture,
            DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var date) && date.Year > 1
            ? date
            : null;
}
