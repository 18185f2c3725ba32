namespace Stonewake.Game.Battle.Spells;

/// <summary>A spell that one fighter can cast: its effects, its price and its cooldown.</summary>
public partial class Spell
{
    /// <summary>The current effects. The place of an effect is its index for parameters and skill-ups.</summary>
    public List<ISpellIngredient> SpellIngredients { get; } = [];

    /// <summary>The effects as configured, before borrowed ones joined them.</summary>
    public IReadOnlyList<ISpellIngredient> OriginalSpellIngredients { get; private set; } = [];

    public string NameTID { get; set; } = "";
    public string DescriptionTID { get; set; } = "";
    public string ImagePath { get; protected set; } = "";

    /// <summary>Being cast by the action that runs now.</summary>
    public bool Executing { get; set; }

    public int CountIngredients => SpellIngredients.Count;
    public int CountSkillUps => throw new NotImplementedException();
    public int Turns => throw new NotImplementedException();
    public int RemainingTurns => throw new NotImplementedException();
    public virtual bool IsEpic => false;
    public virtual bool IsEpicUsed { get => false; set { } }
    public virtual bool StartsInCooldown => false;
    public virtual void reset() { }
    public virtual void active() { }
    public virtual void updateCooldown() { }
    public virtual bool canUse(CharacterActions character) => throw new NotImplementedException();
    public virtual bool IsValidTarget(Creature launcher, Creature target) => throw new NotImplementedException();
    public void activateCooldown() => throw new NotImplementedException();
    public void resetCooldown(bool force) => throw new NotImplementedException();
    public void increaseCooldown(int turns, bool overflow) => throw new NotImplementedException();
    public void decreaseCooldown(int turns) => throw new NotImplementedException();
    public void configureIngredients(string? parameters, int level) => throw new NotImplementedException();
    public void FromAura(bool fromAura) => throw new NotImplementedException();
    public IReadOnlyList<string> getBuffIcons() => throw new NotImplementedException();
    public bool containsAttack() => throw new NotImplementedException();
    public bool containsHeal() => throw new NotImplementedException();
    public bool containsRegen() => throw new NotImplementedException();
    public bool containsRevive() => throw new NotImplementedException();
    public bool containsBuff() => throw new NotImplementedException();
    public bool containsDebuff() => throw new NotImplementedException();
    public bool containsDebuffRemoval() => throw new NotImplementedException();
    public bool containsBuffRemoval() => throw new NotImplementedException();
    public bool containsBuffSteal() => throw new NotImplementedException();
    public bool InvolvesCastAlly() => throw new NotImplementedException();
    public bool targetsOpponent() => throw new NotImplementedException();
    public ISpellIngredient? getAttackIngredient() => throw new NotImplementedException();
    public bool canPayCost(CharacterActions launcher) => throw new NotImplementedException();
    public void enqueue(CharacterActions launcher, SceneObject? target) => throw new NotImplementedException();
}
