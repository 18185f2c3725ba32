using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Dungeons;

/// <summary>Who was fastest in a level, on a floor or in a whole dungeon: among all players, or in the player's guild.</summary>
public sealed class LeaderboardsManager
{
    public enum eLeaderboardType { E_GUILD, E_GENERAL }

    public enum eErrorType { E_405_NOT_IN_A_GUILD }

    /// <summary>So many levels share a board.</summary>
    public const int LevelsOfAStage = 10;

    /// <summary>Seconds for which a level's board is not asked for again.</summary>
    private const double Fresh = 3600;

    private readonly Dictionary<(eLeaderboardType, string), TLeaderboard> mLeaderboards = [];

    /// <param name="Score">Seconds.</param>
    public sealed record TUserInfo(int UserId, int Score, string Name, int Level);

    /// <param name="Users">The fastest first.</param>
    /// <param name="Position">The player's own; below 0 if nobody has said it.</param>
    /// <param name="Best">His own time, if he has one.</param>
    /// <param name="Expires">When there will be a newer one.</param>
    public sealed record TLeaderboard(IReadOnlyList<TUserInfo> Users, int Position, int? Best, double Expires, double Updated)
    {
        /// <summary>Whole seconds.</summary>
        public long TimeLeft => (long)(Expires - TimeUtils.NowServerDouble);
        public bool IsFresh => TimeLeft >= 0 && TimeUtils.NowServerDouble - Updated < Fresh;
    }

    public static LeaderboardsManager Instance => SingletonManager.Get<LeaderboardsManager>();

    private static int Me => int.TryParse(GameSessionManager.SharedInstance.GetUID(), out var uid) ? uid : 0;

    public static bool IsMe(TUserInfo user) => user.UserId == Me;

    public static string joinRegionSkuAndStage(string regionSku, int stage) =>
        string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{regionSku}---{stage}");

    /// <summary>Each guild has its own, and so has each player: his time stands on it.</summary>
    private static (eLeaderboardType, string) BoardOf(eLeaderboardType type, string key) =>
        (type, $"{GameSessionManager.SharedInstance.GetUID()}/{ManagerGuilds.getThis().UniverseGuildId}/{key}");

    /// <summary>At once if the board is known and new.</summary>
    public void getTOTByLevel(eLeaderboardType type, string levelSku, Action<TLeaderboard> found, Action<eErrorType> failed)
    {
        if (mLeaderboards.TryGetValue(BoardOf(type, levelSku), out var known) && known.IsFresh) found(known);
        else Ask("level", E_DUNGEON_SPECIAL_LEADERBOARD_LEVEL, type, levelSku, new() { ["level"] = levelSku }, found, failed);
    }

    public void getTOTByRegion(eLeaderboardType type, string regionSku, Action<TLeaderboard> found, Action<eErrorType> failed) =>
        Ask("main", E_DUNGEON_SPECIAL_LEADERBOARD_REGION, type, regionSku, new() { ["region"] = regionSku }, found, failed);

    /// <param name="stage">From 1.</param>
    public void getTOTByRegionStage(eLeaderboardType type, string regionSku, int stage, Action<TLeaderboard> found, Action<eErrorType> failed) =>
        Ask("stage", E_DUNGEON_SPECIAL_LEADERBOARD_REGION_STAGE, type, joinRegionSkuAndStage(regionSku, stage),
            new() { ["region"] = regionSku, ["stage"] = stage }, found, failed);

    /// <summary>A battle was won. The boards that are known show it before the server sends newer ones.</summary>
    public void updateMe(DungeonContent.TRegion region, DungeonContent.TLevel level, int milliseconds)
    {
        if (milliseconds < 1 || !region.ShowLeaderboard && !level.ShowLeaderboard) return;
        foreach (var type in Enum.GetValues<eLeaderboardType>())
            foreach (var key in (string[])
            [
                level.Sku, region.Sku, joinRegionSkuAndStage(region.Sku, region.Levels.ToList().IndexOf(level) / LevelsOfAStage + 1)
            ])
                if (mLeaderboards.TryGetValue(BoardOf(type, key), out var board)) mLeaderboards[BoardOf(type, key)] = WithTime(board, milliseconds / 1000);
    }

    private static TLeaderboard WithTime(TLeaderboard board, int seconds)
    {
        if ((board.Best ?? board.Users.FirstOrDefault(IsMe)?.Score) <= seconds) return board;
        var others = board.Users.Where(static user => !IsMe(user)).ToArray();
        var isListed = others.Length < board.Users.Count || others.Length == 0 || seconds < others[^1].Score;
        return board with
        {
            Best = seconds,
            Users = isListed
                ? [.. others.Append(new(Me, seconds, AvatarManager.Instance.Name, AvatarManager.Instance.Level)).OrderBy(static user => user.Score)]
                : board.Users
        };
    }

    private void Ask(string kind, IManagerGameFlowAction.eActionType action, eLeaderboardType type,
        string key, JsonObject arguments, Action<TLeaderboard> found, Action<eErrorType> failed)
    {
        arguments["guild"] = type == eLeaderboardType.E_GUILD;
        var place = BoardOf(type, key);
        ManagerGameFlow.getThis().__postAction(new ManagerGameFlowActionGameActionDungeonSpecialLeaderboard("dungeon/special/leaderboard/" + kind,
            action, arguments, reply =>
        {
            if (type == eLeaderboardType.E_GUILD && reply.Int("errorCode") == 405) failed(eErrorType.E_405_NOT_IN_A_GUILD);
            else found(mLeaderboards[place] = Read(reply));
        }));
    }

    private static TLeaderboard Read(JsonObject? reply) => new(
        [.. (reply.Items("topScores") ?? [])
            .Where(static row => row.Has("uid") && row.Has("score") && row.Has("name") && row.Has("level"))
            .Select(static row => new TUserInfo(row.Int("uid"), row.Int("score") / 1000, row.Text("name"), row.Int("level")))],
        reply.At("rank").Int("position", -1), reply.At("rank").Has("score") ? reply.At("rank").Int("score") / 1000 : null,
        TimeUtils.NowServerDouble + reply.Number("timeLeft") / 1000, TimeUtils.NowServerDouble);
}

/// <summary>Asks for a board.</summary>
public sealed class ManagerGameFlowActionGameActionDungeonSpecialLeaderboard(string name,
    IManagerGameFlowAction.eActionType type, JsonObject arguments, Action<JsonObject?> callbackWhenDone)
    : ManagerGameFlowActionGameAction(name, type, "special dungeon leaderboard")
{
    public override bool SendNow => true;
    protected override JsonObject getData() => arguments;
    protected override void __process(JsonObject? response) => callbackWhenDone(response);
}
