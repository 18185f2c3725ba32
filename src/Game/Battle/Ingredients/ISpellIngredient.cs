namespace Stonewake.Game.Battle.Ingredients;

/// <summary>One effect of a spell, an aura, a cost or a consequence. Its owner configures it once; what lands on a creature is a clone.</summary>
public abstract partial class ISpellIngredient
{
    private readonly IngredientAttribute kind;
    private IngredientIdentity identity = new();

    protected ISpellIngredient() => kind = IngredientKinds.Of(GetType());

    public string Name => kind.Keyword;
    public eType Type => kind.Type;
    public string TIDFeedbackText => kind.Feedback;

    /// <summary>Action that a creature plays when the effect lands on it.</summary>
    public string Reaction => kind.Reaction;

    public abstract eFamily Family { get; }
    public virtual eUpdateType UpdateType => eUpdateType.E_INSTANT;
    public virtual eKeepLatestLogic KeepOnlyLatest => eKeepLatestLogic.NONE;

    /// <summary>A creature that holds one takes no second.</summary>
    public virtual bool OnlyIfNew => false;
    public virtual bool CanDurationIncrease => true;
    public virtual bool NeedsIcon => Family is eFamily.E_BUFF_POSITIVE or eFamily.E_BUFF_NEGATIVE;

    public float Amount { get; set; }
    public float SecAmount { get; set; }
    public float ThdAmount { get; protected set; }
    public float FthAmount { get; protected set; }
    public float Percentage { get; set; }

    /// <summary>Amount and percentage as configured; the multipliers of auras start from them.</summary>
    public float InitialAmount { get; protected set; }
    public float InitialPercentage { get; private set; }

    public int Turns { get; set; }

    /// <summary>Turns of the effect that this one leaves behind.</summary>
    public int SecTurns { get; protected set; }
    public float Probability { get; set; } = 1;

    /// <summary>Chance at each turn that the held effect goes early.</summary>
    public float CleanChance { get; private set; }
    public string? Animation { get; protected set; }
    public string? Ingredients { get; protected set; }
    public string[]? ReceiverTags { get; protected set; }
    public float IgnoreDefense { get; protected set; }

    public bool Permanent { get; set; }
    public bool CastAsPermanent { get; private set; }
    public bool AvoidAccuracyResistance { get; private set; }
    public bool FromAura { get; set; }
    public bool IsWillPassive { get; protected set; }
    public int Level { get; private set; }
    public bool Configured { get; protected set; }

    /// <summary>The other creature that a held effect is about: who cast it, taunts or protects.</summary>
    public Creature? TargetCharacter { get; set; }

    /// <summary>Offensive form of the caster at the moment of casting, for damage that comes later.</summary>
    public float DamageModifier { get; set; }

    /// <summary>Shared by an ingredient and all its clones.</summary>
    public string UID => identity.UID;

    public bool IsPositive => Type != eType.E_SACRIFICE
        && Family is eFamily.E_BUFF_POSITIVE or eFamily.E_BUFF_AFFECTATION_POSITIVE or eFamily.E_CAST_POSITIVE;
    public bool IsNegative => Type == eType.E_SACRIFICE
        || Family is eFamily.E_BUFF_NEGATIVE or eFamily.E_BUFF_AFFECTATION_NEGATIVE or eFamily.E_CAST_NEGATIVE;

    /// <summary>Takes something away, whatever its family says.</summary>
    public bool isNegative => Amount < 0 || Percentage < 0;

    /// <summary>What the spell gave, by key.</summary>
    protected IngredientParameters Parameters { get; private set; } = IngredientParameters.Empty;

    /// <summary>Given, but without a meaning for this effect.</summary>
    public IEnumerable<string> UnreadParameters => Parameters.Unread.Except(TIngredientModifier.Keys);

    /// <summary>Reads the values of this effect; false when a needed one is missing.</summary>
    protected abstract bool __configure(IngredientParameters given);

    /// <summary>Is the effect worth using now?</summary>
    public abstract bool canUse(CharacterActions character);

    /// <summary>Makes its holder immune to the effect with this keyword.</summary>
    public virtual bool Covers(string keyword) => false;

    /// <summary>Recomputes the values of a clone for one launcher and one target.</summary>
    public virtual void UpdateValues(CharacterActions launcher, Creature target) { }

    public virtual IReadOnlyList<string> getBuffIcons() =>
        NeedsIcon && InGameIconsManager.Instance.getBySpell(Name) is { } icon ? [InGameIconsManager.Folder + icon.Icon] : [];

    public void newUID() => identity = new IngredientIdentity();

    public void configure(string? parameters, IReadOnlyList<ISpellIngredientSkillUp>? skillUps)
    {
        if (parameters is null) return;
        Parameters = new IngredientParameters(parameters, skillUps);
        try { Configured = Read(); }
        catch (Exception error) when (error is FormatException or OverflowException) { Configured = false; }
        if (!Configured) World.Current.Log.Error($"The effect {Name} is left out, because \"{parameters}\" can't be read or lacks something that it needs.");
        else if (UnreadParameters.ToArray() is { Length: > 0 } unknown)
            World.Current.Log.Warning($"The effect {Name} has no use for {string.Join(", ", unknown)} in \"{parameters}\".");
    }

    private bool Read()
    {
        // It is read when somebody first asks for it, which would be in the middle of a battle.
        _ = Parameters.Modifier;
        if (!__configure(Parameters)) return false;
        if (Parameters.Has("prob")) Probability = Parameters.Number("prob") + Parameters.Raise(ISpellIngredientSkillUp.eType.E_PROBABILITY);
        if (Parameters.Has("cleanChance")) CleanChance = Parameters.Number("cleanChance");
        if (Parameters["permanent"] == "1") CastAsPermanent = true;
        if (Parameters.Has("unresistable")) AvoidAccuracyResistance = bool.TryParse(Parameters["unresistable"], out var yes) && yes;
        InitialAmount = Amount;
        InitialPercentage = Percentage;
        return true;
    }

    public string GetParamFast(string key) => Parameters[key];

    /// <summary>The same effect once more, for somebody else: configured alike, but counted and drawn for itself. Only for one that was never cast.</summary>
    public virtual ISpellIngredient Twin()
    {
        var twin = (ISpellIngredient)MemberwiseClone();
        twin.newUID();
        return twin;
    }

    /// <summary>Carries the configured values, not what a cast or a holder has added.</summary>
    public ISpellIngredient clone()
    {
        var copy = (ISpellIngredient)MemberwiseClone();
        copy.mAction = null;
        copy.Targets = null;
        copy.TargetCharacter = null;
        copy.DamageModifier = 0;
        copy.AvoidAccuracyResistance = false;
        copy.WillExecuteIngredient = true;
        copy.CanSubstractOnThisTurn = true;
        return copy;
    }
}
