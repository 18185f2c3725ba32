/*
 * Offers one lasting effect to the creatures that an aura reaches, without casting anything.
 * GiftOf is asked for an effect type and a receiver and hands out the part's own ingredient or
 * null, so UpdateMultipliers must have brought its values up to date. Maximum life and the right
 * to attack first are not asked for but written to the creatures by NextWave. The two affected-by
 * methods tell only whom the target may concern, whatever the place or the activation.
 */
using System.Globalization;
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient.TIngredient;
using static Stonewake.Game.Battle.Scenes.SceneAurasManager;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Gives an effect to creatures for as long as the aura is in force.</summary>
public sealed class AuraPartIngredient : AuraPart
{
    /// <summary>What counts less for each further holder, like "percentage:0.02".</summary>
    private readonly (string Parameter, float Amount)[] mDiminishing;

    public AuraPartIngredient(AuraPartRow row) : base(row)
    {
        Ingredient = GetIngredient(row.Ref, row.Target, false, row.Status, permanent: true, avoidAccRes: false);
        // Entries that are not a name and a readable number are dropped, so a trailing semicolon
        // does no harm. The invariant culture keeps "0.02" the same number on every system.
        mDiminishing = [.. row.Diminishing.Split(';').Select(static entry => entry.Split(':'))
            .Where(static entry => entry.Length == 2 && float.TryParse(entry[1], CultureInfo.InvariantCulture, out _))
            .Select(static entry => (entry[0], float.Parse(entry[1], CultureInfo.InvariantCulture)))];
    }

    /// <summary>None for an unknown keyword.</summary>
    public ISpellIngredient? Ingredient { get; private set; }

    public override IEnumerable<string> BuffIcons => Ingredient?.getBuffIcons() ?? [];

    public override AuraPart Clone()
    {
        var copy = (AuraPartIngredient)MemberwiseClone();
        // The ingredient needs a copy of its own because UpdateMultipliers writes to it. The
        // arrays stay shared, as nothing changes them after the constructor.
        copy.Ingredient = Ingredient?.clone();
        return copy;
    }

    public override AuraPart Twin()
    {
        var twin = (AuraPartIngredient)MemberwiseClone();
        twin.Ingredient = Ingredient?.Twin();
        return twin;
    }

    public override void Configure(List<ISpellIngredientSkillUp> skillUps)
    {
        if (Ingredient is null) return;
        Ingredient.configure(Params, skillUps);
        // Adds to the present value, so configuring the same part twice, or a twin of a configured
        // one, would count the steps twice. 0.3 with two steps of 0.1 becomes 0.5.
        Probability += skillUps.Where(static step => step.Type == ISpellIngredientSkillUp.eType.E_AURA_PROBABILITY).Sum(static step => step.Amount);
    }

    public override void UpdateMultipliers(List<SceneObject> friends, List<SceneObject> opponents)
    {
        if (Ingredient is null) return;
        var count = CountFor(0, friends, opponents);
        // Starts from the initial values each time, so repeated calls do not pile up. An initial
        // percentage of 0.05 gives 0.15 for 3 counted creatures and 0.1 once one of them no longer
        // counts.
        Ingredient.Amount = count * Ingredient.InitialAmount;
        Ingredient.Percentage = count * Ingredient.InitialPercentage;
    }

    public override float GetDiminishing(string parameter)
    {
        var sum = 0f;
        foreach (var entry in mDiminishing)
            if (entry.Parameter == parameter) sum += entry.Amount;
        return sum;
    }

    public override ISpellIngredient? GiftOf(eType type, Creature receiver)
    {
        if (Ingredient is not { } gift || gift.Type != type || Holder == null || !isInLocation() || !isExecutable()) return null;
        // Sides are relative to the holder, not to the player: for an enemy holder, E_MINE means
        // the other enemies and itself.
        var opposite = receiver.IsEnemy != Holder.IsEnemy;
        if (gift.Team == eTeam.E_MINE && opposite || gift.Team == eTeam.E_RIVAL && !opposite) return null;
        // Targets that would need somebody to be chosen, such as a random ally, end in the default
        // and give nothing, since a gift is asked for one receiver at a time.
        var reaches = gift.Target switch
        {
            eTarget.E_ALL_ALLY or eTarget.E_ALL_ENEMY or eTarget.E_ALL => true,
            eTarget.E_SELF => receiver == Holder,
            eTarget.E_ALL_MINUS_SELF or eTarget.E_ALL_MINUS_SELF_ALLY => receiver != Holder,
            eTarget.E_ALL_TAGS_ALLY or eTarget.E_ALL_TAGS_ENEMY or eTarget.E_ALL_TAGS => receiver.IsTaggedAs(gift.TargetTags),
            eTarget.E_ALL_MINUS_TAGS_ALLY or eTarget.E_ALL_MINUS_TAGS_ENEMY or eTarget.E_ALL_MINUS_TAGS => gift.TargetTags is { Length: > 0 }
                && !receiver.IsTaggedAs(gift.TargetTags),
            _ => false
        };
        // Neither Probability nor the diminishing amounts have been applied to what is returned
        // here.
        return reaches && gift.appliesTo(receiver) ? gift : null;
    }

    /// <summary>Changes of the maximum life count for a whole wave.</summary>
    public override void NextWave(List<SceneObject> friends, List<SceneObject> opponents)
    {
        // The "or" belongs to the type pattern, so place and activation are checked for both
        // types. Shares of the initial life add up and do not compound: 1000 with 0.1 and 0.2
        // becomes 1300, not 1320.
        if (Ingredient?.Type is eType.E_INCREASE_MAX_HP or eType.E_DECREASE_MAX_HP && isInLocation() && isExecutable())
            foreach (var unit in friends.Concat(opponents).Select(static thing => thing.Get<Creature>()!))
                if (IsCreatureAffectedByThis(unit) && Ingredient.appliesTo(unit)) unit.TotalLife += unit.InitialTotalLife * Ingredient.Percentage;
        // Written on failure too, so that a success in one wave does not last into the next.
        if (Ingredient?.Type == eType.E_ATTACK_FIRST && Holder != null) Holder.setAttackFirst(RandomCombatGenerator.Range(0, 1) < Probability);
    }

    public bool IsCreatureAffectedByThis(Creature? other) => Ingredient is not null && Holder != null && other != null && (other.IsEnemy == Holder.IsEnemy
        ? AuraReach.ReachesFriend(Ingredient.Target, Ingredient.TargetTags, other == Holder, other.Data)
        : AuraReach.ReachesOpponent(Ingredient.Target, Ingredient.TargetTags, other));

    public override bool IsAllyCreatureAffectedByThis(string holderId, string teamMateId, bool includeSelfTargetForSpells) =>
        Ingredient is not null
            && AuraReach.ReachesFriend(Ingredient.Target, Ingredient.TargetTags, teamMateId == holderId, CreatureManager.Instance.get(teamMateId));

    /// <summary>
    /// E_ALWAYS goes on when the holder is dead or transformed. Activations other than these two
    /// make GiftOf return null.
    /// </summary>
    private bool isExecutable() => Activation == eActivation.E_ALWAYS || Activation == eActivation.E_ALWAYS_WHEN_ALIVE && IsHolderItself;
}
