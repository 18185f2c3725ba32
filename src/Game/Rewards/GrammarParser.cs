using System.Text.RegularExpressions;

namespace Stonewake.Game.Rewards;

/// <summary>Reads texts by a grammar from the assets. Its rules are regular expressions that name each other, with literals between
/// single quotes: "grammar Prices; price: amount '#' good; amount: [0-9]+; good: [a-z]+;". The first rule is the whole.</summary>
public sealed partial class GrammarParser
{
    /// <summary>What a rule has matched, and the rules inside.</summary>
    public sealed record TNode(string Name, string Value)
    {
        public List<TNode> Childs { get; } = [];

        /// <summary>The nodes of these names, from here down. What lies inside a found one is left out.</summary>
        public IEnumerable<TNode> getNodes(params string[] names) => names.Contains(Name) ? [this] : Childs.SelectMany(child => child.getNodes(names));
        public IEnumerable<TNode> getFirstNodes(params string[] names) => names.Contains(Name) ? [this] : Childs.Where(child => names.Contains(child.Name));
        public TNode? getFirstNode(params string[] names) => getFirstNodes(names).FirstOrDefault();
    }

    private sealed record Rule(string Name, Regex Expression, List<Rule> Parts);

    private readonly Dictionary<string, List<Rule>> mRoots = [];

    public static GrammarParser Instance => SingletonManager.Get<GrammarParser>();

    /// <summary>A missing or unreadable grammar matches nothing.</summary>
    public void addGrammar(string path)
    {
        if (mRoots.ContainsKey(path)) return;
        mRoots[path] = [];
        var text = World.Current.Assets.LoadText(path) ?? "";
        if (Header().Count(text) != 1) return;
        var rules = Rules()
            .Matches(Header().Replace(text, ""))
            .Select(static rule => (Name: rule.Groups[1].Value, Body: rule.Groups[2].Value.Trim()))
            .Where(static rule => rule.Body.Length > 0)
            .ToList();
        if (rules.Count == 0) return;
        // Each alternative that is a rule of its own is tried for itself, in their order.
        foreach (var first in Variants(rules[0].Body, rules))
            foreach (var second in rules.Count > 1 ? Variants(rules[1].Body, rules) : [""])
            {
                var bodies = rules.ToDictionary(static rule => rule.Name, static rule => rule.Body);
                bodies[rules[0].Name] = first;
                if (rules.Count > 1) bodies[rules[1].Name] = second;
                mRoots[path].Add(Compile(rules[0].Name, bodies));
            }
    }

    /// <summary>The tree of a text below a node "root", which stays bare if the grammar does not fit.</summary>
    public TNode executeGrammar(string path, string text)
    {
        addGrammar(path);
        var root = new TNode("root", "");
        foreach (var rule in mRoots[path])
        {
            if (rule.Expression.Match(text) is not { Success: true, Index: 0 } match) continue;
            root.Childs.Add(Read(rule, match.Value));
            break;
        }
        return root;
    }

    private static TNode Read(Rule rule, string text)
    {
        var (node, match, last, end) = (new TNode(rule.Name, text), rule.Expression.Match(text), -1, 0);
        var found =
            rule.Parts.SelectMany(part => match.Groups[RewardsParser.encryptNodeName(part.Name)].Captures.Select(capture => (Part: part, Capture: capture)));
        // The outermost comes first; what lies in it is read with it.
        foreach (var (part, capture) in found.OrderBy(static piece => piece.Capture.Index).ThenByDescending(static piece => piece.Capture.Length))
        {
            if (capture.Index <= last || capture.Index < end) continue;
            node.Childs.Add(Read(part, capture.Value));
            (last, end) = (capture.Index, capture.Index + capture.Length);
        }
        return node;
    }

    private static Rule Compile(string name, Dictionary<string, string> bodies)
    {
        var parts = new List<Rule>();
        var expression = Pieces().Replace(bodies[name], piece =>
        {
            if (piece.Value[0] == '\'') return Regex.Escape(piece.Value[1..^1]).Replace("]", "\\]").Replace("}", "\\}");
            if (piece.Value[0] == ' ') return "";
            if (!bodies.ContainsKey(piece.Value)) return piece.Value;
            var part = parts.Find(known => known.Name == piece.Value);
            if (part is null) parts.Add(part = Compile(piece.Value, bodies));
            return $"(?<{RewardsParser.encryptNodeName(part.Name)}>{part.Expression})";
        });
        return new(name, new Regex(expression, RegexOptions.CultureInvariant), parts);
    }

    private static List<string> Variants(string body, List<(string Name, string Body)> rules)
    {
        var (variants, joins) = (new List<string>(), false);
        foreach (var alternative in body.Split('|', StringSplitOptions.TrimEntries))
        {
            var isRule = rules.Exists(rule => rule.Name == alternative);
            if (joins && !isRule) variants[^1] += "|" + alternative;
            else variants.Add(alternative);
            joins = !isRule;
        }
        return variants;
    }

    [GeneratedRegex(@"grammar \w+;\s+")]
    private static partial Regex Header();

    [GeneratedRegex(@"(\w+)\s*:((?:'[^']*'|[^;'])*);")]
    private static partial Regex Rules();

    /// <summary>Literals, blanks, and words that may be rules.</summary>
    [GeneratedRegex(@"'[^']*'|[ \t\r\n]|(?<!\\)\b[A-Za-z_]\w*\b")]
    private static partial Regex Pieces();
}
