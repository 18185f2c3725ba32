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
        var rows = new Dictionary<eWho, DefinitionNode>();
        foreach (var row in DefinitionsManager.SharedInstance.GetDefinitionsList(category))
            if (getStrToEnumWho(row.Get("target")) is var who and not eWho.E_ERROR) rows[who] = rows.TryGetValue(who, out var before) ? row.Over(before) : row;
        foreach (var (who, row) in rows) content[who] = row.As<AIProbabilitiesInstance>();
    }
}

/// <summary>Chances and thresholds. A life ratio is life by total life; a least share is one of the targets that a spell can reach.</summary>
/// <param name="target">"ally", "enemy" or "boss".</param>
/// <param name="probThreeSpellsAvailable3rd">Chance of the last spell that makes sense now.</param>
/// <param name="probThreeSpellsAvailable2nd">Chance of the second of three.</param>
/// <param name="attackHPThreshold1">Life ratios that part the targets of attacks: the weakest first.</param>
/// <param name="healThresholdPercentage1">Life ratios that part the targets of heals. Above the last one nobody needs a heal.</param>
/// <param name="probAttackInvincibleEnemy">Chance that invincible targets are not left out.</param>
/// <param name="phoenixSoulThresholdPercentage">Life ratio below which a phoenix soul makes sense.</param>
/// <param name="matchHPTargetMaxHP">Highest life ratio of a target whose life is to be matched.</param>
/// <param name="matchHPTargetDiffHP">Its least distance from the launcher's.</param>
[Table("aiVariablesDefinitions")]
public sealed record AIProbabilitiesInstance(
    string target = "", float probThreeSpellsAvailable3rd = 0.9f, float probThreeSpellsAvailable2nd = 0.07f,
    float attackHPThreshold1 = 0.15f, float attackHPThreshold2 = 0.5f, float probAttackDebuffed = 0.95f, float probAttackInvincibleEnemy = 0.05f,
    float healThresholdPercentage1 = 0.25f, float healThresholdPercentage2 = 0.5f, float healThresholdPercentage3 = 0.85f,
    float debuffTargetMinRatio = 0.5f, float buffTargetMinRatio = 0.6f, float healTargetMinRatio = 0.5f, float cleanTargetMinRatio = 0.5f,
    float increaseBuffDurationMinRatio = 0.5f, float purgeTargetMinRatio = 0.5f,
    float reverseTargetMinRatio = 0.6f, float decreaseCooldownTargetMaxRatio = 0.4f,
    float phoenixSoulThresholdPercentage = 0.85f, float matchHPTargetMaxHP = 0.7f, float matchHPTargetDiffHP = 0.2f, float exchangeHPLauncherMaxHP = 0.75f)
{
    public float[] attackHPThresholds { get; } = [attackHPThreshold1, attackHPThreshold2, 1];
    public float[] healThresholdPercentages { get; } = [healThresholdPercentage1, healThresholdPercentage2, healThresholdPercentage3];
    public float probAttack1stHPThreshold => 0.8f;
    public float probAttack2ndHPThreshold => 0.95f;
}
