namespace Stonewake.Game.Modes;

/// <summary>Dungeons beside the campaign.</summary>
public sealed class SpecialDungeonManager
{
    public static SpecialDungeonManager Instance => SingletonManager.Get<SpecialDungeonManager>();

    public void update() { }
}
