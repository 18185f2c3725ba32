namespace Stonewake.Game.Battle.Units;

/// <summary>What a unit plays outside attacks and casts.</summary>
public static class StageActions
{
    extension(Creature unit)
    {
        public void idle(float offset, bool killPrevious) => throw new NotImplementedException();
        public void summoned(float offset) => throw new NotImplementedException();
        public void show(float offset) => throw new NotImplementedException();
        public void showBoss() => throw new NotImplementedException();
        public void escape(bool success) => throw new NotImplementedException();
        public void victory() => throw new NotImplementedException();
        public void disappear() => throw new NotImplementedException();
        public void setDeathAction(string actionName) => throw new NotImplementedException();
        public bool hasPlayedEpicSpell() => throw new NotImplementedException();
    }
}
