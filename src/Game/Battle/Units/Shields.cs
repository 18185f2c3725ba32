namespace Stonewake.Game.Battle.Units;

/// <summary>Effects that take damage or whole effects in the unit's place.</summary>
public static class Shields
{
    extension(Creature unit)
    {
        public float __useShield(float damage, bool simulation) => throw new NotImplementedException();
        public bool hasShield() => throw new NotImplementedException();
        public bool hasBufferShield() => throw new NotImplementedException();
        public void useBufferShield() => throw new NotImplementedException();
        public void CheckRemoveStone() => throw new NotImplementedException();
        public bool hasDivineShield() => throw new NotImplementedException();
        public bool useDivineShield() => throw new NotImplementedException();
    }
}
