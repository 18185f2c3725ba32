namespace Stonewake.Game.Battle.Units;

/// <summary>Turns a unit into another creature and back, and makes it fresh for the next battle.</summary>
public static class Polymorph
{
    extension(Creature unit)
    {
        public void setPolymorph(string? morphSku) => throw new NotImplementedException();
        public bool hasPolymorph() => throw new NotImplementedException();
        public void changeForm(string? morphSku, bool fromDead) => throw new NotImplementedException();
        public void ReloadCreatureData() => throw new NotImplementedException();
    }
}
