/*
 * Runs a cast in three steps: the price, the effects, then what follows from them. executeCost
 * keeps the level it paid in mLastLevelPaid, and executeIngredients leaves out effects of a higher
 * Level, so the price must come first. The effects are handed to CharacterHitManager between its
 * start and end.
 */
namespace Stonewake.Game.Battle.Spells;

/// <summary>The phases of a cast: the price, the effects, the consequence.</summary>
public partial class Spell
{
    /// <summary>
    /// Still -1 before the first executeCost, which keeps out even effects of level 0.
    /// </summary>
    private int mLastLevelPaid = -1;

    /// <summary>
    /// Asked without a target, so a first level priced in wounds counts as unpayable here.
    /// </summary>
    public bool canPayCost(CharacterActions launcher) => Cost is null || Cost.getHighestPayableCost(launcher, null) >= 0;

    public void enqueue(CharacterActions launcher, SceneObject? target) =>
        CharacterHitManager.Instance.addPending(this, launcher, target, reset: true, markAsExecuting: true);

    public bool isUpdatingFirstIngredient() => SpellIngredients is [var first, ..]
        && (first is SpellIngredientCastRandom random ? random.isUpdatingFirstIngredient() : first.Updating);

    /// <summary>The avatar casts for free.</summary>
    internal void executeCost(CharacterActions launcher, SceneObject? tapped)
    {
        mLastLevelPaid = 0;
        if (Cost is null || launcher.IsAvatar) return;
        var target = tapped == null ? null : tapped.Get<Creature>();
        // May be -1: payCost then takes nothing, and effects of level 0 stay out.
        mLastLevelPaid = Cost.getHighestPayableCost(launcher, target);
        Cost.payCost(mLastLevelPaid, launcher, target);
    }

    internal void executeIngredients(CharacterActions launcher, SceneObject? tapped, bool startCooldown, bool markAsExecuting)
    {
        Executing = markAsExecuting;
        if (SpellIngredients.Count == 0) return;
        var borrowed = new List<ISpellIngredient>();
        if (launcher is Creature creature)
            for (var i = 0; i < creature.PassiveSpells.Count; i++)
                if (creature.PassiveSpells[i].HasLinks && creature.canUsePassiveSpellAt(i)) creature.PassiveSpells[i].AddConfiguredLinkIngredients(borrowed);

        var hits = CharacterHitManager.Instance;
        hits.start();
        foreach (var effect in SpellIngredients)
        {
            if (effect.ContainsLaunchCondition(eLaunchCondition.LINK)) continue;
            // What a random cast draws joins without a check of its level.
            if (effect is SpellIngredientCastRandom random) Add(random.getRandomIngredients());
            else if (effect.Level <= mLastLevelPaid) hits.addIngredient(effect, launcher, tapped);
        }
        // Effects lent by linked passive spells follow the spell's own.
        Add(borrowed);
        hits.endTeamUps(launcher, tapped);
        hits.end();
        if (startCooldown) reset();

        void Add(List<ISpellIngredient>? effects)
        {
            foreach (var effect in effects ?? []) hits.addIngredient(effect, launcher, tapped);
        }
    }

    internal void executeConsequence(CharacterActions launcher, SceneObject? tapped)
    {
        if (!launcher.IsAvatar && tapped != null) Consequence?.payConsequence(launcher, tapped);
    }
}
