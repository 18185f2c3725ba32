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
        Assert.Equal(["Uses up: 2", "Uses up: 4"], ChargeRow.CreateBuildWoundIconsForTooltip(spell).Select(static row => row.Text.Split('\n')[0]));
    }

    [Fact]
    public void The_chance_to_flee_is_told_in_raids()
    {
        var creature = CreatureManager.Instance.getCloned("creature_0310")!;
        creature.ID = "1";
        CreatureManager.Instance.Obtained.addItem(creature.ID, creature, isNew: false);
        RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
        new HeadlessBattle(game.Host).Scene.loadLevelRaids("raid_level_0001", "raid_difficulty_0001", "raid", [creature.ID], false);
        var text = TranslationsManager.Instance.SpellUpdatedTIDValue(new CreatureActiveSpellEscape());
        Assert.StartsWith($"{RaidsManager.Instance.getRegion("raid_region_0001")!.EscapeSuccessRate}% chance", text);
    }

    [Theory]
    [InlineData("Hits for &&0,amount_float&&%, and &&0,amount_float&& again", "Hits for 80%, and 80 again")]
    [InlineData("&&0,nobody&&", "&nobody&")]
    [InlineData("&&nobody&&", "!!ERROR!!&&nobody&&")]
    [InlineData("Takes &&5,turns&& turns", "!!ERROR!! Takes &&5,turns&& turns")]
    public void Numbers_of_effects_stand_in_a_text(string text, string told)
    {
        var spell = AvatarManager.Instance.getSpell("")!;
        spell.SpellIngredients[0].Amount = 0.8f;
        Assert.Equal(told, TranslationsManager.Instance.SpellUpdatedTIDValue(spell, text));
    }
}
