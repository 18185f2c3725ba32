using System.Text.Json;
using Stonewake.Rules.Platform;

namespace Stonewake.Server.Players;

/// <summary>The files of assets/Server. Whoever has made a mistake in one is told in which.</summary>
internal static class ServerFile
{
    public static T Read<T>(string assetFolder, string name) where T : class
    {
        var file = Path.Combine(assetFolder, "Server", name);
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(file)) ?? throw new JsonException("There is nothing in it.");
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            throw new ClosedGameException(WhyClosed.Other, file, error.Message, error);
        }
    }
}
