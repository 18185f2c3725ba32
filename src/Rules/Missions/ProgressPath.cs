using System.Globalization;
using System.Text.Json.Nodes;
using Stonewake.Rules.Json;

namespace Stonewake.Rules.Missions;

/// <summary>The places in the tree of progress that a mission counts.</summary>
internal sealed class ProgressPath(params ProgressPath.Step[] steps)
{
    public int Sum(JsonNode? tree) => Leaves(tree, 0).Sum();
    public int Highest(JsonNode? tree) => Leaves(tree, 0).DefaultIfEmpty().Max();

    public bool Takes(in Progress progress) =>
        progress.Path.Length == steps.Length && steps.Zip(progress.Path).All(static step => step.First.Takes(step.Second));

    private IEnumerable<int> Leaves(JsonNode? node, int depth)
    {
        if (depth == steps.Length) return node is JsonValue ? [node.AsInt()] : [];
        if (node is not JsonObject branch) return [];
        return branch.SelectMany(entry => Enumerable.Repeat(entry, steps[depth].Times(entry.Key))).SelectMany(entry => Leaves(entry.Value, depth + 1));
    }

    /// <summary>The keys that count at one level.</summary>
    /// <param name="Least">For keys that are numbers.</param>
    public readonly record struct Step(string Words, int Least = int.MinValue)
    {
        private const string Any = "*";

        private readonly string[] words = Words.Length == 0 ? [Any] : Words.Split(';');

        public static implicit operator Step(string words) => new(words);

        /// <summary>What a list names twice counts twice.</summary>
        public int Times(string key) => !IsEnough(key) ? 0 : key == "any" ? 1 : words.Count(word => word == Any || word == key);
        public bool Takes(string key) => IsEnough(key) && (words is [Any] || words.Contains(key));

        private bool IsEnough(string key) =>
            Least == int.MinValue || int.TryParse(key, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) && number >= Least;
    }
}
