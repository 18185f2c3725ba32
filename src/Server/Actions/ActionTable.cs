using System.Reflection;
using System.Text.Json.Nodes;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>The method that answers the game action of this name.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
internal sealed class GameActionAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>Finds the method for an action. One that changes the player returns nothing: his balances are the answer then.</summary>
internal sealed class ActionTable
{
    private readonly Dictionary<string, Func<ServerPlayer, JsonObject, JsonObject?>> handlers = [];

    public ActionTable(bool hasCheats)
    {
        foreach (var method in typeof(ActionTable).Assembly.GetTypes().SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public)))
            foreach (var action in method.GetCustomAttributes<GameActionAttribute>()
                .Where(action => hasCheats || !action.Name.StartsWith(Cheats.Prefix, StringComparison.Ordinal)))
                handlers.Add(action.Name, method.CreateDelegate<Func<ServerPlayer, JsonObject, JsonObject?>>());
    }

    public JsonObject Run(string name, ServerPlayer player, JsonObject arguments)
    {
        // While goods are still to be named by a note, the client's balances are ahead.
        if (handlers.TryGetValue(name, out var handler)) return handler(player, arguments) ?? (Claims.IsOpen(player, name) ? [] : player.Purse.Balances());
        player.Log($"The action {name} is not known and changes nothing.");
        return [];
    }
}
