using Stonewake.Game.Battle.Spells;
using Stonewake.Game.Creatures;

namespace Stonewake.Game.Tests.Battle;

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
            }
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void A_tooltip_tells_what_points_a_spell_takes()
    {
        var spell = SpellManager.Instance.getCreatureSpellClonedConfigured(CreatureManager.Instance.get("creature_0310")!, 2)!;
        Assert.Equal(["Uses up: 2", "Uses up: 4"], ChargeRow.Of(spell).Select(static row => row.Text.Split('\n')[0]));
    }
}
