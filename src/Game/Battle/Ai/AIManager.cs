using System.Globalization;

namespace Stonewake.Game.Battle.Ai;

/// <summary>How carefully each kind of fighter chooses.</summary>
public sealed class AIManager
{
    public enum eWho { E_ALLY, E_ENEMY, E_BOSS, E_ERROR }

    private ContentData<Dictionary<eWho, AIProbabilitiesInstance>> variables = null!;

    public static AIManager Instance => SingletonManager.Get<AIManager>();

    public AIProbabilitiesInstance Of(eWho who) => variables.Data[who];

    public void addContentCategories() =>
        variables = GameContentManager.Instance.addContent<Dictionary<eWho, AIProbabilitiesInstance>>(Fill, "Content/aiVariablesDefinitions");

    public static eWho getStrToEnumWho(string? text) => text switch
    {
        "ally" => eWho.E_ALLY,
        "enemy" => eWho.E_ENEMY,
        "boss" => eWho.E_BOSS,
        _ => eWho.E_ERROR
    };

    private static void Fill(string category, ref Dictionary<eWho, AIProbabilitiesInstance> content)
    {
        content = new() { [eWho.E_ALLY] = new(), [eWho.E_BOSS] = new(), [eWho.E_ENEMY] = new() };
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category))
            if (content.TryGetValue(getStrToEnumWho(row.Get("target")), out var values)) values.Read(row);
    }
}

/// <summary>Chances and thresholds. A life ratio is life by total life; a least share is one of the targets that a spell can reach.</summary>
public sealed class AIProbabilitiesInstance
{
    /// <summary>Chance of the last spell that makes sense now.</summary>
    public float probThreeSpellsAvailable3rd { get; private set; } = 0.9f;

    /// <summary>Chance of the second of three.</summary>
    public float probThreeSpellsAvailable2nd { get; private set; } = 0.07f;

    /// <summary>Chance to fell somebody who can be felled in this turn, rather than to choose as always.</summary>
    public float probFinish { get; private set; }

    /// <summary>Life ratios that part the targets of attacks: the weakest first.</summary>
    public float[] attackHPThresholds { get; } = [0.15f, 0.5f, 1];
    public float probAttack1stHPThreshold => 0.8f;
    public float probAttack2ndHPThreshold => 0.95f;
    public float probAttackDebuffed { get; private set; } = 0.95f;

    /// <summary>Chance that invincible targets are not left out.</summary>
    public float probAttackInvincibleEnemy { get; private set; } = 0.05f;

    /// <summary>Life ratios that part the targets of heals. Above the last one nobody needs a heal.</summary>
    public float[] healThresholdPercentages { get; } = [0.25f, 0.5f, 0.85f];

    public float debuffTargetMinRatio { get; private set; } = 0.5f;
    public float buffTargetMinRatio { get; private set; } = 0.6f;
    public float healTargetMinRatio { get; private set; } = 0.5f;
    public float cleanTargetMinRatio { get; private set; } = 0.5f;
    public float increaseBuffDurationMinRatio { get; private set; } = 0.5f;
    public float purgeTargetMinRatio { get; private set; } = 0.5f;
    public float reverseTargetMinRatio { get; private set; } = 0.6f;
    public float decreaseCooldownTargetMaxRatio { get; private set; } = 0.4f;

    /// <summary>Life ratio below which a phoenix soul makes sense.</summary>
    public float phoenixSoulThresholdPercentage { get; private set; } = 0.85f;

    /// <summary>Highest life ratio of a target whose life is to be matched, and its least distance from the launcher's.</summary>
    public float matchHPTargetMaxHP { get; private set; } = 0.7f;
    public float matchHPTargetDiffHP { get; private set; } = 0.2f;
    public float exchangeHPLauncherMaxHP { get; private set; } = 0.75f;

    /// <summary>What the row does not name stays.</summary>
    public void Read(DefinitionNode row)
    {
        foreach (var property in typeof(AIProbabilitiesInstance).GetProperties())
            if (property.CanWrite) property.SetValue(this, row.GetAsFloat(property.Name, (float)property.GetValue(this)!));
        ReadBands(row, "attackHPThreshold", attackHPThresholds.AsSpan(0, 2));
        ReadBands(row, "healThresholdPercentage", healThresholdPercentages);
    }

    private static void ReadBands(DefinitionNode row, string name, Span<float> bands)
    {
        for (var i = 0; i < bands.Length; i++) bands[i] = row.GetAsFloat(name + (i + 1).ToString(CultureInfo.InvariantCulture), bands[i]);
    }
}
