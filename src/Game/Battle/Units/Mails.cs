namespace Stonewake.Game.Battle.Units;

/// <summary>Effects that answer an attack on the unit.</summary>
public static class Mails
{
    extension(Creature unit)
    {
        public ISpellIngredient? getPoisonMail() => throw new NotImplementedException();
        public ISpellIngredient? getTauntMail() => throw new NotImplementedException();
        public ISpellIngredient? getBlindMail() => throw new NotImplementedException();
        public ISpellIngredient? getBombMail() => throw new NotImplementedException();
        public ISpellIngredient? getFreezeMail() => throw new NotImplementedException();
        public ISpellIngredient? getThornMail() => throw new NotImplementedException();
    }
}
