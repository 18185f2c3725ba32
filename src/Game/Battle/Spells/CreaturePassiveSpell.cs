namespace Stonewake.Game.Battle.Spells;

/// <summary>Acts on its own when something happens in the battle.</summary>
public sealed class CreaturePassiveSpell : CreatureSpell
{
    public TLaunchCondition[] LaunchConditions { get; private set; } = [];

    public bool IsExecutable(eLaunchCondition condition, Creature launcher, Creature? other) => throw new NotImplementedException();

    public override CreatureSpell clone() => throw new NotImplementedException();
}
