using Stonewake.Rules.Prizes;

namespace Stonewake.Game.Rewards;

/// <summary>Rows of content that stand for goods of a kind, so that a formula need not name each.</summary>
public sealed class PatternRewardManager
{
    public sealed record TRunePatternReward(string[] RaritySkus, string[] TypeSkus, string[] ShapeSkus, int[] Stars);

    private ContentData<Dictionary<string, TRunePatternReward>> mRunes = null!;
    private ContentData<Dictionary<string, EvolutionItemPattern>> mEvolutionItems = null!;
    private ContentData<Dictionary<string, IReadOnlyList<string>>> mCreatures = null!;

    public static PatternRewardManager Instance => SingletonManager.Get<PatternRewardManager>();

    public TRunePatternReward? getRunePatternReward(string sku) => mRunes.Data.GetValueOrDefault(sku);
    public EvolutionItemPattern? getEvolutionItemPatternReward(string sku) => mEvolutionItems.Data.GetValueOrDefault(sku);

    /// <summary>Creature skus.</summary>
    public IReadOnlyList<string>? getCreaturePatternReward(string sku) => mCreatures.Data.GetValueOrDefault(sku);

    public void addContentCategories()
    {
        var content = GameContentManager.Instance;
        mRunes = content.addContent<Dictionary<string, TRunePatternReward>>(FillRunes, "Content/patternRewardRunesDefinitions");
        mEvolutionItems = content.addContent<Dictionary<string, EvolutionItemPattern>>(FillEvolutionItems, "Content/patternRewardEvolutionItemsDefinitions");
        mCreatures = content.addContent<Dictionary<string, IReadOnlyList<string>>>(FillCreatures, "Content/patternRewardCreaturesDefinitions");
    }

    private static void FillRunes(string category, ref Dictionary<string, TRunePatternReward> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<RunePattern>(category))
            content[row.Sku] = new([.. row.Rarity], [.. row.Type], [.. row.Shape], [.. row.Stars]);
    }

    private static void FillEvolutionItems(string category, ref Dictionary<string, EvolutionItemPattern> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<EvolutionPattern>(category))
            content[row.Sku] = new(row.Small, row.Big, row.SmallEvolutionItemSku, row.BigEvolutionItemSku);
    }

    private static void FillCreatures(string category, ref Dictionary<string, IReadOnlyList<string>> content)
    {
        content = [];
        foreach (var row in DefinitionsManager.SharedInstance.Records<CreaturePattern>(category)) content[row.Sku] = row.Creatures;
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
    public IReadOnlyList<string> CreaturesOf(string pattern) =>
        [.. (PatternRewardManager.Instance.getCreaturePatternReward(pattern) ?? []).Where(CreatureManager.Instance.existsInBase)];
    public string LookOf(string rune) => RuneManager.Instance.getRune(rune) is { } found ? $"{found.ShapeSku}/{found.TypeSku}/{found.RaritySku}" : rune;
}
