namespace Stonewake.Rules.Creatures;

/// <summary>Who evolves into whom.</summary>
public sealed class EvolutionTree
{
    private readonly Dictionary<string, TCreatureFamily> nodes = [];

    /// <param name="creatures">Each with its targets, as <see cref="EvolutionTargets"/> reads them.</param>
    public EvolutionTree(IEnumerable<(string Sku, string EvolvesTo)> creatures)
    {
        foreach (var (sku, evolvesTo) in creatures)
        {
            var parent = Node(sku);
            foreach (var target in EvolutionTargets.Skus(evolvesTo))
            {
                var child = Node(target);
                if (parent.Children.Contains(child) || child.IsAncestorOf(parent)) continue;
                parent.Children.Add(child);
                child.Parent = parent;
            }
        }
    }

    public TCreatureFamily? Find(string sku) => nodes.GetValueOrDefault(sku);

    private TCreatureFamily Node(string sku)
    {
        if (!nodes.TryGetValue(sku, out var node)) nodes.Add(sku, node = new TCreatureFamily(sku));
        return node;
    }

    /// <summary>One form and its place in the line.</summary>
    public sealed class TCreatureFamily(string sku)
    {
        public string Sku => sku;

        /// <summary>None for a first form.</summary>
        public TCreatureFamily? Parent { get; internal set; }
        public List<TCreatureFamily> Children { get; } = [];

        public TCreatureFamily Top => Parent?.Top ?? this;

        /// <summary>The children, then what comes after each of them.</summary>
        public List<TCreatureFamily> Descendants => [.. Children.Concat(Children.SelectMany(static child => child.Descendants)).Distinct()];

        /// <summary>The other choices of its parent.</summary>
        public IEnumerable<TCreatureFamily> Brothers => Parent?.Children.Where(child => child != this) ?? [];

        /// <summary>Everybody of its generation, whatever branch of the line it is on.</summary>
        public IEnumerable<TCreatureFamily> Generation =>
            Parent is null ? [] : Parent.Generation.Prepend(Parent).SelectMany(static parent => parent.Children).Where(other => other != this);

        internal bool IsAncestorOf(TCreatureFamily other) => other == this || other.Parent is { } parent && IsAncestorOf(parent);
    }
}
