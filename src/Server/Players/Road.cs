using System.Text.Json.Nodes;
using Stonewake.Rules.Json;

namespace Stonewake.Server.Players;

/// <summary>How far somebody is who plays for half an hour a day.</summary>
/// <param name="Stars">Those of his creatures.</param>
internal readonly record struct Stage(double Days, double Level, int Stars, double CreatureLevel);

internal sealed class Road(JsonArray stages)
{
    private readonly Stage[] stages = [.. stages.Select(static stage => new Stage(stage.Number("days"),
        stage.Number("level"), stage.Int("stars"), stage.Number("creatureLevel")))];

    public Stage At(double days)
    {
        var next = Array.FindIndex(stages, stage => stage.Days > days);
        if (next < 0) return stages[^1];
        var (from, to) = (stages[next - 1], stages[next]);
        var share = (days - from.Days) / (to.Days - from.Days);
        // A new star begins with level 1 again.
        var creatureLevel = from.Stars == to.Stars ? from.CreatureLevel + share * (to.CreatureLevel - from.CreatureLevel) : from.CreatureLevel;
        return new(days, from.Level + share * (to.Level - from.Level), from.Stars, creatureLevel);
    }
}
