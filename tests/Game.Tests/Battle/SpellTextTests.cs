namespace Stonewake.Game.Tests.Battle;

[Trait("Checks", "Content")]
public sealed class SpellTextTests
{
    private readonly TestGame game = new();

    [Fact]
    public void Every_spell_of_every_creature_is_told_in_full()
    {
        foreach (var creature in CreatureManager.Instance.Templates.Creatures.Values.Concat(CreatureManager.Instance.Bosses.Creatures.Values))
            for (var i = 0; i < creature.CountSpells; i++)
            {
                var text = SpellManager.Instance.getSpellText(creature, i)!.Value;
                Assert.True(text.Text.Length > 0 && !text.Text.Contains('&') && !text.Text.Contains("TID_"), $"{creature.Sku} {i}: {text.Text}");
                Assert.True(game.Messages.Count == 0, $"{creature.Sku}, spell{i}Params: {string.Join('\n', game.Messages)}");
            }
    }

    [Fact]
    public void A_tooltip_tells_what_points_a_spell_takes()
    {
        var spell = SpellManager.Instance.getCreatureSpellClonedConfigured(CreatureManager.Instance.get("creature_0310")!, 2)!;
        Assert.Equal(["Uses up: 2", "Uses up: 4"], ChargeRow.Of(spell).Select(static row => row.Text.Split('\n')[0]));
    }

    [Fact]
    public void The_chance_to_flee_is_told_only_in_raids()
    {
        const string text = "Flees at &&0,raidEscapeSuccessRate&& %";
        var creature = CreatureManager.Instance.getCloned("creature_0310")!;
        creature.ID = "1";
        CreatureManager.Instance.Obtained.addItem(creature.ID, creature, isNew: false);
        var spell = SpellManager.Instance.getCreatureSpellClonedConfigured(creature, 0)!;
        Assert.Equal("Flees at &0,raidEscapeSuccessRate& %", TranslationsManager.Instance.SpellUpdatedTIDValue(spell, text));

        RaidsManager.Instance.Instances["raid"] = new RaidInstance { RaidId = "raid", RegionSku = "raid_region_0001" };
        new HeadlessBattle(game.Host).Scene.loadLevelRaids("raid_level_0001", "raid_difficulty_0001", "raid", [creature.ID], false);
        var chance = RaidsManager.Instance.getRegion("raid_region_0001")!.EscapeSuccessRate;
        Assert.InRange(chance, 1, 100);
        Assert.Equal($"Flees at {chance} %", TranslationsManager.Instance.SpellUpdatedTIDValue(spell, text));
    }
}
