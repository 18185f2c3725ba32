namespace Stonewake.Rules.Prizes;

/// <summary>Turns formulas into goods. Client and server draw in the same order; the prizes come one by one, so that a rune can
/// draw its stats at its own place.</summary>
public sealed class PrizeEvaluation(IPrizeContent content, PrizePurpose purpose, int wave = -1)
{
    private bool Lists => purpose is PrizePurpose.All or PrizePurpose.Expanded or PrizePurpose.Certain;

    public IEnumerable<Prize> Evaluate(string formula, Action<string>? report = null) => PrizeFormulaParser.Parse(formula, report).SelectMany(Evaluate);

    private IEnumerable<Prize> Evaluate(PrizeTerm term) => term switch
    {
        SimpleReward good => [new(good.Good, good.Amount, good.Sku, Rolled: good.Good == "rune" && !Lists)],
        AddMaxEnergyReward refill => [new(refill.Good, 0, Refill: true)],
        DailyReward daily => [new(daily.Good.Good, daily.Good.Amount, Days: daily.Days)],
        ProbabilityReward when purpose == PrizePurpose.Certain => [],
        ProbabilityReward draw => Lists ? WithoutRepeatedRunes(draw.Parts.SelectMany(part => part.Terms).SelectMany(Evaluate)) : Drawn(draw),
        WaveReward block when purpose is PrizePurpose.All or PrizePurpose.Default
            || purpose == PrizePurpose.Wave && block.Wave == wave => block.Terms.SelectMany(Evaluate),
        VictoryReward block when Lists || purpose == PrizePurpose.Victory => block.Terms.SelectMany(Evaluate),
        PatternReward { Kind: "runePattern" } pattern => Runes(pattern),
        PatternReward { Kind: "evolutionItemPattern" } pattern => EvolutionItems(pattern),
        PatternReward { Kind: "creaturePattern" } pattern => Creatures(pattern),
        _ => [],
    };

    /// <summary>A draw that equals a part's total still belongs to it, so the first part covers one number more than its weight.</summary>
    private IEnumerable<Prize> Drawn(ProbabilityReward draw)
    {
        var drawn = content.Draw(draw.Bound);
        var total = 0L;
        foreach (var (weight, terms) in draw.Parts)
            if ((total += weight) >= drawn) return terms.SelectMany(Evaluate);
        return [];
    }

    private IEnumerable<Prize> Runes(PatternReward pattern)
    {
        var runes = content.RunesOf(pattern.Sku);
        if (runes.Count == 0) yield break;
        if (purpose == PrizePurpose.Expanded) yield return new("rune", pattern.Amount, runes[0]);
        else if (Lists)
            foreach (var rune in runes) yield return new("rune", 1, rune);
        else
            for (var i = 0; i < pattern.Amount; i++) yield return new("rune", 1, runes[Math.Abs(content.DrawRune(runes.Count))], Rolled: true);
    }

    private IEnumerable<Prize> EvolutionItems(PatternReward pattern) =>
        content.EvolutionItemsOf(pattern.Sku) is not { } items
            ? []
            : EvolutionItems(items.BigSkus, items.BigAmount, pattern.Amount).Concat(EvolutionItems(items.SmallSkus, items.SmallAmount, pattern.Amount));

    private IEnumerable<Prize> EvolutionItems(IReadOnlyList<string> skus, int amount, int times)
    {
        if (skus.Count == 0) yield break;
        if (purpose == PrizePurpose.Expanded) yield return new("evolutionItem", times * amount, skus[0]);
        else if (Lists)
            foreach (var sku in skus) yield return new("evolutionItem", amount, sku);
        else if (amount >= 1) yield return new("evolutionItem", amount, skus[Math.Abs(content.Draw(skus.Count))]);
    }

    private IEnumerable<Prize> Creatures(PatternReward pattern)
    {
        var creatures = content.CreaturesOf(pattern.Sku);
        if (creatures.Count == 0) yield break;
        if (purpose == PrizePurpose.Expanded) yield return new("creature", pattern.Amount, creatures[0]);
        else if (Lists)
            foreach (var creature in creatures) yield return new("creature", 1, creature);
        else yield return new("creature", pattern.Amount, creatures[Math.Abs(content.Draw(creatures.Count))]);
    }

    private IEnumerable<Prize> WithoutRepeatedRunes(IEnumerable<Prize> prizes)
    {
        var looks = new HashSet<string>();
        return prizes.Where(prize => prize.Good != "rune" || looks.Add(content.LookOf(prize.Sku)));
    }
}
