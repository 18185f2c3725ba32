using static Stonewake.Game.Battle.Units.CharacterActions;

namespace Stonewake.Game.Battle.Units;

/// <summary>Decides whether an effect reaches its target.</summary>
public static class CastResolution
{
    extension(CharacterActions)
    {
        public static ECastResult __canCast(CharacterActions launcher, Creature? target, ISpellIngredient? spell, bool calculateAccuracyResistance) => throw new NotImplementedException();
        public static bool WillNegativeEffectMiss(CharacterActions caster, Creature target, ISpellIngredient ingredient, bool miss) => throw new NotImplementedException();
        public static bool IsResistedByBoss(ISpellIngredient.eType type) => throw new NotImplementedException();
    }
}
