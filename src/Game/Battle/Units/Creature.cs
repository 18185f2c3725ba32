namespace Stonewake.Game.Battle.Units;

/// <summary>A creature that stands in a battle.</summary>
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

    public CreatureData? Data { get; private set; }
    public string CreatureId { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
    public string CreatureSku => throw new NotImplementedException();
    public string Element => throw new NotImplementedException();
    public string Class => throw new NotImplementedException();
    public float Level => throw new NotImplementedException();
    public float Rank => throw new NotImplementedException();
    public int HeroicRank => throw new NotImplementedException();
    public float InitialSpeed => throw new NotImplementedException();
    public float TurnBarBoost => throw new NotImplementedException();
    public bool IsBoss => throw new NotImplementedException();
    public bool IsMiniBoss => throw new NotImplementedException();
    public bool CanDoFunnyAnimInGame => throw new NotImplementedException();

    public float Life { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
    public float TotalLife { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
    public float InitialTotalLife => throw new NotImplementedException();
    public void setLife(float life) => throw new NotImplementedException();

    /// <summary>The lasting effects, in the order in which they came.</summary>
    public IReadOnlyList<ISpellIngredient> ActiveIngredients => throw new NotImplementedException();
    public IReadOnlyList<CreatureActiveSpell> ActiveSpells => throw new NotImplementedException();
    public IReadOnlyList<CreaturePassiveSpell> PassiveSpells => throw new NotImplementedException();
    public int CountActiveSpells => throw new NotImplementedException();
    public int CountPassiveSpells => throw new NotImplementedException();
    public int CountSpells => throw new NotImplementedException();
    public Aura? getAura() => throw new NotImplementedException();
    public CreatureActiveSpellEscape? getActiveSpellEscape() => throw new NotImplementedException();

    public bool IsNecroed { get; set; }
    public bool IsZombie { get; set; }
    public bool IsCreatureSummonedAfterStart { get; set; }
    public Creature? Summoner { get; set; }
    public bool MustCastRemoveAuras { get; set; }
    public float deleteCreatureAt => float.MaxValue;

    /// <summary>A dead unit with this mark stays where it lies.</summary>
    public bool permanent { get; set; }

    public bool Selected { set => throw new NotImplementedException(); }
    public bool LifeBarVisible { set => throw new NotImplementedException(); }
    public bool LifeBarNeedsUpdates => throw new NotImplementedException();
    public bool DamagePointsVisible { set => throw new NotImplementedException(); }

    public override bool IsAvatar => false;
    public override bool IsDead => throw new NotImplementedException();
    public override bool Updating => throw new NotImplementedException();
    public override float MinAttack => throw new NotImplementedException();
    public override float Speed { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }

    /// <summary>Sets a unit up from an enemy text ("sku:creature_0001,level:5") or from the id of an owned creature.</summary>
    public static void configure(Creature creature, string text, bool isEnemy) => throw new NotImplementedException();
    public static void configure(SceneObject thing, CreatureData data, bool isEnemy) => throw new NotImplementedException();

    /// <summary>True for the object of the unit's model.</summary>
    public bool contains(SceneObject? thing) => throw new NotImplementedException();

    public override bool isConfused() => throw new NotImplementedException();
    public override bool attacksFirst() => throw new NotImplementedException();
    public override bool hasBlind() => throw new NotImplementedException();
    public override bool addActiveIngredient(ISpellIngredient ingredient) => throw new NotImplementedException();
    public override int getWoundPoints() => throw new NotImplementedException();
    public override void addWoundPoints(int amount) => throw new NotImplementedException();
    public override int getBuildPoints() => throw new NotImplementedException();
    public override void addBuildPoints(int amount) => throw new NotImplementedException();
    public override float getIncreasedDamageMultiplierAgainst(Creature? target) => throw new NotImplementedException();
    public override float getDecreasedDamageMultiplierFrom(Creature? attacker) => throw new NotImplementedException();
    public override bool prepareAttack(
        ISpellIngredient spell, List<Creature>? targets, ref bool critical, bool miss, float ignoreDefense, ReceiverQueue receivers, bool calculateCritical) =>
        throw new NotImplementedException();
    public override string doAttack(List<Creature>? targets, string? animation, bool critical, bool execute) => throw new NotImplementedException();
    public override bool prepareCastAbsorbBuild(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) => throw new NotImplementedException();
    public override bool prepareCastAddBuild(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) => throw new NotImplementedException();
    public override bool prepareCastAddWound(ISpellIngredient spell, List<Creature>? targets, ReceiverQueue receivers) => throw new NotImplementedException();
}
