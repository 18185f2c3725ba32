namespace Stonewake.Game.Battle.Spells;

/// <summary>One effect on its way to one target. It acts when the hit that carries it lands.</summary>
/// <param name="attacker">The caster; gone if it left the battle meanwhile.</param>
/// <param name="miss">Decided when the effect was prepared.</param>
public abstract class IReceiver(CharacterActions? attacker, Creature creature, ISpellIngredient? ingredient = null, bool miss = false)
{
    public enum eFamily { E_ATTACK, E_INSTANT, E_BUFF_DEBUFF }

    protected const string Immune = "TID_BATTLE_TEXT_IMMUNETOALL";

    public CharacterActions? Attacker => attacker;
    public Creature Creature => creature;
    public ISpellIngredient? Ingredient => ingredient;
    protected bool mMiss => miss;

    public virtual eFamily Family => eFamily.E_INSTANT;

    public abstract void execute();

    /// <summary>Shares an attack among the hits that carry it.</summary>
    public virtual void divideAmount(List<CharacterHitManager.THitInfo> hits) { }

    /// <summary>True if the effect must not reach its target: a taunted creature harms only its taunter, a charmed one never its charmer.</summary>
    protected bool CheckExecuteDefaultBehavior()
    {
        if (attacker == null || creature == null)
        {
            if (creature == null) return true;
            if (Family == eFamily.E_ATTACK) creature.generateDamagePoints(0, false, immediate: true);
            else creature.generateMissText();
            return true;
        }
        if (attacker is not Creature caster || caster.IsEnemy == creature.IsEnemy) return false;
        if (caster.tauntTarget() != null && !caster.IsTauntedByCreature(creature))
        {
            creature.generateTauntText();
            return true;
        }
        if (!caster.IsCharmedByCreature(creature)) return false;
        creature.generateCharmText();
        return true;
    }

    protected static void __playAction(CharacterActions unit, string action, bool cleanActions = false)
    {
        if (unit.Anim is null || action == "") return;
        if (cleanActions) unit.StopActions();
        unit.IsPlayingAction = true;
        unit.React(action);
    }
}

/// <summary>An effect that happens at once and is over.</summary>
public abstract class InstantReceiver(CharacterActions? attacker, Creature creature, ISpellIngredient ingredient, bool miss = false)
    : IReceiver(attacker, creature, ingredient, miss)
{
    public new ISpellIngredient Ingredient => base.Ingredient!;

    protected int WholeAmount => (int)Ingredient.Amount;

    /// <summary>What the target plays; perhaps nothing.</summary>
    protected virtual string Reaction => "";

    /// <summary>An immune target is spared.</summary>
    protected virtual bool StopsAtImmunity => false;

    /// <summary>The name of the effect floats over the target.</summary>
    protected virtual bool ShowsName => true;

    public override void execute()
    {
        if (Creature.IsDead || CheckExecuteDefaultBehavior()) return;
        if (mMiss) Creature.generateMissText();
        else if (StopsAtImmunity && (Creature.hasImmune() || Creature.hasImmune(Ingredient.Name))) Creature.generateImmuneText(Immune);
        else if (Apply()) Show();
    }

    /// <summary>False if there was nothing to do.</summary>
    protected abstract bool Apply();

    protected void Show()
    {
        __playAction(Creature, Reaction);
        if (ShowsName) Creature.feedback(Ingredient);
    }
}
