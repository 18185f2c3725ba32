using System.Text.Json.Nodes;
using Stonewake.Rules.Json;

namespace Stonewake.Rules.Missions;

/// <summary>Something that missions count: the place of its count in the tree, and how much it adds.</summary>
/// <param name="IsRecord">The amount is a level that was reached; the highest one stays.</param>
public readonly record struct Progress(int Amount, bool IsRecord, params string[] Path)
{
    public Progress(params string[] path) : this(1, false, path) { }

    /// <summary>A record that each list comes nearer by one at a time.</summary>
    public bool IsClimbed { get; init; }

    /// <summary>How much of it happened. Levels are reached once, and a purchase is one whatever it brings.</summary>
    public int Step => IsRecord || Path[0].StartsWith("purchase", StringComparison.Ordinal) ? 1 : Amount;

    /// <summary>Makes the missing branches. A count in the place of a branch keeps its value.</summary>
    public void AddTo(JsonObject tree)
    {
        foreach (var key in Path.AsSpan()[..^1])
        {
            if (tree[key] is null) tree[key] = new JsonObject();
            if (tree[key] is not JsonObject branch) return;
            tree = branch;
        }
        var before = tree.Int(Path[^1]);
        tree[Path[^1]] = IsRecord ? Math.Max(before, IsClimbed ? Math.Min(Amount, before + 1) : Amount) : unchecked(before + Amount);
    }

    /// <summary>0 for what has never happened.</summary>
    public static int getAmount(JsonNode? tree, params ReadOnlySpan<string> path)
    {
        foreach (var key in path) tree = tree.At(key);
        return tree is JsonValue ? tree.AsInt() : 0;
    }
}
