using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Spells;

/// <summary>A spell that one fighter can cast: its effects, its price and its cooldown.</summary>
public partial class Spell
{
    private List<string> mBuffIcons = [];

    /// <summary>The current effects. The place of an effect is its index for parameters and skill-ups.</summary>
    public List<ISpellIngredient> SpellIngredients { get; private set; } = [];

    /// <summary>The effects as configured, before those of other spells replaced some.</summary>
    public IReadOnlyList<ISpellIngredient> OriginalSpellIngredients { get; private set; } = [];

    /// <summary>A spell at level 3 has grown by the first three.</summary>
    public List<ISpellIngredientSkillUp> SpellSkillUps { get; private set; } = [];

    public string NameTID { get; set; } = "";
    public string DescriptionTID { get; set; } = "";
    public string ImagePath { get; protected init; } = "";

    /// <summary>None for the avatar's spells.</summary>
    public SpellCost? Cost { get; private set; }
    public SpellConsequence? Consequence { get; private set; }

    /// <summary>Being cast by the action that runs now.</summary>
    public bool Executing { get; set; }

    /// <summary>Length of the cooldown.</summary>
    public int Turns { get; protected set; } = 1;
    public int RemainingTurns { get; protected set; } = 1;

    public int CountIngredients => SpellIngredients.Count;
    public int CountSkillUps => SpellSkillUps.Count;
    public IReadOnlyList<string> getBuffIcons() => mBuffIcons;

    /// <summary>Can be cast once in a battle.</summary>
    public virtual bool IsEpic => false;
    public virtual bool IsEpicUsed { get => false; set { } }
    public virtual bool StartsInCooldown => false;

    /// <summary>Starts the cooldown.</summary>
    public virtual void reset() { }

    /// <summary>Makes the spell ready.</summary>
    public virtual void active() { }

    /// <summary>A turn of the owner has begun.</summary>
    public virtual void updateCooldown() { }

    protected virtual void __decMaxTurns(int turns) { }
    protected virtual void __incRemainingTurns(int turns, bool overflow) { }

    public virtual bool canUse(CharacterActions character) => SpellIngredients.Exists(effect => effect.canUse(character));

    /// <summary>May the player choose this target?</summary>
    public virtual bool IsValidTarget(Creature launcher, Creature target) => SpellIngredients is [var first, ..] && first.Target switch
    {
        TIngredient.eTarget.E_SELF => target == launcher,
        TIngredient.eTarget.E_ALL_MINUS_SELF or TIngredient.eTarget.E_ALL_MINUS_SELF_ALLY or TIngredient.eTarget.E_TARGET_MINUS_SELF => target != launcher,
        _ => true
    };

    public void activateCooldown() => reset();

    public void resetCooldown(bool force)
    {
        if (force || !Executing) active();
    }

    public void increaseCooldown(int turns, bool overflow)
    {
        if (!Executing) __incRemainingTurns(turns, overflow);
    }

    public void decreaseCooldown(int turns) => increaseCooldown(-turns, overflow: false);

    protected void __addIngredients(bool asAvatar, IEnumerable<EffectRow> effects) => addIngredients(asAvatar, SpellIngredients, effects);

    protected void __addSkillUps(string skillUpsSku)
    {
        if (SpellManager.Instance.getCreatureSpellIngredientUpgrade(skillUpsSku) is { } table) SpellSkillUps.AddRange(table);
    }

    protected void __addCostAndConsequence(SpellRow row)
    {
        Cost = SpellManager.Instance.getSpellCost(row.Cost);
        Consequence = SpellManager.Instance.getSpellConsequence(row.Consequence);
    }

    public void setSkillUpsFrom(IEnumerable<ISpellIngredientSkillUp> steps) => SpellSkillUps = [.. steps];

    /// <summary>Effects and cooldown are the copy's own.</summary>
    protected Spell Copy()
    {
        var copy = (Spell)MemberwiseClone();
        copy.SpellIngredients = SpellIngredients.ConvertAll(static effect => effect.clone());
        foreach (var effect in copy.SpellIngredients) effect.newUID();
        return copy;
    }

    /// <summary>The same spell for another creature. Only for one that was never cast.</summary>
    internal Spell Twin()
    {
        var twin = (Spell)MemberwiseClone();
        twin.SpellIngredients = SpellIngredients.ConvertAll(static effect => effect.Twin());
        twin.OriginalSpellIngredients = [.. twin.SpellIngredients];
        return twin;
    }

    /// <summary>Gives the effects their values: one piece of the text, ";" between them, for each.</summary>
    public void configureIngredients(string? parameters, int level)
    {
        var steps = SpellSkillUps.GetRange(0, Math.Clamp(level, 0, SpellSkillUps.Count));
        if (parameters is not null)
        {
            var pieces = parameters.Split(';');
            for (var i = 0; i < SpellIngredients.Count; i++)
                SpellIngredients[i].configure(i < pieces.Length ? pieces[i] : "", steps.FindAll(step => step.Index == i));
        }
        foreach (var step in steps)
            if (step.Type == ISpellIngredientSkillUp.eType.E_SPELL_TURNS) __decMaxTurns((int)Math.Abs(step.Amount));

        OriginalSpellIngredients = [.. SpellIngredients];
        mBuffIcons = [.. OriginalSpellIngredients.SelectMany(static effect => effect.getBuffIcons()).Distinct(), .. Consequence?.getBuffIcons() ?? []];
    }

    /// <summary>Cast by an aura.</summary>
    public void FromAura(bool fromAura)
    {
        foreach (var effect in SpellIngredients) effect.FromAura = fromAura;
    }
}
