using System.Reflection;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Stonewake.Rules.Json;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;

namespace Stonewake.Server.Wire;

/// <summary>The method that answers this address for the player who asks. It gets the members of the body and of the query.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
internal sealed class PlayerRequestAttribute(string path) : Attribute
{
    public string Path => path;

    /// <summary>The status when the method fails: one that the client expects of this address.</summary>
    public int Failure { get; init; } = 503;
}

/// <summary>Answers addresses of their own for players. What the method changes is stored before the answer leaves, or nothing of it.</summary>
internal sealed class PlayerRequests(Database database, Accounts accounts, ServerSettings settings)
{
    private delegate Answer Handler(ServerPlayer player, JsonObject arguments);

    public void AddTo(Routes routes)
    {
        foreach (var method in typeof(PlayerRequests).Assembly.GetTypes().SelectMany(static type => type.GetMethods(BindingFlags.Static | BindingFlags.Public)))
            foreach (var address in method.GetCustomAttributes<PlayerRequestAttribute>())
            {
                var handler = method.CreateDelegate<Handler>();
                routes.Add(address.Path, request => Handle(request, handler, address.Failure));
            }
    }

    private Answer Handle(Request request, Handler handler, int failure)
    {
        if (accounts.Asker(request) is not { } player) return Answer.SessionExpired;
        try
        {
            return database.Transaction(() =>
            {
                var answer = handler(player, Arguments(request));
                player.Town.Save();
                return answer;
            });
        }
        catch (SqliteException)
        {
            player.Town.Forget();
            throw;
        }
        catch (Exception error)
        {
            player.Town.Forget();
            settings.Log($"{request.Path} failed: {error.GetType().Name}: {error.Message}");
            return Answer.Error(failure);
        }
    }

    private static JsonObject Arguments(Request request)
    {
        var arguments = JsonReading.Parse(request.Body) as JsonObject ?? [];
        foreach (var (name, value) in request.Query)
            if (name is not ("uid" or "token")) arguments[name] = value;
        return arguments;
    }
}
