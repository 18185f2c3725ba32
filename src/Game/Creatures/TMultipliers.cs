namespace Stonewake.Game.Creatures;

public sealed partial class CreatureData
{
    /// <summary>What a battle makes of a creature's stats. Never changed, so records may share one.</summary>
    public sealed record TMultipliers(
        float HP = 1, float Attack = 1, float Defense = 1, float Speed = 1, float CriticalChance = 1,
        float CriticalDamage = 1, float Accuracy = 1, float Resistance = 1, float Lifesteal = 1);
}
