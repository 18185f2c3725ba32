namespace Stonewake.Game.Modes;

/// <summary>The Endless Stair.</summary>
public sealed class TowerOfEternityManager
{
    public static TowerOfEternityManager Instance => SingletonManager.Get<TowerOfEternityManager>();

    public int Current { get; set; }

    public void update() { }
}
