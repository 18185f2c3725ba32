/*
 * Reads the fields that both kinds of aura part share and decides when, where and how strongly a
 * part works. Read picks the subclass by the row's type; a part is then cloned, configured with
 * skill ups and tied to its aura through Parent, which also supplies Holder. In battle the
 * subclasses ask isInLocation, and IsHolderItself where their activation calls for it, before they
 * act. CountFor gives the factor by which they multiply the initial values of their effects.
 */
using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;
using static Stonewake.Game.Battle.Scenes.SceneAurasManager;

namespace Stonewake.Game.Battle.Spells;

/// <summary>One thing that an aura does, when and where it may.</summary>
public abstract class AuraPart
{
    /// <summary>
    /// A bit mask of places. One bit shared with the battle mode's AuraLocation is enough: 5
    /// against 4 gives 4 and passes, 5 against 2 gives 0 and fails.
    /// </summary>
    private readonly int mLocation;
    private readonly TMultiplier[] mMultipliers;

    protected AuraPart(AuraPartRow row)
    {
        Activation = activationStrToEnum(row.Activation);
        mLocation = locationStrToInt(row.Location.Split(';', StringSplitOptions.RemoveEmptyEntries));
        // Empty text leaves no entries, so every effect keeps its initial strength. An entry
        // without a colon gets the index -1, which matches no effect, but an index that is not a
        // number throws.
        mMultipliers = [.. row.Multipliers.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(ReadMultiplier)];
        Params = row.Params;
        Probability = row.Probability ?? 1;
    }

    /// <summary>
    /// Must be set before anything reads Holder, which throws without it. Clone and Twin copy the
    /// reference, so a copy points to the old aura until it is given its own.
    /// </summary>
    public Aura Parent { get; internal set; } = null!;
    public eActivation Activation { get; }
    public float Probability { get; protected set; }
    public abstract IEnumerable<string> BuffIcons { get; }

    protected string Params { get; }
    protected Creature? Holder => Parent.Holder;

    public static AuraPart? Read(AuraPartRow row) => row.Type switch
    {
        "ingredient" => new AuraPartIngredient(row),
        "spell" => new AuraPartSpell(row),
        _ => null
    };

    /// <summary>Not configured yet.</summary>
    public abstract AuraPart Clone();

    /// <summary>Configured like this one, which nobody holds.</summary>
    public abstract AuraPart Twin();

    public abstract void Configure(List<ISpellIngredientSkillUp> skillUps);
    public abstract void UpdateMultipliers(List<SceneObject> friends, List<SceneObject> opponents);
    public abstract void NextWave(List<SceneObject> friends, List<SceneObject> opponents);
    public abstract bool IsAllyCreatureAffectedByThis(string holderId, string teamMateId, bool includeSelfTargetForSpells);

    /// <summary>The effect that the part gives to a creature, if it is of this type.</summary>
    public virtual ISpellIngredient? GiftOf(eType type, Creature receiver) => null;

    /// <summary>What a further holder of the same aura gives less.</summary>
    public virtual float GetDiminishing(string parameter) => 0;

    /// <summary>Outside a battle every place is the right one.</summary>
    protected bool isInLocation() => Scene.Current is not { } scene || (mLocation & scene.Mode.AuraLocation) != 0;

    /// <summary>Neither dead nor somebody else at the moment, and there from the start.</summary>
    protected bool IsHolderItself => Holder != null && !Holder.IsDead && !Holder.IsCreatureSummonedAfterStart && !Holder.hasPolymorph();

    /// <summary>How many creatures the part counts for one of its effects; 1 if it counts none.</summary>
    protected int CountFor(int ingredient, List<SceneObject> friends, List<SceneObject> opponents)
    {
        // Having no entry differs from having one that nobody meets: the first gives 1 and leaves
        // the effect as it is, the second gives 0 and cancels it.
        if (!Array.Exists(mMultipliers, entry => entry.ingredientIdx == ingredient)) return 1;
        var count = 0;
        // A creature counts once, however many entries it meets. With one entry for dead allies
        // and one for furry ones, a dead furry friend and a living furry one make 2, not 3.
        foreach (var thing in friends)
            if (Array.Exists(mMultipliers, entry => entry.ingredientIdx == ingredient && CountsFriend(entry, thing.Get<Creature>()!))) count++;
        // The side comes from the list and not from IsEnemy, so swapped lists would swap what ally
        // and enemy entries count.
        foreach (var thing in opponents)
            if (Array.Exists(mMultipliers, entry => entry.ingredientIdx == ingredient && CountsOpponent(entry, thing.Get<Creature>()!))) count++;
        return count;
    }

    /// <summary>
    /// Kinds that concern enemies fall through to false, which lets both loops of CountFor run over
    /// the same entries. With an entry for dead allies, 2 dead friends and 3 dead opponents make 2.
    /// </summary>
    private static bool CountsFriend(TMultiplier entry, Creature unit) => entry.multiplier switch
    {
        eMultiplier.E_TAGGED_ALLIES => unit.IsTaggedAs(entry.param),
        eMultiplier.E_DEAD_ALLIES => unit.IsDead,
        eMultiplier.E_BUFFED_ALLIES => !unit.IsDead && unit.hasBuffs(),
        eMultiplier.E_DEBUFFED_ALLIES => !unit.IsDead && unit.hasDebuffs(),
        eMultiplier.E_NOT_BUFFED_ALLIES => !unit.IsDead && !unit.hasBuffs(),
        eMultiplier.E_NOT_DEBUFFED_ALLIES => !unit.IsDead && !unit.hasDebuffs(),
        eMultiplier.E_NOT_AFFECTED_ALLIES => !unit.IsDead && !unit.hasBuffs() && !unit.hasDebuffs(),
        _ => false
    };

    private static bool CountsOpponent(TMultiplier entry, Creature unit) => entry.multiplier switch
    {
        eMultiplier.E_TAGGED_ENEMIES => unit.IsTaggedAs(entry.param),
        eMultiplier.E_DEAD_ENEMIES => unit.IsDead,
        eMultiplier.E_BUFFED_ENEMIES => !unit.IsDead && unit.hasBuffs(),
        eMultiplier.E_DEBUFFED_ENEMIES => !unit.IsDead && unit.hasDebuffs(),
        eMultiplier.E_NOT_BUFFED_ENEMIES => !unit.IsDead && !unit.hasBuffs(),
        eMultiplier.E_NOT_DEBUFFED_ENEMIES => !unit.IsDead && !unit.hasDebuffs(),
        eMultiplier.E_NOT_AFFECTED_ENEMIES => !unit.hasBuffs() && !unit.hasDebuffs(),
        _ => false
    };

    /// <summary>"0:taggedAllies:furry".</summary>
    private static TMultiplier ReadMultiplier(string text) => text.Split(':') is [var index, var keyword, .. var rest]
        ? new TMultiplier(multiplierStrToEnum(keyword), int.Parse(index), rest.FirstOrDefault(""))
        : new TMultiplier(eMultiplier.E_NONE, -1);
}
