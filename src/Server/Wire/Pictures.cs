using System.Globalization;
using Microsoft.AspNetCore.Http;

namespace Stonewake.Server.Wire;

/// <summary>Pictures that the client loads by their addresses, because new ones may come at any time.</summary>
internal static class Pictures
{
    public const string Path = "/pictures/";

    /// <param name="path">Ends with the name of a picture. Anything else is not found.</param>
    public static async Task Send(HttpContext context, string assetFolder, string path)
    {
        var name = path[Path.Length..];
        var file = new FileInfo(System.IO.Path.Combine(assetFolder, "UI", "Assets", "Events", name));
        if (!name.EndsWith(".png", StringComparison.Ordinal) || !name[..^4].All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '-') || !file.Exists)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        context.Response.ContentType = "image/png";
        context.Response.ContentLength = file.Length;
        context.Response.Headers.LastModified = file.LastWriteTimeUtc.ToString("R", CultureInfo.InvariantCulture);
        if (context.Request.Method != HttpMethods.Head) await context.Response.SendFileAsync(file.FullName, context.RequestAborted).ConfigureAwait(false);
    }
}
