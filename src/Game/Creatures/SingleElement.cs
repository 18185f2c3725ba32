namespace Stonewake.Game.Creatures;

public sealed partial class CreatureConfigurationsManager
{
    /// <summary>One element and what it does to the others.</summary>
    public sealed class SingleElement
    {
        public static float HighestCounter => throw new NotImplementedException();
        public static float LowestCounter => throw new NotImplementedException();
        public static float getCounter(Creature launcher, Creature receiver) => throw new NotImplementedException();
    }
}
