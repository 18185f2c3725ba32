using System.Globalization;
using Stonewake.Rules.Runes;

namespace Stonewake.RandomBattles;

/// <summary>Makes creatures of any kind, as far as a player could have brought them.</summary>
internal sealed class Fighters
{
    private const int HighestRuneLevel = 15, HighestStars = 5;

    // What others are turned into can't win a battle.
    private readonly string[] skus = Fit(CreatureManager.Instance.Skus), bosses = Fit(CreatureManager.Instance.Bosses.Creatures.Keys);
    private readonly ILookup<string, TRune> runes = AllRunes().ToLookup(static rune => rune.ShapeSku);
    private Random random = new();
    private int ids;

    /// <summary>The same seed makes the same ones.</summary>
    public void Begin(Random luck)
    {
        Forget();
        (random, ids) = (luck, 0);
    }

    /// <param name="growth">0 is as it comes, 1 has grown a little, 2 has everything.</param>
    public CreatureData Make(int level, int rank, int growth, bool mayBeBoss = false)
    {
        var kinds = mayBeBoss && random.Next(12) == 0 ? bosses : skus;
        var made = CreatureManager.Instance.cloneFromBase(kinds[random.Next(kinds.Length)])!;
        made.Rank = Math.Max(made.RankBase, rank);
        made.Level = Math.Clamp(level, 1, Math.Max(1, made.MaxLevel));
        if (growth > 0)
            foreach (var spell in made.ActiveSpells.Concat(made.PassiveSpells))
                while (spell.CanSkillUp && random.Next(2) == 0) spell.skillUp();
        if (growth > 1) GiveStars(made);
        if (random.Next(4) != 0) GiveRunes(made);
        return made;
    }

    /// <summary>Into the player's collection, where battles look for their allies.</summary>
    public string Own(CreatureData creature)
    {
        var id = NextId();
        CreatureManager.Instance.Obtained.addItem(id, creature, isNew: false);
        return id;
    }

    public static void Forget()
    {
        foreach (var id in CreatureManager.Instance.Obtained.Keys.ToArray()) CreatureManager.Instance.removeCreature(id);
        foreach (var id in RuneManager.Instance.Obtained.Keys.ToArray()) RuneManager.Instance.removeRune(id);
    }

    private void GiveStars(CreatureData creature)
    {
        if (creature.HeroicStatSku.Length == 0 || HeroicStarsManager.Instance.getStatIncrements(creature)?.Keys.ToArray() is not { Length: > 0 } stats) return;
        creature.HeroicStat = stats[random.Next(stats.Length)];
        creature.HeroicRank = random.Next(1, HighestStars + 1);
    }

    /// <summary>Half of them wear one set as far as it fits.</summary>
    private void GiveRunes(CreatureData creature)
    {
        var set = random.Next(2) == 0 ? "" : runes.First().ElementAt(random.Next(runes.First().Count())).TypeSku;
        foreach (var slot in creature.RuneHoles.ToArray())
        {
            TRune[] fitting = [.. runes[slot.RuneShapeSku]];
            if (random.Next(6) == 0 || fitting.Length == 0) continue;
            if (Array.FindAll(fitting, rune => rune.TypeSku == set) is { Length: > 0 } ofSet) fitting = ofSet;
            var kind = fitting[random.Next(fitting.Length)];
            var stats = TRuneSecondaryStat.RollAll(RuneManager.Instance.SecondaryStats,
                Math.Max(1, kind.Stars), kind.RaritySku, bound => bound > 0 ? random.Next(bound) : 0);
            var id = NextId();
            RuneManager.Instance.addRune(id, kind.Sku, stats, isNew: false);
            var rune = RuneManager.Instance.getRune(id)!;
            rune.Level = random.Next(1, HighestRuneLevel + 1);
            creature.addRuneSku(rune, id);
        }
    }

    private string NextId() => (++ids).ToString(CultureInfo.InvariantCulture);

    private static string[] Fit(IEnumerable<string> skus) => [.. skus.Where(static sku => !sku.StartsWith("morph_", StringComparison.Ordinal))];

    public static IEnumerable<TRune> AllRunes() => DefinitionsManager.SharedInstance.GetDefinitionsMap().Values.SelectMany(static table => table.Keys)
        .Where(static sku => sku.StartsWith("rune_", StringComparison.Ordinal)).Distinct().Select(RuneManager.Instance.getRune).OfType<TRune>();
}
