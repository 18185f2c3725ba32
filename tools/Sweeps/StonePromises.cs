using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Sweeps;

/// <summary>What is said about growing, and how far creatures and glyphs have grown then.</summary>
internal static class StonePromises
{
    private const int HighestRank = 5;

    private static CreatureManager Creatures => CreatureManager.Instance;
    private static double Clinks => PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);

    /// <summary>Each tea for creatures that have drunk none yet: enough for the next level, and exactly enough for the last one.</summary>
    public static void Tea(Faults faults)
    {
        (string Tea, bool ToTheEnd)[] cups = [("PotionsL1", false), ("PotionsL2", false), ("PotionsL3", false), ("PotionsL2", true), ("PotionsL3", true)];
        for (var rank = 2; rank < HighestRank; rank++)
        {
            var stars = rank;
            using var player = Player.Begin(rich: true, more: account => account["creatures"] = new JsonArray([.. cups.Select(_ =>
                (JsonNode)new JsonObject { ["sku"] = "creature_0000", ["rank"] = stars, ["level"] = 1, ["xp"] = 0 })]));
            var young = Creatures.Obtained.items().Where(creature => creature.Sku == "creature_0000" && creature.Rank == rank && creature.XP == 0)
                .Take(cups.Length);
            foreach (var (creature, (tea, toTheEnd)) in young.ToArray().Zip(cups))
            {
                ToStone(player, creature.ID);
                player.Game.Go(E_GOD_ALTAR_LEVEL_UP, creature.ID);
                player.Game.Tap(tea);
                var slider = player.Game.Find("Slider")!.Get<ValueSlider>()!;
                for (var cup = slider.Smallest; toTheEnd && cup <= slider.Largest && !player.Game.Text("LevelsAmount").Contains("MAX"); cup++)
                    slider.Value = cup;
                player.Wait(0.2);
                var (said, price, clinks, poured) = (First(player, "LevelsAmount"), First(player, "SCAmount"), Clinks, slider.Value);
                faults.Try();
                player.Game.Tap("ButtonUpgrade");
                player.Wait(3);
                player.Game.Settle();
                var now = Creatures.Obtained.getById(creature.ID)!;
                faults.Check(now.Level == said, $"tea: {poured} of {tea} for {rank} stars promise level {said}, and it is {now.Level}");
                var paid = clinks - Clinks;
                faults.Check(paid == price, $"tea: {poured} of {tea} cost {price}, and {paid} are gone");
                Home(player);
            }
        }
    }

    /// <summary>From which level a creature goes on after each star.</summary>
    public static void Stars(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        for (var rank = 1; rank <= HighestRank; rank++)
        {
            if (Creatures.Obtained.items().FirstOrDefault(creature => creature.Rank == rank && creature.IsMaxLevel) is not { } creature) continue;
            ToStone(player, creature.ID + ",toRankUp");
            var beginsAnew = Shows(player, "TID_ALTAR_STAR_BEGINS");
            var before = creature.Level;
            faults.Try();
            creature.rankUp();
            faults.Check(beginsAnew == creature.Level < before,
                $"stars: at {rank} it says that it begins at level 1 again: {beginsAnew}; {before} becomes {creature.Level}");
            creature.Rank = rank;
            player.Again();
        }
    }

    /// <summary>How much more a new shape brings.</summary>
    public static void Shapes(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        foreach (var creature in Creatures.Obtained.items().Where(static creature => creature is { CanEvolve: true, EvolutionSkus.Count: 1 })
            .DistinctBy(static creature => creature.Sku).Take(8).ToArray())
        {
            var (name, stat) = (creature.Sku, CreatureData.strToStatType(creature.EvolveStat.TrimEnd('%')));
            var before = creature.getStat(stat, avoidHeroic: true);
            ToStone(player, creature.ID + ",toEvolve");
            var said = player.Game.Text("StatUpgrade");
            if (said.Length == 0 || !player.TryTap("ButtonEvolve")) continue;
            faults.Try();
            if (!player.Until(static () => Player.Flow.CurrentState == E_GOD_ALTAR_RESULT)) { Home(player); continue; }
            player.Wait(4);
            var share = Creatures.Obtained.getById(creature.ID)!.getStat(stat, avoidHeroic: true) / before - 1;
            var promised = said.Contains("tenth") ? 0.1 : Wares.Numbers(said).Select(static number => number / 100).FirstOrDefault();
            faults.Check(promised == 0 ? share > 0 : Math.Abs(share - promised) < 0.02, $"shapes: {name}: \"{said}\", and it is {share:0.0%}");
            var shown = Wares.Numbers(player.Game.Text("StatIncrement")).FirstOrDefault();
            faults.Check(shown > 0, $"shapes: {name}: \"{said}\", and the result names no growth");
            Home(player);
        }
    }

    /// <summary>What the next badge adds is what stands there once it is worn, and the creature has it.</summary>
    public static void Badges(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        foreach (var creature in Creatures.Obtained.items().Where(static creature => creature.Rank == HighestRank)
            .DistinctBy(static creature => creature.Element).ToArray())
        {
            creature.HeroicStat = HeroicStarsManager.Instance.getStatIncrements(creature)!.Keys.First();
            var stat = CreatureData.strToStatType(creature.HeroicStat.TrimEnd('%'));
            for (creature.HeroicRank = 1; !creature.HasLastHeroicStar; creature.HeroicRank++)
            {
                var (before, value) = (Shown("NextStat"), creature.getStat(stat, avoidHeroic: false));
                creature.HeroicRank++;
                faults.Try();
                faults.Check(Shown("CurrentStat") == before,
                    $"badges: {creature.Sku}, {creature.HeroicRank}: {before} is promised, and it has {Shown("CurrentStat")}");
                faults.Check(creature.getStat(stat, avoidHeroic: false) > value,
                    $"badges: {creature.Sku}, {creature.HeroicRank}: {creature.HeroicStat} doesn't grow");
                creature.HeroicRank--;
            }

            string Shown(string row)
            {
                ToStone(player, creature.ID + ",toHeroic");
                var text = player.Game.Find(row)?.FindBelow("Amount")?.Get<TextView>()?.Text ?? "";
                Home(player);
                return text;
            }
        }
    }

    /// <summary>What a lesson adds stands in the spell's own description, too.</summary>
    public static void Lessons(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        foreach (var creature in Creatures.Obtained.items().DistinctBy(static creature => creature.Sku).ToArray())
            for (var index = 0; index < creature.CountSpells; index++)
            {
                var pupil = creature.clone();
                if (pupil.getSpellAt(index) is not { } spell) continue;
                var steps = SpellManager.Instance.getCreatureSpell(spell.Sku)?.SpellSkillUps ?? [];
                spell.Level = 0;
                for (var step = 0; step < steps.Count; step++)
                {
                    var (before, strong) = (Description(), Strength());
                    spell.Level = step + 1;
                    faults.Try();
                    faults.Check(Description() != before || Strength() != strong,
                        $"lessons: {spell.Sku}, step {step + 1}: \"{Text(steps[step].TID)}\", and nothing changes: {before}");
                }

                // "Harder with more defence" names no number that could change.
                string Strength() => string.Join(' ', Numbers(SpellManager.Instance.getCreatureSpellClonedConfigured(pupil, index)!));

                string Description() => SpellManager.Instance.getSpellText(pupil, index) is { } text ? $"{text.Text} {text.Turns}" : "";
            }
    }

    /// <summary>Each purchase in a magic house changes one number of its spell by as much as it says, or brings an effect.</summary>
    public static void Houses(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        foreach (var (house, way) in DefinitionsManager.SharedInstance.Table<Rules.Avatars.ISpellNode>().GroupBy(static node => node.MagicHouse)
            .SelectMany(static house => new[] { (house, 1), (house, 2) }))
        {
            var bought = new List<string>();
            // Each step can be gone one way only.
            foreach (var node in house.Where(node => node.Row == way || house.All(other => other.Column != node.Column || other.Row != way))
                .OrderBy(static node => node.Column))
            {
                var before = Spell();
                bought.Add(node.Sku);
                if (before is null || node.Speed != 0 || Spell() is not { } after) continue;
                faults.Try();
                var amount = AvatarSpell.StepOf(node)?.Amount;
                faults.Check(amount is { } step
                        ? Numbers(after).Zip(Numbers(before)).Any(pair => Math.Abs(Math.Abs(pair.First - pair.Second) - Math.Abs(step)) < 0.001f)
                        : after.SpellIngredients.Count > before.SpellIngredients.Count,
                    $"houses: {house.Key}, {node.Sku}: \"{Text(node.TID)}\" changes nothing by {amount}");
            }

            AvatarSpell? Spell() => AvatarManager.Instance.getSpell(house.Key, bought);
        }
    }

    /// <summary>The price, the next value and the level of a glyph that is raised.</summary>
    public static void Glyphs(Faults faults)
    {
        using var player = Player.Begin(rich: true);
        var creature = Creatures.ObtainedSkus[0];
        foreach (var id in RuneManager.Instance.Obtained.Keys.Take(6).ToArray())
        {
            player.Game.Go(E_CHARACTER_MANAGEMENT);
            player.Game.Go(E_CHARACTER_MANAGEMENT_RUNES, creature);
            player.Game.Go(E_CHARACTER_MANAGEMENT_RUNES_POWER_UP, id);
            if (!PersistenceManager.Instance.SkipRuneUpgradeAnimations) player.Game.Tap("SkipAnimations");
            for (var time = 0; time < 12 && player.Game.Find("ButtonPowerup").Exists(); time++)
            {
                var (level, price) = (RuneManager.Instance.Obtained[id].Level, First(player, "PriceAmount"));
                var said = Value("ValueUpgrade");
                var clinks = Clinks;
                player.Game.Tap("ButtonPowerup");
                player.Wait(1.5);
                player.Game.Settle();
                faults.Try();
                var paid = clinks - Clinks;
                faults.Check(paid == price, $"glyphs: raising one costs {price}, and {paid} are gone");
                if (RuneManager.Instance.Obtained[id].Level > level)
                    faults.Check(Value("Value") == said, $"glyphs: +{said} is promised, and it is +{Value("Value")}");
            }
            Home(player);
        }

        double Value(string part) => player.Game.Find("RuneStatMain") is { } row && row.FindBelow(part) is { } text
            ? Wares.Numbers(text.Get<TextView>()!.Text).FirstOrDefault()
            : 0;
    }

    private static IEnumerable<float> Numbers(Spell spell) => spell.SpellIngredients.SelectMany(static effect =>
        (float[])[effect.Amount, effect.SecAmount, effect.Percentage, effect.Probability, effect.Turns, effect.SecTurns]).Append(spell.Turns);

    private static void ToStone(Player player, string parameter)
    {
        player.Game.Go(E_CHARACTER_MANAGEMENT);
        player.Game.Go(E_GOD_ALTAR, parameter);
        player.Rest();
    }

    private static void Home(Player player)
    {
        if (!player.GoBack()) player.Again();
    }

    private static string Text(string id) => TranslationsManager.Instance.get(id);
    private static double First(Player player, string name) => Wares.Numbers(player.Game.Text(name)).FirstOrDefault();

    private static bool Shows(Player player, string id) => player.Game.Places().First().GetAllBelow<TextView>()
        .Any(text => text.Text == Text(id) && TextSweep.IsSeen(text.Owner));
}
