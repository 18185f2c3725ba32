/*
 * Queues a spell when a creature on the holder's side meets the launch conditions. The constructor
 * stores only the sku; Clone fetches the spell, so a part must be cloned before Configure or
 * ExecuteAura has any effect. ExecuteAura passes through all its checks before it enqueues, and
 * mActive remembers whether a once-only activation has been used up.
 */
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Scenes.SceneAurasManager;
using static Stonewake.Game.Battle.Spells.Spell;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Lets the holder's side cast a spell when something happens.</summary>
public sealed class AuraPartSpell : AuraPart
{
    private readonly string mSpellSku;
    /// <summary>
    /// Says who may set off the spell, as seen from the holder, and not whom the spell strikes.
    /// E_SELF lets only the holder do it.
    /// </summary>
    private readonly TIngredient.eTarget mTarget;
    private readonly string[]? mTargetParams;
    /// <summary>
    /// Matters only for the activations once per battle and once per wave.
    /// </summary>
    private bool mActive = true;

    public AuraPartSpell(AuraPartRow row) : base(row)
    {
        mSpellSku = row.Ref;
        mTarget = TIngredient.targetStrToEnum(row.Target);
        mTargetParams = TIngredient.targetGetParam(row.Target)?.Split(',');
        LaunchConditions = row.LaunchCondition is { Length: > 0 } text ? Spell.strToLaunchConditions(text) : [];
    }

    public TLaunchCondition[] LaunchConditions { get; }

    /// <summary>None for an unknown sku.</summary>
    public Spell? Spell { get; private set; }

    public override IEnumerable<string> BuffIcons => Spell?.getBuffIcons() ?? [];

    public override AuraPart Clone()
    {
        var copy = (AuraPartSpell)MemberwiseClone();
        copy.Spell = SpellManager.Instance.getCreatureSpellCloned(mSpellSku);
        copy.mActive = true;
        return copy;
    }

    public override AuraPart Twin()
    {
        var twin = (AuraPartSpell)MemberwiseClone();
        // Unlike Clone, this keeps mActive, so a spell already used up stays used up in the twin.
        twin.Spell = Spell?.Twin();
        return twin;
    }

    public override void Configure(List<ISpellIngredientSkillUp> skillUps)
    {
        if (Spell is null) return;
        Spell.setSkillUpsFrom(skillUps);
        Spell.configureIngredients(Params, skillUps.Count);
        Spell.FromAura(true);
        Probability += skillUps.Where(static step => step.Type == ISpellIngredientSkillUp.eType.E_AURA_PROBABILITY).Sum(static step => step.Amount);
    }

    public override void UpdateMultipliers(List<SceneObject> friends, List<SceneObject> opponents)
    {
        // The index is the number that opens a multiplier entry, so "1:taggedAllies:furry" changes
        // the second effect only. Without a spell the comparison with null is false and the loop
        // does not run.
        for (var i = 0; i < Spell?.OriginalSpellIngredients.Count; i++)
        {
            var effect = Spell.OriginalSpellIngredients[i];
            var count = CountFor(i, friends, opponents);
            effect.Amount = count * effect.InitialAmount;
            effect.Percentage = count * effect.InitialPercentage;
        }
    }

    public override void NextWave(List<SceneObject> friends, List<SceneObject> opponents)
    {
        if (Activation == eActivation.E_ONCE_PER_WAVE) mActive = true;
    }

    public void ExecuteAura(eLaunchCondition condition, Creature launcher, SceneObject? target)
    {
        if (Spell is null || Holder == null || !isInLocation() || launcher.IsEnemy != Holder.IsEnemy) return;
        var once = Activation is eActivation.E_ONCE_PER_BATTLE or eActivation.E_ONCE_PER_WAVE;
        // Only E_ALWAYS_WHEN_ALIVE asks about the holder's state; with the other activations a
        // dead holder's aura still works.
        if (once && !mActive || Activation == eActivation.E_ALWAYS_WHEN_ALIVE && !IsHolderItself) return;
        if (!AuraReach.ReachesFriend(mTarget, mTargetParams, launcher == Holder, launcher.Data)) return;
        if (!Spell.AreLaunchConditionsMetForSpells(LaunchConditions, condition, launcher, target == null ? null : target.Get<Creature>())) return;
        // Drawn after all other checks, so a refused launch uses up no random number. A failed
        // draw leaves mActive set, and a once-only spell may try again at the next occasion. With
        // 0.3, a draw of 0.25 goes on and 0.3 stops.
        if (World.Current.Random.Value >= Probability) return;
        Spell.enqueue(launcher, target);
        if (once) mActive = false;
    }

    public override bool IsAllyCreatureAffectedByThis(string holderId, string teamMateId, bool includeSelfTargetForSpells)
    {
        var itself = teamMateId == holderId;
        var mate = CreatureManager.Instance.get(teamMateId);
        // A mate counts if an effect of the spell may reach it or if it may set the spell off. The
        // flag matters only for E_SELF, where it decides whether the holder counts for setting off
        // its own spell.
        return Spell?.OriginalSpellIngredients.Any(effect => AuraReach.ReachesFriend(effect.Target, effect.TargetTags, itself, mate)) == true
            || (mTarget != TIngredient.eTarget.E_SELF || includeSelfTargetForSpells) && AuraReach.ReachesFriend(mTarget, mTargetParams, itself, mate);
    }
}
