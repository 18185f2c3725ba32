using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Stonewake.Server.Wire;

/// <summary>Pictures that the client loads by their addresses, because new ones may come at any time.</summary>
internal static class Pictures
{
    public const string Path = "/pictures/";

    private const string Ending = ".jpg";

    /// <summary>Lists all pictures for those who fetch them ahead.</summary>
    private const string Catalog = "catalog.json";

    public static string AddressOf(string server, string picture) => server + Path + picture + Ending;

    /// <param name="path">Ends with the name of a picture, before which its checksum may stand. Anything else is not found.</param>
    public static async Task Send(HttpContext context, string assetFolder, string path)
    {
        var name = path[(path.LastIndexOf('/') + 1)..];
        var folder = System.IO.Path.Combine(assetFolder, "UI", "Assets", "Events");
        if (name == Catalog)
        {
            var assets = new JsonObject();
            foreach (var picture in Directory.GetFiles(folder, "*" + Ending).Order(StringComparer.Ordinal))
            {
                var bytes = await File.ReadAllBytesAsync(picture, context.RequestAborted).ConfigureAwait(false);
                assets[System.IO.Path.GetFileName(picture)] = new JsonObject { ["crc32"] = ChecksumOf(bytes), ["size"] = bytes.Length };
            }
            context.Response.ContentType = "application/json";
            var catalog = new JsonObject { ["urlBase"] = $"http://{context.Request.Host}{Path}", ["assets"] = assets }.ToJsonString();
            if (context.Request.Method != HttpMethods.Head) await context.Response.WriteAsync(catalog, context.RequestAborted).ConfigureAwait(false);
            return;
        }
        var file = new FileInfo(System.IO.Path.Combine(folder, name));
        if (!name.EndsWith(Ending, StringComparison.Ordinal)
            || !name[..^Ending.Length].All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '-') || !file.Exists)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        context.Response.ContentType = "image/jpeg";
        context.Response.ContentLength = file.Length;
        context.Response.Headers.LastModified = file.LastWriteTimeUtc.ToString("R", CultureInfo.InvariantCulture);
        if (context.Request.Method != HttpMethods.Head) await context.Response.SendFileAsync(file.FullName, context.RequestAborted).ConfigureAwait(false);
    }

    /// <summary>CRC-32, as in archives.</summary>
    private static long ChecksumOf(byte[] bytes)
    {
        var sum = uint.MaxValue;
        foreach (var value in bytes)
        {
            sum ^= value;
            for (var bit = 0; bit < 8; bit++) sum = (sum >> 1) ^ (0xEDB88320 & (0 - (sum & 1)));
        }
        return ~sum;
    }
}
