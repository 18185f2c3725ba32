using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Tests.Battle;

/// <summary>Every creature of the content can fight.</summary>
[Trait("Checks", "Content")]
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

    /// <summary>Some effects act only in an aura or a passive, and two kinds of target never find anybody.</summary>
    [Fact]
    public void No_active_spell_holds_an_effect_that_does_nothing()
    {
        eType[] standing = [eType.E_ATTACK_FIRST, eType.E_INCREASE_MAX_HP, eType.E_DECREASE_MAX_HP, eType.E_REMOVE_ENEMY_AURAS,
            eType.E_INCREASE_DAMAGE_DEALT, eType.E_DECREASE_DAMAGE_RECEIVED, eType.E_INCREASE_DAMAGE_RECEIVED];
        var battle = new TestBattle();
        var content = CreatureManager.Instance;
        foreach (var sku in content.Skus.Concat(content.Bosses.Creatures.Keys).ToList())
        {
            var caster = battle.Add($"sku:{sku},level:5", isEnemy: false);
            for (var spell = 0; spell < caster.CountActiveSpells; spell++)
                Assert.DoesNotContain(caster.getActiveSpellAt(spell)!.SpellIngredients, effect => standing.Contains(effect.Type)
                    || effect.Target is TIngredient.eTarget.E_TARGET_MINUS_TAG_ALLY or TIngredient.eTarget.E_TARGET_MINUS_TAG_ENEMY);
            battle.Scene.mAlliesMgr.Leave(caster);
            caster.Owner.DestroyNow();
        }
    }
}
