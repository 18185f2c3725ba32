namespace Stonewake.Game.Economy;

/// <summary>The stones of the month.</summary>
public sealed class ExclusiveStonesManager
{
    public static ExclusiveStonesManager Instance => SingletonManager.Get<ExclusiveStonesManager>();

    public void update() { }
}
