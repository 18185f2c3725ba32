namespace Stonewake.Game.Battle.Spells;

/// <summary>One effect on its way to one target. It acts when the hit that carries it lands.</summary>
public abstract class IReceiver(CharacterActions attacker, Creature creature)
{
    public enum eFamily { E_ATTACK, E_INSTANT, E_BUFF_DEBUFF }

    public CharacterActions Attacker { get; } = attacker;
    public Creature Creature { get; } = creature;
    public ISpellIngredient? Ingredient { get; protected init; }

    public virtual eFamily Family => eFamily.E_INSTANT;

    public abstract void execute();

    /// <summary>Shares an attack among the hits that carry it.</summary>
    public virtual void divideAmount(List<CharacterHitManager.THitInfo> hits) { }
}
