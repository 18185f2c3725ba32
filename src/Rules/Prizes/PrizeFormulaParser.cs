using System.Globalization;

namespace Stonewake.Rules.Prizes;

/// <summary>What a part of a prize formula says.</summary>
public abstract record PrizeTerm
{
    /// <summary>It gives more than nothing, and what it names exists.</summary>
    public bool CanBeGiven(Func<string, bool> exists) => this switch
    {
        SimpleReward good => good.Amount > 0 && (good.Sku.Length == 0 || exists(good.Sku)),
        PatternReward pattern => pattern.Amount > 0 && exists(pattern.Sku),
        DailyReward daily => daily.Days > 0 && daily.Good.CanBeGiven(exists),
        ProbabilityReward draw => draw.Parts.All(part => part.Terms.All(term => term.CanBeGiven(exists))),
        WaveReward block => block.Terms.All(term => term.CanBeGiven(exists)),
        VictoryReward block => block.Terms.All(term => term.CanBeGiven(exists)),
        _ => true,
    };
}

/// <summary>"sc:100", "xp:50", "rune:SKU", "creature:SKU", "guildPotion:SKU:2": an amount of one good.</summary>
public sealed record SimpleReward(string Good, string Sku, int Amount) : PrizeTerm;

/// <summary>"energy:addMax": as much as fills the player up.</summary>
public sealed record AddMaxEnergyReward(string Good) : PrizeTerm;

/// <summary>"runePattern:SKU:3": goods that a row of content describes.</summary>
public sealed record PatternReward(string Kind, string Sku, int Amount) : PrizeTerm;

/// <summary>"daily:7[sc:100]": the same good on each of so many days.</summary>
public sealed record DailyReward(int Days, SimpleReward Good) : PrizeTerm;

/// <summary>"p:100[30(sc:10),70(hc:1)]": one of several parts, by chance.</summary>
public sealed record ProbabilityReward(int Bound, IReadOnlyList<(int Weight, IReadOnlyList<PrizeTerm> Terms)> Parts) : PrizeTerm;

/// <summary>"w:2[...]": for a battle that ended in this wave.</summary>
public sealed record WaveReward(int Wave, IReadOnlyList<PrizeTerm> Terms) : PrizeTerm;

/// <summary>"victory[...]": for a won battle.</summary>
public sealed record VictoryReward(IReadOnlyList<PrizeTerm> Terms) : PrizeTerm;

/// <summary>The texts in which content writes what something gives or costs: terms separated by ";".</summary>
public sealed class PrizeFormulaParser
{
    /// <summary>The names of goods that stand in a formula with an amount.</summary>
    public static IReadOnlyCollection<string> GoodWords => PrizeFormulaLexer.Goods;

    private readonly PrizeFormulaLexer words;

    private PrizeFormulaParser(PrizeFormulaLexer words) => this.words = words;

    /// <summary>Never fails: a term that cannot be read is reported and left out.</summary>
    public static IReadOnlyList<PrizeTerm> Parse(string text, Action<string>? report = null)
    {
        var words = new PrizeFormulaLexer(text, report);
        var formula = new PrizeFormulaParser(words);
        var terms = new List<PrizeTerm>();
        do
        {
            words.Next();
            try
            {
                terms.Add(formula.Term());
            }
            catch (FormatException error)
            {
                report?.Invoke($"\"{text}\": {error.Message}");
                while (words.Kind != PrizeToken.End && words.Text != ";") words.Next();
            }
        }
        while (words.Text == ";");
        return terms;
    }

    private PrizeTerm Term() => words.Text switch
    {
        "p:" => Draw(),
        "daily:" => Daily(),
        "w:" => Wave(),
        "victory[" => new VictoryReward(List(BattleTerm, "]")),
        _ => Single(),
    };

    private PrizeTerm BattleTerm()
    {
        if (words.Text == "p:") return Draw();
        if (words.Text != "xp:") return Single();
        words.Next();
        return new SimpleReward("xp", "", Amount());
    }

    private PrizeTerm Single()
    {
        if (words.Kind == PrizeToken.Good) return Good();
        var word = words.Text;
        if (words.Kind == PrizeToken.FullRefill)
        {
            words.Next();
            return new AddMaxEnergyReward(word[..word.IndexOf(':')]);
        }
        if (word is not ("rune:" or "creature:" or "guildPotion:" or "runePattern:" or "evolutionItemPattern:" or "creaturePattern:"))
            throw Unexpected("a reward");
        words.Next();
        var sku = Take(PrizeToken.Sku, "a sku");
        if (word is "rune:" or "creature:") return new SimpleReward(word[..^1], sku, 1);
        Sign(":");
        return word == "guildPotion:" ? new SimpleReward("guildPotion", sku, Amount()) : new PatternReward(word[..^1], sku, Amount());
    }

    private SimpleReward Good()
    {
        var good = Take(PrizeToken.Good, "a good");
        Sign(":");
        return new(good, "", Amount());
    }

    private DailyReward Daily()
    {
        words.Next();
        var days = Amount();
        Sign("[");
        var good = Good();
        Sign("]");
        return new(days, good);
    }

    private WaveReward Wave()
    {
        words.Next();
        var wave = Amount();
        Expect("[");
        return new(wave, List(BattleTerm, "]"));
    }

    private ProbabilityReward Draw()
    {
        words.Next();
        var bound = Amount();
        Expect("[");
        return new(bound, List(() =>
        {
            var weight = Amount();
            Expect("(");
            return (weight, List(Single, ")"));
        }, "]"));
    }

    /// <summary>Stands on the opening sign and ends behind the closing one.</summary>
    private IReadOnlyList<T> List<T>(Func<T> element, string closing)
    {
        var elements = new List<T>();
        do
        {
            words.Next();
            elements.Add(element());
        }
        while (words.Text == ",");
        Sign(closing);
        return elements;
    }

    private int Amount()
    {
        var text = Take(PrizeToken.Amount, "a number");
        return long.TryParse(text, CultureInfo.InvariantCulture, out var number) ? (int)Math.Clamp(number, int.MinValue, int.MaxValue)
            : text[0] == '-' ? int.MinValue
            : int.MaxValue;
    }

    private string Take(PrizeToken kind, string what)
    {
        if (words.Kind != kind) throw Unexpected(what);
        var text = words.Text;
        words.Next();
        return text;
    }

    private void Sign(string sign)
    {
        Expect(sign);
        words.Next();
    }

    private void Expect(string sign)
    {
        if (words.Text != sign) throw Unexpected($"\"{sign}\"");
    }

    private FormatException Unexpected(string wanted) =>
        new($"{(words.Kind == PrizeToken.End ? "the end" : $"\"{words.Text}\"")} stands where {wanted} should be.");
}
