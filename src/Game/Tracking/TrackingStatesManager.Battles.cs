namespace Stonewake.Game.Tracking;

/// <summary>The player's ways between town, map and battles, and how those end.</summary>
public sealed partial class TrackingStatesManager
{
    public enum eGameState { Map, Town, Battle }
    public enum eDungeonSource { Replay, Dungeon, Map }
    public enum eBattleResult { Victory, Lost, Abandoned }

    /// <summary>Where the next battle was begun from.</summary>
    public eDungeonSource DungeonSource { get; set; } = eDungeonSource.Map;

    /// <summary>In milliseconds.</summary>
    public double StartTimeTimeStamp { get; private set; }

    public void startTime() => StartTimeTimeStamp = TimeUtils.NowDoubleMS;
    public void startBattle() { }
    public void startLoadingBattle() { }
    public void TrackStwkGameState(eGameState origin, eGameState destination, int loadingTime) { }
    public void TrackStwkWaveOver(eBattleResult result) { }
    public void SendEndBattleEvents(eBattleResult result, eBattleType type) { }
    public void TrackShopEntry(string button) { }
    public void TrackGameCS() { }
}
