namespace Stonewake.Game.Tracking;

/// <summary>The numbers of the running battle that its report to the server holds.</summary>
public sealed class BattleFunnelManager
{
    public static BattleFunnelManager Instance => SingletonManager.Get<BattleFunnelManager>();

    public long EnemyHpRestored { get; set; }
    public long PlayerHpRestored { get; set; }

    /// <summary>Never above 0, like that of the player.</summary>
    public long EnemyHpLost { get; set; }
    public long PlayerHpLost { get; set; }

    /// <param name="wanted">The change before anything softened it.</param>
    public void Count(bool enemy, float wanted, float change)
    {
        var tracking = TrackingStatesManager.Instance;
        switch (wanted, enemy)
        {
            case ( > 0, true):
                EnemyHpRestored += (long)change;
                break;
            case ( > 0, false):
                PlayerHpRestored += (long)change;
                tracking.addDamageHealed(change);
                break;
            case ( < 0, true):
                EnemyHpLost += (long)change;
                tracking.addDamageGet(change);
                break;
            case ( < 0, false):
                PlayerHpLost += (long)change;
                tracking.addDamageReceived(change);
                break;
        }
    }
}
