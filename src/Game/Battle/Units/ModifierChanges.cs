namespace Stonewake.Game.Battle.Units;

/// <summary>Cleanses, purges, prolongs and moves the effects of a unit.</summary>
public static class ModifierChanges
{
    extension(Creature unit)
    {
        public void removeNegativeModifiers(int amount, string name) => throw new NotImplementedException();
        public void removePositiveModifiers(int amount) => throw new NotImplementedException();
        public void increaseBuffDuration(int turns, int amount) => throw new NotImplementedException();
        public void increaseDebuffDuration(int turns, int amount) => throw new NotImplementedException();
        public void transferDebuffTo(Creature? destination) => throw new NotImplementedException();
        public void transferBuffTo(Creature? destination) => throw new NotImplementedException();
        public void removeRegen() => throw new NotImplementedException();
        public void RemoveSleepModifiers() => throw new NotImplementedException();
        public float getPoisonDamage(bool withTurns) => throw new NotImplementedException();
        public void removePoison() => throw new NotImplementedException();
        public float getBombDamage() => throw new NotImplementedException();
        public int reduceBombTurns(int turns) => throw new NotImplementedException();
        public void removeBomb() => throw new NotImplementedException();
        public void CastRemoveAuras() => throw new NotImplementedException();
    }
}
