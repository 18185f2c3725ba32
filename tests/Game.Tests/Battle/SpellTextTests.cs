using Stonewake.Game.Battle.Spells;
using Stonewake.Game.Content;
using Stonewake.Game.Creatures;

namespace Stonewake.Game.Tests.Battle;

public sealed class SpellTextTests
{
    public SpellTextTests() => _ = new TestGame();

    [Fact]
    public void Every_description_finds_its_numbers()
    {
        var faults = new List<string>();
        foreach (var sku in CreatureManager.Instance.Skus)
        {
            var creature = CreatureManager.Instance.get(sku)!;
            for (var i = 0; SpellManager.Instance.getCreatureSpellClonedConfigured(creature, i) is { } spell; i++) Check(TranslationsManager.Instance.SpellUpdatedTIDValue(spell), spell.DescriptionTID);
            if (SpellManager.Instance.getCreatureAuraClonedConfigured(creature) is { } aura) Check(TranslationsManager.Instance.AuraUpdatedTIDValue(aura), aura.DescriptionTID);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct()));

        void Check(string text, string id)
        {
            if (text.Contains('&') || text.Contains("TID_") || text.Length == 0) faults.Add($"{id}: {text}");
        }
    }

    [Fact]
    public void Numbers_are_those_of_the_creature()
    {
        var spell = SpellManager.Instance.getCreatureSpellClonedConfigured(CreatureManager.Instance.get("creature_0000")!, 0)!;
        Assert.Equal("Hit one enemy for 100% of attack. 20% chance to lower its defence by 20% for 2 turns.", TranslationsManager.Instance.SpellUpdatedTIDValue(spell));
    }
}
