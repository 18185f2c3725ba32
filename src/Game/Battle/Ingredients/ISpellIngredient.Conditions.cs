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

    private bool Holds(Spell.TLaunchCondition condition, Creature? self, Creature? target) => condition.condition == AFTER_ATTACK_IS_CRITICAL
        ? CharacterHitManager.Instance.isCriticalAttackPending(getLauncher())
        : Spell.IsInState(condition, self, target) ?? true;
}
