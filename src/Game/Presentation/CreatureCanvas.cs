namespace Stonewake.Game.Presentation;

/// <summary>What floats over a unit: its life bar, its effects, numbers and words, which wait here to be shown.</summary>
public class CreatureCanvas : Component
{
    public enum EDamageType { NORMAL, CRITICAL, HEAL, INVINCIBLE, REFLECTED, SHIELD, RESISTED, TAUNT, CHARM, IMMUNE, MISS, DEFAULT }

    public readonly record struct DamageFeedback(EDamageType damageType, float damage = 0, string? tid = null, bool immediate = false);

    private readonly List<DamageFeedback> mDamagePointsList = [];
    private readonly List<(string Text, bool Positive)> words = [];

    public IReadOnlyList<DamageFeedback> Waiting => mDamagePointsList;
    public IReadOnlyList<(string Text, bool Positive)> Words => words;
    public CreatureCounterArrowsManager.eCounterType CounterArrow { get; private set; } = CreatureCounterArrowsManager.eCounterType.E_NONE;

    public bool LifeBarVisible { get; set; } = true;
    public bool DamagePointsVisible { get; set; } = true;
    public virtual bool LifeBarNeedsUpdates => false;

    /// <summary>Called when the unit is made, and again when it becomes another creature.</summary>
    public virtual void config(Creature unit) { }

    /// <summary>Called once a frame by the unit.</summary>
    public virtual void update(Creature unit) => unit.Effects.Dirty = false;

    public void showCounterArrow(CreatureCounterArrowsManager.eCounterType type) => CounterArrow = type;
    public void disableCounterArrow() => CounterArrow = CreatureCounterArrowsManager.eCounterType.E_NONE;

    /// <summary>An immediate number goes before all others.</summary>
    public void generateDamagePoints(float points, bool critical, bool immediate)
    {
        var type = points > 0 ? EDamageType.HEAL : critical ? EDamageType.CRITICAL : EDamageType.NORMAL;
        mDamagePointsList.Insert(immediate ? 0 : mDamagePointsList.Count, new DamageFeedback(type, points, immediate: immediate));
    }

    public void generateShieldPoints(float points) => mDamagePointsList.Add(new DamageFeedback(EDamageType.SHIELD, points, immediate: true));
    public void generateReflectPoints(float points, bool immediate) => mDamagePointsList.Add(new DamageFeedback(EDamageType.REFLECTED, points, immediate: immediate));
    public void generateInvinciblePoints() => AddOnce(EDamageType.INVINCIBLE);
    public void generateResistedPoints() => AddOnce(EDamageType.RESISTED);
    public void generateImmunePoints(string tid) => AddOnce(EDamageType.IMMUNE, tid);
    public void generateMissPoints() => AddOnce(EDamageType.MISS, "TID_MISS");
    public void generateTauntPoints() => AddOnce(EDamageType.TAUNT, "TID_BATTLE_TEXT_TAUNT_BLOCKED");
    public void generateCharmPoints() => AddOnce(EDamageType.CHARM, "TID_BATTLE_TEXT_CHARM_BLOCKED");
    public void generateIngredientFeedbackText(string text, bool positive) => words.Add((text, positive));

    private void AddOnce(EDamageType type, string? tid = null)
    {
        if (!mDamagePointsList.Exists(waiting => waiting.damageType == type)) mDamagePointsList.Add(new DamageFeedback(type, tid: tid));
    }
}
