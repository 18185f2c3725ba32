namespace Stonewake.Game.Battle.Units;

/// <summary>What every fighter has, be it a creature or the player's avatar: a side, a model, play speeds and named actions.</summary>
public abstract class CharacterActions : Component
{
    public enum eTimmingType { eCastSpell, eAttack, eSummon, eIdle, eDie, eVictory, eMove, eReceiveSpell }

    /// <summary>What becomes of one effect on one target.</summary>
    public enum ECastResult { CAN_CAST, RESISTED, DIVINE_SHIELD, NO_EFFECT }

    /// <summary>The targets of the running cast or preparation.</summary>
    public List<Creature> mTargets { get; } = [];

    public bool IsEnemy { get; set; }
    public bool IsInCombat { get; set; }

    /// <summary>Playing something after which it must go back to idle.</summary>
    public bool IsPlayingAction { get; set; }

    public AnimatorManager? Anim { get; protected set; }

    public abstract bool IsAvatar { get; }
    public abstract bool IsDead { get; }

    /// <summary>The model still plays something that others must wait for.</summary>
    public abstract bool Updating { get; }
    public abstract float MinAttack { get; }

    /// <summary>How full the turn bar is, 0 to 1.</summary>
    public abstract float Speed { get; set; }

    public virtual bool isConfused() => false;
    public virtual bool attacksFirst() => false;
    public virtual bool hasBlind() => false;
    public virtual bool addActiveIngredient(ISpellIngredient ingredient) => false;
    public virtual int getWoundPoints() => 0;
    public virtual void addWoundPoints(int amount) { }
    public virtual int getBuildPoints() => 0;
    public virtual void addBuildPoints(int amount) { }
    public virtual float getIncreasedDamageMultiplierAgainst(Creature? target) => 0;
    public virtual float getDecreasedDamageMultiplierFrom(Creature? attacker) => 0;

    public abstract bool prepareAttack(
        ISpellIngredient spell, List<Creature>? targets, ref bool critical, bool miss, float ignoreDefense, ReceiverQueue receivers, bool calculateCritical);

    /// <summary>Answers the name of the attack action and plays it when told to.</summary>
    public abstract string doAttack(List<Creature>? targets, string? animation, bool critical, bool execute);

    public virtual bool prepareCastAbsorbBuild(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) => false;
    public virtual bool prepareCastAddBuild(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) => false;
    public virtual bool prepareCastAddWound(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) => false;

    public void setTimeForType(eTimmingType type, float time) => throw new NotImplementedException();
    public float getTimeForType(eTimmingType type) => throw new NotImplementedException();

    public void playAction(
        List<Creature>? targets, string action, bool critical, float speed, float offset,
        bool killPreviousActions = false, bool onlyIfNothingIsPlayed = false, bool forceOverlappedBehaviour = false) => throw new NotImplementedException();

    public void castSpell(List<Creature>? targets, string? action, bool alive, bool speedx1) => throw new NotImplementedException();
    public string getCastSpellActionName(ISpellIngredient? ingredient) => throw new NotImplementedException();
    public string? getAttackActionName(string? animation, bool allTargets) => throw new NotImplementedException();
    public string getIdleActionName() => throw new NotImplementedException();
    public void resetActions() => throw new NotImplementedException();
}
