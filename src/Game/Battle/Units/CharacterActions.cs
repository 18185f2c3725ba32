using static Stonewake.Game.Presentation.Timelines.AEEventsController;

namespace Stonewake.Game.Battle.Units;

/// <summary>What every fighter has, be it a creature or the player's avatar: a side, a model, play speeds and named actions.</summary>
public abstract class CharacterActions : Component
{
    public enum eTimmingType { eCastSpell, eAttack, eSummon, eIdle, eDie, eVictory, eMove, eReceiveSpell }

    /// <summary>What becomes of one effect on one target.</summary>
    public enum ECastResult { CAN_CAST, RESISTED, DIVINE_SHIELD, NO_EFFECT }

    private static readonly string[] ReactionsOfTheWholeModel =
        ["ACTION_RECEIVE_FROST", "ACTION_RECEIVE_STONE", "ACTION_RECEIVE_PARALYZE", "ACTION_RECEIVE_INVISIBLE", "ACTION_RECEIVE_HIT"];

    private readonly float[] playSpeeds = new float[8];
    private RandomCombatGenerator.BattleRandom? random;

    protected CharacterActions() => Array.Fill(playSpeeds, GlobalConfiguration.SPEED_MULTIPLIER);

    /// <summary>The targets of the running cast or preparation.</summary>
    public List<Creature> mTargets { get; } = [];

    public bool IsEnemy { get; set; }
    public bool IsInCombat { get; set; }

    /// <summary>Playing something after which it must go back to idle.</summary>
    public bool IsPlayingAction { get; set; }

    public AnimatorManager? Anim { get; protected internal set; }
    public SceneObject? Model => Anim?.ModelRoot;

    /// <summary>Nobody watches the battle, so nothing needs to be played or shown.</summary>
    protected internal bool IsUnseen => Anim is { } anim ? anim.IsUnseen : Scene.Current is { IsUnwatched: true };

    /// <summary>Renames actions and sets their speed for models that need it.</summary>
    public CharacterBehaviour? CreatureBehaviour { get; protected internal set; }

    public abstract bool IsAvatar { get; }
    public abstract bool IsDead { get; }
    public abstract float MinAttack { get; }

    /// <summary>The model still plays something that others must wait for.</summary>
    public abstract bool Updating { get; }

    /// <summary>How full the turn bar is, 0 to 1.</summary>
    public abstract float Speed { get; set; }

    /// <summary>The fighter's own place in the battle's table of chances.</summary>
    protected internal RandomCombatGenerator.BattleRandom Random => random ??= RandomCombatGenerator.GetBattleRandom();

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

    public void setTimeForType(eTimmingType type, float time)
    {
        if ((uint)type < playSpeeds.Length) playSpeeds[(int)type] = GlobalConfiguration.SPEED_MULTIPLIER * time;
    }

    public float getTimeForType(eTimmingType type) => (uint)type < playSpeeds.Length ? playSpeeds[(int)type] : 0;

    /// <param name="offset">Milliseconds to wait.</param>
    public void playAction(
        List<Creature>? targets, string action, bool critical, float speed, float offset,
        bool killPreviousActions = false, bool onlyIfNothingIsPlayed = false, bool forceOverlappedBehaviour = false)
    {
        if (IsUnseen) return;
        var controller = getControllerForAction(action);
        ActionsManager.SharedInstance.PlayAction(
            Model, targets?.ConvertAll(static target => (target.Node.Parent == null ? target.Node : target.Node.Parent).Owner), action, critical,
            CreatureBehaviour?.getSpeedForAction(this, action, speed) ?? speed, offset, killPreviousActions,
            onlyIfNothingIsPlayed || controller == EEventsControllerType.EC_GAME_SECONDARY, forceOverlappedBehaviour, controller, "{}");
    }

    /// <summary>Plays a short answer to something that reached the fighter.</summary>
    public void React(string action, bool killPreviousActions = false) =>
        playAction(null, action, false, getTimeForType(eTimmingType.eReceiveSpell), 0, killPreviousActions);

    /// <summary>Most reactions play beside what the model does.</summary>
    public static EEventsControllerType getControllerForAction(string action) =>
        action.StartsWith("ACTION_RECEIVE_", StringComparison.Ordinal) && !ReactionsOfTheWholeModel.Contains(action)
            ? EEventsControllerType.EC_GAME_SECONDARY
            : EEventsControllerType.EC_GAME_MAIN;

    /// <summary>Casts on those targets that are alive, or on the dead ones.</summary>
    public void castSpell(List<Creature>? targets, string? action, bool alive, bool speedx1)
    {
        KeepTargets(targets, target => target.IsDead != alive);
        if (string.IsNullOrEmpty(action)) return;
        IsPlayingAction = true;
        playAction(
            mTargets, action, false, speedx1 ? 1 : getTimeForType(eTimmingType.eCastSpell), 0, killPreviousActions: action != "ACTION_CAST_AURA",
            forceOverlappedBehaviour: this is Creature creature && creature.isFrozen());
    }

    public string getCastSpellActionName(ISpellIngredient? ingredient)
    {
        var name = ingredient is { FromAura: true } ? "ACTION_CAST_AURA" : IsDead ? "ACTION_CAST_DEATH" : "ACTION_CAST";
        return CreatureBehaviour?.getCastSpellActionName(this, name) ?? name;
    }

    public string? getAttackActionName(string? animation, bool allTargets)
    {
        if (allTargets && animation?.Contains("ATTACK_ALL") != true) animation = "ACTION_ATTACK_ALL";
        return CreatureBehaviour?.getAttackActionName(this, animation) ?? animation;
    }

    public string getIdleActionName() => CreatureBehaviour?.getIdleActionName(this) ?? "ACTION_IDLE";

    /// <summary>Puts the model back above its place and stops what it plays.</summary>
    public void resetActions()
    {
        if (Model == null) return;
        Model.Node.LocalPosition = new Vector3(0, Model.Node.LocalPosition.Y, 0);
        StopActions();
    }

    public void StopActions()
    {
        var controller = Model == null ? null : Model.Get<AEEventsController>();
        if (controller != null) controller.ClearActions();
    }

    /// <summary>Refills the working list; false if nobody is left.</summary>
    protected internal bool KeepTargets(List<Creature>? targets, Func<Creature, bool> test)
    {
        mTargets.Clear();
        foreach (var target in targets ?? [])
            if (target.Exists() && test(target)) mTargets.Add(target);
        return mTargets.Count > 0;
    }
}
