namespace Stonewake.Game.Arena;

/// <summary>The clock until the player may pass by opponents again.</summary>
public sealed class PassPointsTimer
{
    private DateTime? full;

    public static PassPointsTimer Instance => SingletonManager.Get<PassPointsTimer>();

    /// <summary>Empty before the server has named a time.</summary>
    public string getReloadTime() => full is { } moment ? TimeUtils.getShortTime(Math.Max(0, (long)(moment - TimeUtils.NowUTC).TotalSeconds)) : "";

    public void setUp(double seconds) => full = TimeUtils.NowUTC.AddSeconds(seconds);

    public void update()
    {
        if (full is null || full > TimeUtils.NowUTC) return;
        full = null;
        if (PlayerProfile.Instance.getCurrency(Currency.eType.E_PASS_POINT) < PVPManager.MaxPassPoint)
            PlayerProfile.Instance.setCurrency(Currency.eType.E_PASS_POINT, PVPManager.MaxPassPoint);
    }
}
