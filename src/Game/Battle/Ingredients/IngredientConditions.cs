using System.Globalization;
using static Stonewake.Game.Battle.Spells.Spell.eLaunchCondition;

namespace Stonewake.Game.Battle.Ingredients;

/// <summary>When an ingredient may act between two fighters.</summary>
public abstract partial class ISpellIngredient
{
    public Spell.TLaunchCondition[]? LaunchConditions { get; set; }
    public Spell.SpellException Exception { get; private set; } = new(Spell.SpellException.TYPE_NONE, []);

    public bool ContainsLaunchCondition(Spell.eLaunchCondition condition) => Spell.ContainsLaunchConditions(LaunchConditions, condition);

    public bool isExecutable() => mAction is { mTargetedTarget: var target } && target.Exists() && isExecutable(mAction.mLauncher, target);

    /// <summary>Conditions that are battle events pass here: the battle asks for them when they happen.</summary>
    public bool isExecutable(CharacterActions? launcher, Creature? target)
    {
        foreach (var condition in LaunchConditions ?? [])
            if (condition.condition != ALWAYS && !Holds(condition, launcher as Creature, target)) return false;
        return true;
    }

    private bool Holds(Spell.TLaunchCondition condition, Creature? self, Creature? target)
    {
        var given = condition.parameters;
        if (StateThresholds.Find(condition.condition) is { } threshold)
            return Test(threshold.Self ? self : target, unit => threshold.Passes(unit, float.Parse(given[0], CultureInfo.InvariantCulture)));
        return condition.condition switch
        {
            TARGET_HAS_BUFF_DEBUFF => Test(target, unit => unit.hasAnyBuff(given) || unit.hasAnyDebuff(given)),
            TARGET_HAS_BUFF => Test(target, unit => unit.hasAnyBuff(given)),
            TARGET_HAS_NOT_BUFF => Test(target, unit => !unit.hasAllBuffs(given)),
            TARGET_HAS_DEBUFF => Test(target, unit => unit.hasAnyDebuff(given)),
            TARGET_HAS_NOT_DEBUFF => Test(target, unit => !unit.hasAllDebuffs(given)),
            TARGET_HAS_NOT_WOUND_POINTS => Test(target, unit => unit.getWoundPoints() < int.Parse(given[0], CultureInfo.InvariantCulture)),
            SELF_HAS_BUFF_DEBUFF => Test(self, unit => unit.hasAnyBuff(given) || unit.hasAnyDebuff(given)),
            SELF_HAS_BUFF => Test(self, unit => unit.hasAnyBuff(given)),
            SELF_HAS_NOT_BUFF => Test(self, unit => !unit.hasAllBuffs(given)),
            SELF_HAS_DEBUFF => Test(self, unit => unit.hasAnyDebuff(given)),
            SELF_HAS_NOT_DEBUFF => Test(self, unit => !unit.hasAllDebuffs(given)),
            SELF_NUM_BUFFS => Test(self, unit => unit.getNumBuffs() >= int.Parse(given[0], CultureInfo.InvariantCulture)),
            SELF_NUM_DEBUFFS => Test(self, unit => unit.getNumDebuffs() >= int.Parse(given[0], CultureInfo.InvariantCulture)),
            SELF_HAS_NOT_BUILD_POINTS => Test(self, unit => unit.getBuildPoints() < int.Parse(given[0], CultureInfo.InvariantCulture)),
            AFTER_ATTACK_IS_CRITICAL => CharacterHitManager.Instance.isCriticalAttackPending(getLauncher()),
            TEAM_HAS_N_WITH_TAG => Test(self, unit => given is [var tag, var text, ..] && int.TryParse(text, out var wanted)
                && Scene.Current is { } scene && scene.GetTeamMembersWithTag(tag, unit.IsEnemy, aliveOnly: false) >= wanted),
            _ => true
        };
    }

    private static bool Test(Creature? unit, Func<Creature, bool> test) => unit.Exists() && test(unit);
}
