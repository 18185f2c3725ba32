/*
 * Works out and applies changes to a unit's life, where amounts below 0 harm and amounts above 0
 * heal. changeLife is the full path: changeLifeDeltaSimulation turns the wanted amount into an
 * sLifeChanged, consumeLifeDelta applies it, and the outcome goes to the scene's statistics and,
 * for a raid boss, to the raid. If the unit spreads damage, Spread applies the change to the team
 * instead. The simulation spends no shield and alters no life, so its result must be consumed to
 * have an effect. The order of its steps matters, as each one works on the amount left by the one
 * before.
 */
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Units.Creature;

namespace Stonewake.Game.Battle.Units;

/// <summary>The one road by which a unit's life changes. First it is worked out what a wanted change does, then that is applied.</summary>
public static class LifeChanges
{
    private const float TintTime = 0.5f;

    extension(Creature unit)
    {
        /// <summary>Heals (above 0) or harms (below 0) and answers what reached the unit's life.</summary>
        public float changeLife(
            ISpellIngredient? source, float life, eLifeAddType type, bool tint = true,
            bool critical = false, float ignoreDefense = 0, bool registerStats = true)
        {
            var change = unit.changeLifeDeltaSimulation(life, type, ignoreDefense);
            var scene = Scene.Current;
            // Spreading needs a scene to find the team and looks at the change after all
            // modifiers, so a blocked hit or one that reversal turned into a heal is not spread.
            var result = scene is not null && change.afterModifiersLifeDelta < 0 && unit.hasSpreadDamage(source)
                ? Spread(unit, scene, change, tint, critical)
                : unit.consumeLifeDelta(change, tint, critical);
            // With registerStats false the life has changed already, but statistics, the damage
            // event and the raid report are all skipped.
            if (scene is null || !registerStats) return result;
            scene.mSceneStats.onLifeChanged(source, unit, result, life, unit.GetReverseDamageIngredient(true));
            if (result < 0)
            {
                scene.onCreatureDamaged(unit, result);
                ReportToRaid(unit, scene, source, result);
            }
            return result;
        }

        /// <summary>Changes nothing, but the picture trembles when an enemy is struck.</summary>
        public sLifeChanged changeLifeDeltaSimulation(float life, eLifeAddType type, float ignoreDefense)
        {
            if (life < 0 && unit.IsEnemy && type is eLifeAddType.E_NORMAL or eLifeAddType.E_BY_BOMB) Scene.Current?.enableCameraShake();
            var change = Defended(unit, life, type, ignoreDefense);
            // Comes after defence, so damage of 100 that defence cuts to 40 heals 40, while a heal
            // turned into harm is not softened by defence. The healing limits below then apply to
            // reversed damage too.
            if (type is not eLifeAddType.E_BY_MATCH_HP and not eLifeAddType.E_BY_WAVE_CHANGE && unit.hasReverse()) change = -change;
            if (change > 0 && type != eLifeAddType.E_BY_WAVE_CHANGE) change *= Scene.Current?.HealingLeft ?? 1;
            // What the guild has done to its beast stays done. A share of such a life would also be more than a whole battle takes from it.
            if (change > 0 && unit.IsBoss && Scene.Current is { IsRaids: true }) change = 0;
            // A curse caps the life that healing can reach. With TotalLife 1000 and a share of
            // 0.6, a unit at 500 gains at most 100, and one at 700 gains nothing but loses nothing
            // either.
            if (change > 0 && unit.tryGetCurseAmount(out var share)) change = Math.Min(change, Math.Max(unit.TotalLife * share - unit.Life, 0));

            var afterShields = change;
            // For a wave change the amount is a percentage of total life: 5 on a TotalLife of 2000
            // becomes 100 points.
            if (type == eLifeAddType.E_BY_WAVE_CHANGE) afterShields = change * unit.TotalLife * 0.01f;
            else if (change < 0 && MeetsShields(type) && Blocked(unit, change, type) == eFeedbackType.E_NORMAL) afterShields = -unit.__useShield(-change, simulation: true);
            // The part the shield takes, below 0: a change of -100 with -30 left gives -70. A wave
            // change gets 0, because there the two amounts are in different units.
            var taken = type == eLifeAddType.E_BY_WAVE_CHANGE ? 0 : change - afterShields;

            var reaching = unit.hasAvoidLifeChange() ? 0 : afterShields;
            // Asked again with what is left after shields. An amount of 0 answers E_NORMAL, so a
            // fully shielded hit still goes on to consumeLifeDelta's shield step.
            var answer = Blocked(unit, reaching, type);
            return new sLifeChanged(life, answer == eFeedbackType.E_NORMAL ? reaching : 0, taken, type, answer);
        }

        public float consumeLifeDelta(sLifeChanged change, bool tint, bool critical)
        {
            var life = change.afterModifiersLifeDelta;
            if (change.feedbackType == eFeedbackType.E_INVINCIBLE) unit.generateInvinciblePoints();
            if (change.feedbackType == eFeedbackType.E_BLOCK_HEAL) unit.generateDamagePoints(0, critical, immediate: false);
            // A blocked change ends here with no life, shield or tint touched; the simulation has
            // already set its life amount to 0.
            if (change.feedbackType != eFeedbackType.E_NORMAL) return life;

            unit.LifePoints.addLife(life);
            BattleFunnelManager.Instance.Count(unit.IsEnemy, change.originalLifeDelta, life);
            if (tint) unit.Tint(life > 0 ? AnimatorManager.eTint.E_HEAL : AnimatorManager.eTint.E_HIT);
            if (change.shieldDelta < 0)
            {
                // Now the shield is really spent, by the amount the simulation found. The sign is
                // turned because __useShield takes a positive number.
                unit.__useShield(-change.shieldDelta, simulation: false);
                unit.generateShieldPoints(change.shieldDelta);
            }
            if (life != 0) ShowNumber(unit, life, change.type, critical);
            // Has to follow addLife, as it lifts a unit that has just dropped to 0 or below back
            // to 1. The returned amount remains the full change.
            if (unit.Life <= 0 && unit.hasAvoidDeath()) unit.setLife(1);
            return life;
        }

        public float applyDefense(float damage, eLifeAddType type, float ignoreDefense)
        {
            if (damage >= 0 || __damageIgnoresDefense(type)) return damage;
            var battle = BattleManager.Instance;
            var defense = (1 - ignoreDefense) * unit.getTotalDefense();
            var soft = battle.DefenseInitialValue * battle.DefenseImpactDiviser * battle.DefenseDiviser;
            // With defence 0 the fraction is soft / soft and damage passes whole, so soft must not
            // be 0. With soft 100, defence 10 and a buffer times diviser of 10, it is 100 / (100 +
            // 100 + 100), a third of the damage.
            return damage * soft / (defense * defense + soft + defense * battle.DefenseBuffer * battle.DefenseDiviser);
        }

        public void Tint(AnimatorManager.eTint tint) => unit.Anim?.tint(tint, TintTime);

        /// <summary>The share of its life up to which a cursed unit can heal.</summary>
        public bool tryGetCurseAmount(out float share)
        {
            share = 1;
            // Curses add up: two that take 0.3 and 0.2 leave a share of 0.5. The share may fall
            // below 0, which the caller's Math.Max turns into no healing.
            foreach (var curse in unit.Effects)
                if (curse.Type == eType.E_CURSE) share -= curse.Amount * unit.GetDamageVariationsFrom(curse.Name);
            return share != 1;
        }

        /// <summary>Damage heals and heals harm.</summary>
        public bool hasReverse() => unit.hasIngredient(eType.E_REVERSE_ALLY, true) || unit.hasIngredient(eType.E_REVERSE_ENEMY, true);
        public ISpellIngredient? GetReverseDamageIngredient(bool ally) => unit.Effects.First(ally ? eType.E_REVERSE_ALLY : eType.E_REVERSE_ENEMY);

        public bool hasSpreadDamage(ISpellIngredient? source) =>
            source?.Type is not (eType.E_MATCH_HP or eType.E_RESET_HP or eType.E_BALANCE_HP_ALLIES or eType.E_BALANCE_HP_ENEMIES or eType.E_EXCHANGE_HP_ENEMY)
            && unit.hasIngredient(eType.E_SPREAD_DAMAGE, true);

        public bool hasAvoidDamage() => unit.hasIngredient(eType.E_AVOID_DAMAGE, true);
        public bool hasAvoidLifeChange() => unit.hasIngredient(eType.E_AVOID_LIFE_CHANGE, true);
        public bool hasInvincible() => unit.hasIngredient(eType.E_INVINCIBLE, true);
    }

    /// <summary>
    /// Types listed here also escape the minimum number of points in Defended. Spread damage
    /// belongs here because the struck unit's defence has already been applied to it.
    /// </summary>
    internal static bool __damageIgnoresDefense(eLifeAddType type) => type is eLifeAddType.E_SACRIFICE or eLifeAddType.E_BY_POISON
        or eLifeAddType.E_BY_REFLECT_DAMAGE or eLifeAddType.E_BY_THORN_MAIL
        or eLifeAddType.E_BY_BOMB or eLifeAddType.E_BY_MATCH_HP or eLifeAddType.E_BY_SPREAD_DAMAGE;

    /// <summary>
    /// Types not listed go past the shield straight to life, so a new type does so until it is
    /// added.
    /// </summary>
    private static bool MeetsShields(eLifeAddType type) =>
        type is eLifeAddType.E_NORMAL or eLifeAddType.E_BY_POISON or eLifeAddType.E_BY_REFLECT_DAMAGE or eLifeAddType.E_BY_BOMB;

    /// <summary>However strong the defence, a least share of the damage and a least number of points get through.</summary>
    private static float Defended(Creature unit, float life, eLifeAddType type, float ignoreDefense)
    {
        if (life >= 0) return life;
        var least = BattleManager.Instance.DefenseMinDamage;
        // Both numbers are below 0, so Min picks the greater harm. With a least of 0.1, a hit of
        // -50 that defence cuts to -2 becomes -5.
        var damage = Math.Min(unit.applyDefense(life, type, ignoreDefense), least * life);
        return __damageIgnoresDefense(type) ? damage : Math.Min(damage, -least);
    }

    /// <summary>
    /// Invincibility stops harm of all types, while avoiding damage stops just the two named. An
    /// amount of 0 is never blocked.
    /// </summary>
    private static eFeedbackType Blocked(Creature unit, float life, eLifeAddType type) => life switch
    {
        < 0 when unit.hasInvincible() => eFeedbackType.E_INVINCIBLE,
        < 0 when type is eLifeAddType.E_NORMAL or eLifeAddType.E_LIFE_STEAL_INSTANT && unit.hasAvoidDamage() => eFeedbackType.E_INVINCIBLE,
        > 0 when unit.hasBlockHeal() => eFeedbackType.E_BLOCK_HEAL,
        _ => eFeedbackType.E_NORMAL
    };

    /// <summary>The living members of the unit's side share the damage.</summary>
    private static float Spread(Creature unit, Scene scene, sLifeChanged change, bool tint, bool critical)
    {
        var team = (unit.IsEnemy ? scene.Enemies : scene.Allies).ConvertAll(thing => thing.Get<Creature>()!).FindAll(static mate => !mate.IsDead);
        // The struck unit counts as a member if alive: -90 among three living units is -30 each.
        var share = change.afterModifiersLifeDelta / team.Count;
        // Only the life amount is replaced, so the shield part stays and is spent once, by the
        // struck unit.
        var result = unit.consumeLifeDelta(change with { afterModifiersLifeDelta = share }, tint, critical);
        foreach (var mate in team)
        {
            if (mate == unit) continue;
            // Goes round changeLife, so a mate that also spreads damage doesn't spread its share
            // again.
            var taken = mate.consumeLifeDelta(mate.changeLifeDeltaSimulation(share, eLifeAddType.E_BY_SPREAD_DAMAGE, 0), true, critical);
            if (taken < 0) scene.onCreatureDamaged(unit, taken);
        }
        return result;
    }

    private static void ShowNumber(Creature unit, float life, eLifeAddType type, bool critical)
    {
        if (type == eLifeAddType.E_BY_REFLECT_DAMAGE) unit.generateReflectPoints(life, immediate: true);
        else unit.generateDamagePoints(life, critical, immediate:
            type is not (eLifeAddType.E_BY_POISON or eLifeAddType.E_BY_THORN_MAIL or eLifeAddType.E_BY_BOMB) && !CharacterHitManager.Instance.isTeamUp());
    }

    private static void ReportToRaid(Creature unit, Scene scene, ISpellIngredient? source, float damage)
    {
        if (!unit.IsBoss || !scene.IsRaids) return;
        // A missing source or launcher is reported as "-1", and a launcher that is not a Creature
        // as "0".
        var by = source?.getLauncher() switch { null => "-1", Creature creature => creature.CreatureId, _ => "0" };
        // The sign is turned and the cast drops the fraction: -12.7 is reported as 12.
        RaidsManager.Instance.setRaidBattleCreatureDamage(scene.RaidId, by, (long)-damage);
    }
}
