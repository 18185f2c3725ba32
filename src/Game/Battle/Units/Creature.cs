using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Battle.Units;

/// <summary>A creature that stands in a battle. What it can do is written beside it, one topic a file.</summary>
public sealed class Creature : CharacterActions
{
    public enum EDeadState { E_DONE, E_DIRTY, E_IN_TRANSITION }

    /// <summary>An answer that holds until the end of the turn.</summary>
    public enum TurnStatusState { E_UNKNOWN, E_ON, E_OFF }

    public enum eLifeAddType
    {
        E_NORMAL, E_SACRIFICE, E_BY_POISON, E_BY_REFLECT_DAMAGE, E_BY_THORN_MAIL, E_BY_BOMB, E_LIFE_STEAL_INSTANT, E_LIFE_STEAL,
        E_BY_MATCH_HP, E_BY_WAVE_CHANGE, E_BY_SPREAD_DAMAGE
    }

    public enum eFeedbackType { E_NORMAL, E_INVINCIBLE, E_BLOCK_HEAL }

    /// <summary>A wanted change of life and what is left of it.</summary>
    public readonly record struct sLifeChanged(
        float originalLifeDelta, float afterModifiersLifeDelta, float shieldDelta, eLifeAddType type, eFeedbackType feedbackType);

    private CreatureData? data;
    private RecordStats? recordStats;
    private int woundPoints, buildPoints;

    /// <summary>A record of the unit's own.</summary>
    public CreatureData? Data
    {
        get => data;
        internal set => (data, recordStats) = (value, null);
    }

    /// <summary>The auras of the battle. Every stat asks them.</summary>
    internal SceneAurasManager Auras { get; } = SceneAurasManager.Instance;

    public CreatureLife LifePoints { get; } = new();
    public EffectList Effects { get; } = new();
    public List<CreatureActiveSpell> ActiveSpells { get; } = [];
    public List<CreaturePassiveSpell> PassiveSpells { get; } = [];
    public Aura? AuraSpell { get; internal set; }
    public CreatureActiveSpellEscape? EscapeSpell { get; internal set; }

    /// <summary>Shows life, effects and numbers over the unit; none in a battle without pictures.</summary>
    public CreatureCanvas? Canvas { get; internal set; }

    public string CreatureId { get => data?.ID ?? ""; set => data?.ID = value; }
    public string CreatureSku => data?.Sku ?? "";
    public string CreatureFileName => data?.FileName ?? "";
    public string HitSoundFileName => data?.HitSoundFileName ?? "";
    public string Element => data?.Element ?? "";
    public string Class => data?.Class ?? "";
    public string HeroicStat => data?.HeroicStat ?? "";
    public string TrackingName => data?.TrackingName ?? "";
    public int Level => data?.Level ?? 1;
    public int Rank => data?.Rank ?? 1;
    public int HeroicRank => data?.HeroicRank ?? 1;
    public float InitialSpeed => data?.InitialSpeed ?? 0;
    public float TurnBarBoost => data?.TurnBarBoost ?? 0;
    public bool IsBoss => data?.InBattleType == eInBattleType.E_BOSS;
    public bool IsMiniBoss => data?.InBattleType == eInBattleType.E_MINI_BOSS;
    public bool CanDoFunnyAnimInGame => data?.CanDoFunnyAnimInGame ?? false;
    public string[]? CreatureTags => data?.Tags;
    public IReadOnlyList<TRuneSlot>? RuneHoles => data?.RuneHoles;

    public float Life { get => LifePoints.Life; set => LifePoints.setLife(value); }
    public float TotalLife { get => LifePoints.TotalLife; set => LifePoints.setTotalLife(value); }
    public float InitialTotalLife => LifePoints.InitialTotalLife;
    public void setLife(float life) => LifePoints.setLife(life);

    public bool IsNecroed { get; set; }

    /// <summary>Came back from death in another form.</summary>
    public bool IsZombie { get; internal set; }
    public bool IsCreatureSummonedAfterStart { get; set; }
    public Creature? Summoner { get; set; }
    public bool MustCastRemoveAuras { get; set; }
    public float deleteCreatureAt => float.MaxValue;

    /// <summary>A dead unit with this mark stays where it lies.</summary>
    public bool permanent { get; set; }

    public override bool IsAvatar => false;
    public override bool IsDead => isDead;
    public override float MinAttack => this.getStat(eStatType.attack, null);
    public override float Speed { get; set; }
    public override bool Updating => this.IsBusy();

    internal float Scale { get; set; } = 1;
    internal EDeadState DeadState { get; set; }
    internal string? DeathActionName { get; set; }
    internal IAppearanceAnimation? Appearance { get; set; }

    internal TurnStatusState DodgeState { get; set; }
    internal TurnStatusState AttackFirstState { get; set; }
    internal TurnStatusState ConfusedState { get; set; }
    internal List<Creature> CounterAttackedThisTurn { get; } = [];

    internal List<ISpellIngredient> CanalizationIngredients { get; } = [];
    internal int CanalizationTurns { get; set; }

    /// <summary>As what the unit came, if it ever took another shape.</summary>
    internal string? FirstSku { get; set; }

    /// <summary>What the unit was before it took another shape.</summary>
    internal CreatureData? BackupData { get; set; }
    internal AnimatorManager? BackupAnim { get; set; }
    internal (CreatureActiveSpell[] Active, CreaturePassiveSpell[] Passive, Aura? Aura) BackupSpells { get; set; } = ([], [], null);

    private bool isDead;

    /// <summary>Sets a unit up from an enemy text ("sku:creature_0001,level:5") or from the id of an owned creature.</summary>
    public static void configure(Creature creature, string text, bool isEnemy) => CreatureSetUp.Configure(creature, text, isEnemy);

    public static void configure(SceneObject thing, CreatureData data, bool isEnemy) =>
        thing.Get<Creature>()!.create(data, 1, isEnemy, eInBattleType.E_NORMAL, 0);

    /// <summary>True for the object of the unit's model.</summary>
    public bool contains(SceneObject? thing) => thing != null && thing == Model;

    internal (float Value, float Runes, float RunePercentage) RecordStat(eStatType stat) =>
        data is null ? default : (recordStats ??= new RecordStats(data))[stat];

    public void CapStatMultiplier(eStatType stat, float maxValue)
    {
        data?.CapStatMultiplier(stat, maxValue);
        recordStats = null;
    }

    internal void MarkDead()
    {
        isDead = true;
        DeadState = EDeadState.E_DIRTY;
        LifePoints.setLife(0);
    }

    internal void MarkReviving()
    {
        isDead = false;
        DeadState = EDeadState.E_IN_TRANSITION;
    }

    public override bool addActiveIngredient(ISpellIngredient ingredient) => EffectStacking.TryAdd(this, ingredient);

    /// <summary>Rolled once a turn.</summary>
    public override bool isConfused()
    {
        if (ConfusedState != TurnStatusState.E_UNKNOWN) return ConfusedState == TurnStatusState.E_ON;
        var confused = Effects.All(ISpellIngredient.eType.E_CONFUSE, ISpellIngredient.eType.E_CORRUPTION)
            .Any(static effect => StatusQueries.Happens(effect.Amount));
        ConfusedState = confused ? TurnStatusState.E_ON : TurnStatusState.E_OFF;
        return confused;
    }

    /// <summary>The last passive spell that says something about it decides, unless an aura does.</summary>
    public override bool attacksFirst()
    {
        if (AttackFirstState != TurnStatusState.E_UNKNOWN) return AttackFirstState == TurnStatusState.E_ON;
        var first = false;
        for (var i = 0; i < PassiveSpells.Count; i++)
        {
            if (!this.canUsePassiveSpellAt(i)) first = false;
            else
                foreach (var ingredient in PassiveSpells[i].SpellIngredients)
                    if (ingredient.Type == ISpellIngredient.eType.E_ATTACK_FIRST) first = ingredient.Probability != 0;
        }
        if (this.StrongestFromAuras(ISpellIngredient.eType.E_ATTACK_FIRST) is { } given) first = given.Probability != 0 && given.CanExecuteIngredient();
        AttackFirstState = first ? TurnStatusState.E_ON : TurnStatusState.E_OFF;
        return first;
    }

    public override bool hasBlind() => Effects.All(ISpellIngredient.eType.E_BLIND).Any(static blind => StatusQueries.Happens(blind.Amount));

    public override int getWoundPoints() => woundPoints;
    public override int getBuildPoints() => buildPoints;

    public override void addWoundPoints(int amount)
    {
        woundPoints = Math.Max(woundPoints + amount, 0);
        Effects.Dirty = true;
    }

    public override void addBuildPoints(int amount)
    {
        buildPoints = Math.Max(buildPoints + amount, 0);
        Effects.Dirty = true;
    }

    public override float getIncreasedDamageMultiplierAgainst(Creature? target) => DamageMultipliers.Dealt(this, target);
    public override float getDecreasedDamageMultiplierFrom(Creature? attacker) => DamageMultipliers.Spared(this, attacker);

    public override bool prepareAttack(
        ISpellIngredient spell, List<Creature>? targets, ref bool critical, bool miss, float ignoreDefense, ReceiverQueue receivers, bool calculateCritical) =>
        AttackPreparation.Prepare(this, spell, targets, ref critical, miss, ignoreDefense, receivers, calculateCritical);

    public override string doAttack(List<Creature>? targets, string? animation, bool critical, bool execute) =>
        AttackPreparation.Play(this, targets, animation, critical, execute);

    public override bool prepareCastAbsorbBuild(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) =>
        BuildAndWoundPreparation.Absorb(this, spell, targets, receivers);

    public override bool prepareCastAddBuild(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) =>
        BuildAndWoundPreparation.Build(this, spell, targets, receivers);

    public override bool prepareCastAddWound(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) =>
        BuildAndWoundPreparation.Wound(this, spell, targets, receivers);

    protected override void OnFrame() => this.Step(Owner.World!.Clock.GameDelta);

    protected override void OnDestroyed()
    {
        Anim?.destroy();
        BackupAnim?.destroy();
        if (Canvas.Exists()) Canvas.Owner.DestroyNow();
    }
}
