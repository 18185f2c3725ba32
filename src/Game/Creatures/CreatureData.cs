namespace Stonewake.Game.Creatures;

/// <summary>One creature: a template of the content, one that the player owns, or one that fights.</summary>
public sealed partial class CreatureData
{
    /// <summary>The names are the keys of the stats in content, runes and heroic stars.</summary>
    public enum eStatType
    {
        hp, attack, defense, speed, criticalChance, criticalDamage, accuracy, resistance, lifesteal, increaseHealing, reduceCooldown, immuneAll, unknown
    }

    public enum eInBattleType { E_NORMAL, E_MINI_BOSS, E_BOSS }

    public string Sku { get; set; } = "";
    public string ID { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
    public string Element { get; private set; } = "";
    public string Class { get; private set; } = "";
    public string AnimationPath { get; set; } = "";
    public string MorphSku { get; set; } = "";
    public string[]? Tags { get; set; }
    public int Rank { get; set; } = 1;
    public int Level { get; set; } = 1;
    public int HeroicRank { get; set; }
    public eInBattleType InBattleType { get; set; }
    public float TurnBarBoost { get; set; }
    public float InitialSpeed { get; private set; } = 1;

    public CreatureData clone() => throw new NotImplementedException();

    public static string enumToStrType(eStatType type) => throw new NotImplementedException();
    public static eStatType strToStatType(string type) => throw new NotImplementedException();

    public float getStat(eStatType type, bool avoidHeroic = false, ISpellIngredient? ingredient = null) => throw new NotImplementedException();
    public void setMultipliers(TMultipliers multipliers) => throw new NotImplementedException();
    public void CapStatMultiplier(eStatType stat, float maxValue) => throw new NotImplementedException();

    public bool IsTaggedAs(string tag) => throw new NotImplementedException();
    public bool IsTaggedAs(IReadOnlyList<string>? tags) => throw new NotImplementedException();

    public void SetDamageVariations(string[]? variations) => throw new NotImplementedException();
    public void SetResistances(string[]? resistances) => throw new NotImplementedException();
    public void SetImmunities(string[]? immunities) => throw new NotImplementedException();
    public float GetDamageVariationsFrom(string ingredient) => throw new NotImplementedException();
    public float GetResistanceFrom(string ingredient) => throw new NotImplementedException();
    public bool GetImminityTo(string ingredient) => throw new NotImplementedException();
}
