using Stonewake.Game.Battle.Units;
using Stonewake.Game.Creatures;

namespace Stonewake.Game.Tests.Battle;

/// <summary>Every creature of the content can fight.</summary>
public sealed class ContentBattleTests
{
    [Fact]
    public void Every_spell_of_every_creature_can_be_cast()
    {
        var battle = new TestBattle();
        var content = CreatureManager.Instance;
        var skus = content.Skus.Concat(content.Bosses.Creatures.Keys).ToList();
        battle.Add("sku:creature_0000,level:10,xHp:1000", isEnemy: true);
        battle.Add("sku:creature_0024,level:10,xHp:1000", isEnemy: true);
        battle.Add("sku:creature_0106,level:10,xHp:1000", isEnemy: false);
        foreach (var sku in skus)
        {
            var caster = battle.Add($"sku:{sku},level:5,xHp:100", isEnemy: false);
            for (var spell = 0; spell < caster.CountActiveSpells; spell++)
            {
                var cast = caster.getActiveSpellAt(spell)!;
                battle.Cast(caster, spell, battle.Enemy());
                Assert.True(battle.Game.Messages.Count == 0, $"{sku} {cast.NameTID}: {string.Join("\n", battle.Game.Messages)}");
            }
            battle.Scene.mAlliesMgr.Leave(caster);
            caster.Owner.DestroyNow();
        }
    }
}
