using System.Text.Json.Nodes;
using Stonewake.Rules.Definitions;
using Stonewake.Rules.Json;

namespace Stonewake.Rules.Missions;

/// <summary>What a mission asks for, in the words of content. An empty word, and "*", mean any; lists have ";" between their words.</summary>
/// <param name="Dungeon">Difficulty levels.</param>
/// <param name="HigherDifficulty">All levels behind those count too.</param>
public sealed record MissionGoal([Names("errand")] string Type, int Amount = 0, string Category = "", string Class = "",
    string Level = "", string Location = "", string Region = "", string Difficulty = "",
    string Dungeon = "", string Item = "", int NumCreatures = 0, string CreatureType = "",
    string Rarity = "", string SubStat = "", string Element = "", string House = "", string Rank = "",
    int NumGlyphs = 0, bool HigherDifficulty = false)
{
    /// <summary>Without how often or how far: what is equal here is asked for in steps.</summary>
    public MissionGoal Kind() => this with { Amount = 0, Level = Type == "reachLevel" ? "" : Level };

    /// <summary>It asks for something that the player has, and can give away again. Once done it stays done.</summary>
    public bool IsOfHaving => Type is "joinGuild" or "get" or "creaturesGlyphs";

    /// <summary>As events and quests write it.</summary>
    /// <exception cref="FormatException">A value cannot be read.</exception>
    public static MissionGoal Read(JsonObject goal)
    {
        var row = new DefinitionNode { Origin = "a goal" };
        foreach (var (name, value) in goal)
            row.SetValue(name, value is JsonArray list ? string.Join(';', list.Select(static entry => entry.AsText())) : value.AsText());
        return row.As<MissionGoal>();
    }
}
