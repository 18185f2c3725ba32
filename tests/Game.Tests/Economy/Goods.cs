using Stonewake.Rules.Prizes;

namespace Stonewake.Game.Tests.Economy;

/// <summary>Goods by name, as many as formulas give on average.</summary>
public sealed class Goods
{
    private readonly Dictionary<string, double> amounts = [];

    public IEnumerable<string> Names => amounts.Keys;

    public double this[string good]
    {
        get => amounts.GetValueOrDefault(good);
        set => amounts[good] = value;
    }

    public void Add(string formula, double times = 1) => Add(PrizeFormulaParser.Parse(formula), times);

    public void Add(Goods others, double times = 1)
    {
        foreach (var (good, amount) in others.amounts) this[good] += times * amount;
    }

    private void Add(IReadOnlyList<PrizeTerm> terms, double times)
    {
        foreach (var term in terms)
            switch (term)
            {
                case SimpleReward good: this[good.Good] += times * good.Amount; break;
                case DailyReward daily: this[daily.Good.Good] += times * daily.Days * daily.Good.Amount; break;
                case PatternReward pattern: this[pattern.Kind.Replace("Pattern", "")] += times * pattern.Amount; break;
                case VictoryReward won: Add(won.Terms, times); break;
                case ProbabilityReward draw:
                    foreach (var (weight, parts) in draw.Parts) Add(parts, times * weight / draw.Bound);
                    break;
            }
    }
}
