using Stonewake.Rules.Creatures;
using static Stonewake.Game.Creatures.CreatureData.eStatType;

namespace Stonewake.Game.Creatures;

/// <summary>One creature: a template of the content, one that the player owns, or one that fights. What it can do is written beside it.</summary>
public sealed partial class CreatureData
{
    /// <summary>The names are the keys of the stats in runes and heroic stars.</summary>
    public enum eStatType
    {
        hp, attack, defense, speed, criticalChance, criticalDamage, accuracy, resistance, lifesteal, increaseHealing, reduceCooldown, immuneAll, unknown
    }

    public enum eInBattleType { E_NORMAL, E_MINI_BOSS, E_BOSS }

    private static readonly string[] RuneShapes =
    [
        "rune_shape_0002", "rune_shape_0003", "rune_shape_0001", "rune_shape_0001", "rune_shape_0003", "rune_shape_0002"
    ];

    private string? id;
    private float[] stats;

    public CreatureData(CreatureRow row)
    {
        (Sku, NameTID, LoreTID, TrackingName) = (row.Sku, row.Name, row.Lore, row.TrackingName);
        Rank = RankBase = row.Rank;
        (Element, Class, Family, CreatureType, MagicHouseSku) = (row.Element, row.Class, row.Family, row.CreatureType, row.MagicHouseSku);
        (Behaviour, AnimationPath, MorphSku, CanDoFunnyAnimInGame) = (row.Behaviour, row.Animation, row.MorphSku, row.CanDoFunnyAnimInGame);
        if (CreatureManager.Instance.getHitSfxForAnimationPath(AnimationPath) is { Length: > 0 } sound) HitSoundFileName = "Audio/Sounds/Hits/" + sound;
        var tags = row.CreatureTag.Split(',').Where(static tag => CreatureManager.Instance.getCreatureTag(tag) is not null).ToArray();
        if (tags.Length > 0) Tags = tags;

        (EvolutionSku, EvolutionFromSku, EvolveTID, EvolveStat) = (row.EvolvesTo, row.EvolveFrom, row.EvolveTID, row.EvolveStat);
        EvolutionPattern = EvolveItemsManager.Instance.existsPattern(row.EvolvePattern) ? row.EvolvePattern : "";
        HeroicStatSku = row.HeroicStat;

        var given = row.Stats;
        stats =
        [
            given.Hp, given.Attack, given.Defense, given.Speed, given.CriticalChance, given.CriticalDamage, given.Accuracy, given.Resistance,
            given.Lifesteal, given.IncreaseHealing, given.ReduceCooldown, given.ImmuneAll
        ];
        EvolutionStats = new StatParts(given.EvoStatHP, given.EvoStatAttack, given.EvoStatDefense, given.EvoStatCriticalChance);
        InitialSpeed = given.InitialSpeed;

        (IsPlayable, GetInGatcha, UseInPVP, UseInMenagerie) = (row.Playable, row.GetInGatcha, row.InPVP, row.InMenagerie);

        foreach (var known in row.Spells)
            if (TCreatureSpell.Read(known) is { } spell) (spell.Passive ? PassiveSpells : ActiveSpells).Add(spell);
        Aura = new TAura(row.Aura, row.AuraTID, row.AuraIcon);
        RuneHoles = [.. RuneShapes.Select(static shape => new TRuneSlot(shape))];
    }

    public string Sku { get; set; }

    /// <summary>An owned creature has an id of its own, a template answers its sku.</summary>
    public string ID { get => string.IsNullOrEmpty(id) ? Sku : id; set => id = value; }

    /// <summary>It has an id of its own, so others may refer to it.</summary>
    internal bool IsOwned => !string.IsNullOrEmpty(id);

    public string NameTID { get; }
    public string LoreTID { get; }
    public string TrackingName { get; }
    public string Element { get; }
    public string Class { get; }

    /// <summary>Creatures of one family feed each other's heroic stars; those of the family "heroic" feed everybody's.</summary>
    public string Family { get; }
    public string CreatureType { get; }
    public string MagicHouseSku { get; }
    public string Behaviour { get; }
    public string HitSoundFileName { get; } = "";
    public bool CanDoFunnyAnimInGame { get; }
    public bool IsPlayable { get; }
    public bool GetInGatcha { get; }
    public bool UseInPVP { get; }
    public bool UseInMenagerie { get; }

    /// <summary>Group and folder of the model.</summary>
    public string AnimationPath
    {
        get;
        set => (field, FileName) = (value, value.Split('/') is [_, var folder] ? folder : value);
    }

    /// <summary>Folder of the model.</summary>
    public string FileName { get; private set; } = "";

    /// <summary>The shapes into which a polymorph can turn others.</summary>
    public string MorphSku { get; set; }
    public string[]? Tags { get; set; }

    public string EvolutionSku { get; }
    public string EvolutionFromSku { get; private set; }
    public string EvolutionPattern { get; }
    public string EvolveTID { get; }
    public string EvolveStat { get; }

    /// <summary>The rank with which the creature is found.</summary>
    public int RankBase { get; }
    public int Rank { get; set; }
    public int Level { get; set; } = 1;

    /// <summary>Gathered within the current rank.</summary>
    public float XP { get; set; }
    public int HeroicRank { get; set; }

    /// <summary>The stat chosen at the first heroic star.</summary>
    public string HeroicStat
    {
        get;
        set => (field, HeroicStatType) = (value, CreatureData.strToStatType(value.TrimEnd('%')));
    } = "";

    internal eStatType HeroicStatType { get; private set; } = unknown;
    public string HeroicStatSku { get; }
    public string SkinSku { get; set; } = "";
    public bool IsFavorite { get; set; }

    /// <summary>How full the turn bar is when a battle begins.</summary>
    public float InitialSpeed { get; }
    public float TurnBarBoost { get; set; }
    public eInBattleType InBattleType { get; set; }
    public TMultipliers Multipliers { get; private set; } = new();

    public List<TCreatureSpell> ActiveSpells { get; private set; } = [];
    public List<TCreatureSpell> PassiveSpells { get; private set; } = [];
    public TAura Aura { get; private set; }
    public List<TRuneSlot> RuneHoles { get; set; }

    /// <summary>The parts of some stats that evolution gave. Rank and level don't make them grow.</summary>
    internal StatParts EvolutionStats { get; }

    public CreatureData clone()
    {
        var copy = (CreatureData)MemberwiseClone();
        copy.stats = [.. stats];
        copy.ActiveSpells = ActiveSpells.ConvertAll(static spell => spell.clone());
        copy.PassiveSpells = PassiveSpells.ConvertAll(static spell => spell.clone());
        copy.RuneHoles = RuneHoles.ConvertAll(static slot => slot.clone());
        copy.Tags = Tags is null ? null : [.. Tags];

        // These belong to one creature or one battle only.
        copy.id = null;
        copy.IsFavorite = false;
        copy.EvolutionFromSku = copy.MorphSku = "";
        copy.InBattleType = eInBattleType.E_NORMAL;
        copy.TurnBarBoost = 0;
        copy.mImmunities = null;
        return copy;
    }

    /// <summary>The other creature takes over the spells and the aura.</summary>
    public void CopyCreatureDataSpellsTo(CreatureData other) =>
        (other.ActiveSpells, other.PassiveSpells, other.Aura) = ([.. ActiveSpells], [.. PassiveSpells], Aura);

    /// <summary>The value as it stands, without growth.</summary>
    public float getNudeStatFloat(eStatType type) => type is >= hp and < unknown ? stats[(int)type] : 0;
    public int getNudeStatInt(eStatType type) => (int)getNudeStatFloat(type);

    public void setStatHP(float value) => stats[(int)hp] = value;
    public void setMultipliers(TMultipliers multipliers) => Multipliers = multipliers;

    /// <summary>Only speed can be capped.</summary>
    public void CapStatMultiplier(eStatType stat, float maxValue)
    {
        var raw = getNudeStatFloat(speed);
        if (stat == speed && maxValue < raw * Multipliers.Speed) Multipliers = Multipliers with { Speed = maxValue / raw };
    }

    public void setLevelAndRank(CreatureData? other)
    {
        if (other is not null) (Level, Rank) = (other.Level, other.Rank);
    }

    internal readonly record struct StatParts(float Hp, float Attack, float Defense, float CriticalChance);
}
