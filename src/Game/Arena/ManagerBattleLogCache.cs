namespace Stonewake.Game.Arena;

/// <summary>Keeps the record of the home team's contests fresh.</summary>
public sealed class ManagerBattleLogCache : Component
{
    private const double SECONDS_TO_SEND_ACTION = 1800;

    private DateTime mLastTime;

    public static ManagerBattleLogCache getThis() => GameContext.Manager<ManagerBattleLogCache>("BattleLogCacheManager");

    public void forceAsk()
    {
        mLastTime = TimeUtils.NowUTC;
        ManagerGameFlow.getThis().addActionPVPHistoric(null);
    }

    protected override void OnFrame()
    {
        if (ManagerLogin.getThis().Finished && (TimeUtils.NowUTC - mLastTime).TotalSeconds > SECONDS_TO_SEND_ACTION) forceAsk();
    }
}
