using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Units;

/// <summary>Effects that answer an attack on the unit, each with a chance of its own.</summary>
public static class Mails
{
    extension(Creature unit)
    {
        public ISpellIngredient? getTauntMail() => ByAmount(unit, eType.E_TAUNT_MAIL);
        public ISpellIngredient? getBlindMail() => ByAmount(unit, eType.E_BLIND_MAIL);
        public ISpellIngredient? getFreezeMail() => ByAmount(unit, eType.E_FREEZE_MAIL);
        public ISpellIngredient? getPoisonMail() => BySecAmount(unit, eType.E_POISON_MAIL);
        public ISpellIngredient? getBombMail() => BySecAmount(unit, eType.E_BOMB_MAIL);

        /// <summary>The stronger one; it always answers.</summary>
        public ISpellIngredient? getThornMail()
        {
            var given = unit.StrongestFromAuras(eType.E_THORN_MAIL);
            foreach (var own in unit.Effects)
                if (own.Type == eType.E_THORN_MAIL && (given is null || own.Amount > given.Amount)) return own;
            return given;
        }
    }

    private static ISpellIngredient? ByAmount(Creature unit, eType type) =>
        FirstThatAnswers(unit, type, static mail => mail.Amount, unit.StrongestFromAuras(type));

    /// <summary>The amount of these is the strength of what they cause.</summary>
    private static ISpellIngredient? BySecAmount(Creature unit, eType type) =>
        FirstThatAnswers(unit, type, static mail => mail.SecAmount, unit.Auras.GetActiveIngredientWithHighestAmount2(type, unit));

    private static ISpellIngredient? FirstThatAnswers(Creature unit, eType type, Func<ISpellIngredient, float> chance, ISpellIngredient? given)
    {
        foreach (var own in unit.Effects)
            if (own.Type == type && StatusQueries.Happens(chance(own))) return own;
        return given is not null && StatusQueries.Happens(chance(given)) ? given : null;
    }
}
