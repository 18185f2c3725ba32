using System.Text.Json.Nodes;
using Stonewake.Rules.Json;
using Stonewake.Rules.Tutorial;
using Stonewake.Server.Players;

namespace Stonewake.Server.Actions;

/// <summary>The steps that the player has behind him.</summary>
internal static class Tutorial
{
    [GameAction("tutorial/module/completed")]
    public static JsonObject? CompleteModule(ServerPlayer player, JsonObject arguments)
    {
        Add(player, arguments.Text("module"));
        return null;
    }

    [GameAction("tutorial/module/delete")]
    public static JsonObject? DeleteModules(ServerPlayer player, JsonObject arguments)
    {
        var (groups, deleted) = (player.List("tutorial", "groups"), (arguments.Items("modules") ?? []).Select(static sku => sku.AsText()).ToHashSet());
        foreach (var group in groups.Where(group => deleted.Contains(group.AsText())).ToArray()) groups.Remove(group);
        return null;
    }

    /// <summary>The main groups; those that wait for an occasion are still told.</summary>
    [GameAction("tutorial/skip")]
    public static JsonObject? SkipTutorial(ServerPlayer player, JsonObject arguments)
    {
        foreach (var group in player.Content.Table<TutorialStep>().Select(static step => step.Group).Distinct())
            if (group.StartsWith("tuto_", StringComparison.Ordinal)) Add(player, group);
        return null;
    }

    private static void Add(ServerPlayer player, string module)
    {
        var groups = player.List("tutorial", "groups");
        if (module.Length > 0 && !groups.Any(group => group.AsText() == module)) groups.Add(module);
    }
}
