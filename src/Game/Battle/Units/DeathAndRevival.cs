namespace Stonewake.Game.Battle.Units;

/// <summary>How a unit dies and comes back.</summary>
public static class DeathAndRevival
{
    extension(Creature unit)
    {
        public void die() => throw new NotImplementedException();
        public void prepareToRevive(bool checkBlockRevive) => throw new NotImplementedException();
        public void revive(float life, string? action, bool animation) => throw new NotImplementedException();
        public void ExecuteSalvation() => throw new NotImplementedException();
        public void ExecuteRegen() => throw new NotImplementedException();
        public bool hasAvoidDeath() => throw new NotImplementedException();
        public bool hasBlockRevive() => throw new NotImplementedException();
        public bool hasPhoenixSoul() => throw new NotImplementedException();
        public float getPhoenixSoulReviveHP() => throw new NotImplementedException();
        public bool isStatue() => throw new NotImplementedException();
        public bool isFrozen() => throw new NotImplementedException();
    }
}
