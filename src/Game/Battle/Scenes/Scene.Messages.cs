using static Stonewake.Game.Battle.Spells.Spell;
using static Stonewake.Game.Battle.Spells.Spell.eLaunchCondition;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>What happened during an attack, for the passive spells that answer it.</summary>
public sealed partial class Scene
{
    /// <summary>The launcher may react; the target is whom the event is about.</summary>
    public readonly record struct TBattleMessage(Creature? launcher, Creature? target);

    public void AddBattleMessage(eLaunchCondition message, Creature? launcher, Creature? target)
    {
        var list = course.mMessages[(int)message] ??= [];
        var entry = new TBattleMessage(launcher, target);
        if (!list.Contains(entry)) list.Add(entry);
    }

    /// <summary>Tells every living creature but the target itself.</summary>
    public void AddBattleMessagesToTeams(eLaunchCondition allyMessage, eLaunchCondition enemyMessage, Creature target)
    {
        foreach (var unit in Units(target.IsEnemy))
            if (!unit.IsDead && unit != target) AddBattleMessage(allyMessage, unit, target);
        foreach (var unit in Units(!target.IsEnemy))
            if (!unit.IsDead) AddBattleMessage(enemyMessage, unit, target);
    }

    public void ClearBattleMessages()
    {
        foreach (var list in course.mMessages) list?.Clear();
    }

    public void OnCreatureLaunchedFirstSpell(Creature launcher)
    {
        foreach (var unit in Units(launcher.IsEnemy))
        {
            if (unit == course.mNextAttacker) AddBattleMessage(SELF_USED_FIRST_SPELL, launcher, launcher);
            else AddBattleMessage(ALLY_USED_FIRST_SPELL, unit, launcher);
        }
    }

    public void OnCreatureLaunchedNonFirstSpell(Creature launcher, int spellIdx)
    {
        foreach (var unit in Units(!launcher.IsEnemy)) AddBattleMessage(ENEMY_USED_SECOND_OR_THIRD_SPELL, unit, launcher);
        if (spellIdx == 2) AddBattleMessage(SELF_USED_THIRD_SPELL, launcher, launcher);
    }

    public void onBombExploded(Creature holder) => TellEverybody(BOMB_EXPLODED, holder);

    /// <summary>The field strikes the holder's friends too.</summary>
    public void onElectricFieldExploded(Creature holder, ISpellIngredient? field)
    {
        TellEverybody(ELECTRIC_FIELD_EXPLODED, holder);
        if (field is null) return;
        foreach (var unit in Units(holder.IsEnemy).ToArray())
            if (unit != holder) unit.ExecuteElectricFieldPropagation(field, unit == course.mNextAttacker);
    }

    public void onCreatureKilled(Creature target)
    {
        if (!course.mCreaturesKilledThisTurn.Contains(target)) course.mCreaturesKilledThisTurn.Add(target);
        course.HasBeastFallen |= IsRaids && CurrentSceneConfig!.IsLastWave && target.IsEnemy && target.IsBoss && target.IsDead;
    }

    /// <summary>
    /// Friends that are bound to the target heal themselves when it is hurt, but not those whom the same blow has felled: they could never fall.
    /// Such a heal may itself hurt (a reversed unit), which binds nobody again.
    /// </summary>
    public void onCreatureDamaged(Creature target, float damage)
    {
        if (course.mReflectingHeal) return;
        course.mReflectingHeal = true;
        foreach (var unit in Units(target.IsEnemy))
            if (unit.Life > 0 && unit.tryGetReflectHealIngredientAmount(target, damage, out var heal))
                unit.changeLife(unit.getReflectHealIngredient(), heal, Creature.eLifeAddType.E_BY_POISON,
                    tint: true, critical: false, ignoreDefense: 0, registerStats: true);
        course.mReflectingHeal = false;
    }

    /// <summary>No living unit of the side can be seen.</summary>
    public bool checkInvisibilityNotValidForTeam(bool enemyTeam) => Units(enemyTeam).TrueForAll(static unit => unit.IsDead || unit.hasInvisible());

    public void removeInvisibilityToTeam(bool enemyTeam)
    {
        foreach (var unit in Units(enemyTeam)) unit.RemoveInvisible();
    }

    private void TellEverybody(eLaunchCondition message, Creature about)
    {
        foreach (var unit in Units(!about.IsEnemy)) AddBattleMessage(message, unit, about);
        foreach (var unit in Units(about.IsEnemy)) AddBattleMessage(message, unit, about);
    }
}
