using System.Globalization;
using Stonewake.Rules.Prizes;

namespace Stonewake.Game.Rewards;

/// <summary>Rows of content that stand for goods of a kind, so that a formula need not name each.</summary>
public sealed class PatternRewardManager
{
    public sealed record TRunePatternReward(string[] RaritySkus, string[] TypeSkus, string[] ShapeSkus, int[] Stars);

    private ContentData<Dictionary<string, TRunePatternReward>> mRunes = null!;
    private ContentData<Dictionary<string, EvolutionItemPattern>> mEvolutionItems = null!;
    private ContentData<Dictionary<string, string>> mCreatures = null!;

    public static PatternRewardManager Instance => SingletonManager.Get<PatternRewardManager>();

    public TRunePatternReward? getRunePatternReward(string sku) => mRunes.Data.GetValueOrDefault(sku);
    public EvolutionItemPattern? getEvolutionItemPatternReward(string sku) => mEvolutionItems.Data.GetValueOrDefault(sku);

    /// <summary>Creature skus, separated by ",".</summary>
    public string? getCreaturePatternReward(string sku) => mCreatures.Data.GetValueOrDefault(sku);

    public void addContentCategories()
    {
        var content = GameContentManager.Instance;
        mRunes = content.addContent<Dictionary<string, TRunePatternReward>>(FillRunes, "Content/patternRewardRunesDefinitions");
        mEvolutionItems = content.addContent<Dictionary<string, EvolutionItemPattern>>(FillEvolutionItems, "Content/patternRewardEvolutionItemsDefinitions");
        mCreatures = content.addContent<Dictionary<string, string>>(FillCreatures, "Content/patternRewardCreaturesDefinitions");
    }

    private static IEnumerable<DefinitionNode> Rows(string category, params string[] required) => DefinitionsManager.SharedInstance.GetDefinitionsList(category).Where(row => Array.TrueForAll(required, row.Has));

    private static void FillRunes(string category, ref Dictionary<string, TRunePatternReward> content)
    {
        content = [];
        foreach (var row in Rows(category, "type", "rarity", "shape", "stars"))
            content[row.sku] = new(row.Get("rarity").Split(','), row.Get("type").Split(','), row.Get("shape").Split(','), Array.ConvertAll(row.Get("stars").Split(','), star => int.Parse(star, CultureInfo.InvariantCulture)));
    }

    private static void FillEvolutionItems(string category, ref Dictionary<string, EvolutionItemPattern> content)
    {
        content = [];
        foreach (var row in Rows(category, "small", "big", "smallEvolutionItemSku", "bigEvolutionItemSku"))
            content[row.sku] = new(row.GetAsInt("small"), row.GetAsInt("big"), Skus(row, "smallEvolutionItemSku"), Skus(row, "bigEvolutionItemSku"));

        // An empty column names nothing.
        static string[] Skus(DefinitionNode row, string column) => row.Get(column).Split(',', StringSplitOptions.RemoveEmptyEntries);
    }

    private static void FillCreatures(string category, ref Dictionary<string, string> content)
    {
        content = [];
        foreach (var row in Rows(category, "creatures")) content[row.sku] = row.Get("creatures");
    }
}

/// <summary>What formulas ask of the client's content and dice.</summary>
internal sealed class FormulaContent : IPrizeContent
{
    public int Draw(int bound) => RandomMD5.Instance.nextInt(bound);
    public int DrawRune(int bound) => RewardDice.Draw(bound);

    public IReadOnlyList<string> RunesOf(string pattern) => PatternRewardManager.Instance.getRunePatternReward(pattern) is { } wanted
        ? [.. RuneManager.Instance.getRunesByTypeRarityAndShape(wanted.TypeSkus, wanted.RaritySkus, wanted.ShapeSkus, wanted.Stars).Select(rune => rune.Sku)]
        : [];

    public EvolutionItemPattern? EvolutionItemsOf(string pattern) => PatternRewardManager.Instance.getEvolutionItemPatternReward(pattern);
    public IReadOnlyList<string> CreaturesOf(string pattern) => PatternRewardManager.Instance.getCreaturePatternReward(pattern) is { Length: > 0 } creatures ? creatures.Split(',') : [];
    public string LookOf(string rune) => RuneManager.Instance.getRune(rune) is { } found ? $"{found.ShapeSku}/{found.TypeSku}/{found.RaritySku}" : rune;
}
