using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Arena;

public static class ArenaActions
{
    extension(ManagerGameFlow flow)
    {
        /// <param name="ids">Of the creatures that defend the player.</param>
        public void addActionPVPDefenders(IReadOnlyList<string> ids, Action? callbackWhenDone) =>
            flow.Post(() => new ManagerGameFlowActionGameActionPVPDefenders(ids, callbackWhenDone));

        public void addActionPVPBattleStart(Action? callbackWhenDone, IReadOnlyList<string> ids) =>
            flow.Post(() => new ManagerGameFlowActionGameActionPVPBattleStart(callbackWhenDone, ids));

        /// <param name="callbackWhenDone">Hears how much stronger the opponent was.</param>
        public void addActionPVPBattleEnd(bool success, IReadOnlyList<string> creatures,
            IReadOnlyList<string> killedCreatures, Action<int>? callbackWhenDone) =>
            flow.Post(() => new ManagerGameFlowActionGameActionPVPBattleEnd(success, creatures, killedCreatures, callbackWhenDone));

        public void addActionPVPMatchmakingNext(bool usePassPoints, Action? callbackWhenDone) =>
            flow.Post(() => new ManagerGameFlowActionGameActionPVPMatchmakingNext(usePassPoints, callbackWhenDone));

        /// <summary>Asks for the best of all leagues too.</summary>
        public void addActionPVPLeaderboardCurrent(Action? callbackWhenDone)
        {
            if (flow.Post(() => new ManagerGameFlowActionGameActionPVPLeaderboardCurrent(callbackWhenDone)))
                flow.Post(static () => new ManagerGameFlowActionGameActionPVPLeaderboardTop());
        }

        public void addActionPVPInfo(Action? callbackWhenDone, bool blocking) =>
            flow.Post(() => new ManagerGameFlowActionGameActionPVPInfo(callbackWhenDone, blocking));

        public void addActionPVPRefill(Action? callbackWhenDone) => flow.Post(() => new ManagerGameFlowActionGameActionPVPRefill(callbackWhenDone));

        public void addActionPVPRewardApply(string key, Action? callbackWhenDone) =>
            flow.Post(() => new ManagerGameFlowActionGameActionPVPRewardApply(key, callbackWhenDone));

        public void addActionPVPRewardWinStreak(bool victory) => flow.Post(() => new ManagerGameFlowActionGameActionPVPRewardWinStreak(victory));
        public void addActionPVPHistoric(Action? callbackWhenDone) => flow.Post(() => new ManagerGameFlowActionGameActionPVPHistoric(callbackWhenDone));

        public void addActionPVPRevenge(string userId, Action? callbackWhenDone) =>
            flow.Post(() => new ManagerGameFlowActionGameActionPVPRevenge(userId, callbackWhenDone));

        /// <summary>
        /// Everything that the server hears when a contest is over. What it has brought is the player's when the server has answered, wherever he is then.
        /// </summary>
        public void endContest(bool victory, Scene battle, Action<TContestLoot>? done) =>
            flow.endContest(victory, battle.SelectedAllies, battle.DeadEnemies, done);

        public void endContest(bool victory, IReadOnlyList<string> creatures, IReadOnlyList<string> killedCreatures, Action<TContestLoot>? done)
        {
            flow.addActionPVPRewardWinStreak(victory);
            flow.addActionPVPBattleEnd(victory, creatures, killedCreatures, difference =>
            {
                var loot = PVPManager.Instance.collectContest(victory, difference);
                done?.Invoke(loot);
            });
            flow.addActionPVPLeaderboardCurrent(null);
        }

        /// <summary>Nothing is made while the arena is closed: making an action changes the game.</summary>
        private bool Post(Func<ArenaAction> make)
        {
            if (PVPManager.Instance.IsEnabled) flow.__postAction(make());
            else PVPManager.TellClosed();
            return PVPManager.Instance.IsEnabled;
        }
    }
}

/// <summary>Any answer may say that the arena is being mended. Then nothing else of it counts, and nobody is called who waits for it.</summary>
public abstract class ArenaAction(string name, IManagerGameFlowAction.eActionType type, string words, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction(name, type, words)
{
    private bool isClosed;

    protected sealed override void __process(JsonObject? response)
    {
        isClosed = response.Flag("maintenance");
        if (isClosed) PVPManager.TellClosed();
        else if (response is not null) Take(response);
    }

    protected sealed override void __replyToGameAction()
    {
        if (!isClosed) Tell();
    }

    protected virtual void Take(JsonObject response) { }
    protected virtual void Tell() => callbackWhenDone?.Invoke();

    protected static JsonArray Texts(IEnumerable<string> texts) => [.. texts.Where(static text => text.Length > 0)];
}

public sealed class ManagerGameFlowActionGameActionPVPDefenders(IReadOnlyList<string> ids, Action? callbackWhenDone)
    : ArenaAction("pvp/defenders", E_PVP_DEFENDERS, "pvp defenders", callbackWhenDone)
{
    protected override void __applyAction() => PVPManager.Instance.setDefenseData(Texts(ids));
    protected override JsonObject getData() => new() { ["defenders"] = Texts(ids) };
}

public sealed class ManagerGameFlowActionGameActionPVPBattleStart(Action? callbackWhenDone, IReadOnlyList<string> ids)
    : ArenaAction("pvp/battle/start", E_PVP_BATTLE_START, "pvp battle start", callbackWhenDone)
{
    private readonly double mPVPEnergy = PlayerProfile.Instance.getCurrency(Currency.eType.E_PVP_ENERGY);

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        MissionsManager.Instance.fightPVP();
        BattleFunnelManager.Instance.startBattle(false);
    }

    protected override JsonObject getData() => new() { ["attackingCreatures"] = Texts(ids), ["pvpEnergy"] = (int)mPVPEnergy };
    protected override bool __check(JsonObject response) => __agrees(response, "pvpEnergy", mPVPEnergy);
}

public sealed class ManagerGameFlowActionGameActionPVPBattleEnd(bool success,
    IReadOnlyList<string> creatures, IReadOnlyList<string> killedCreatures, Action<int>? callbackWhenDone)
    : ArenaAction("pvp/battle/end", E_PVP_BATTLE_END, "pvp battle end", null)
{
    private int mRankingDifference;

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        var missions = MissionsManager.Instance;
        if (success) missions.winPVP(creatures.Count(static id => id.Length > 0));
        else missions.looseStreakPVP();
    }

    protected override JsonObject getData()
    {
        var funnel = BattleFunnelManager.Instance;
        funnel.endBattle();
        return new()
        {
            ["success"] = success,
            ["creaturesKilled"] = Texts(killedCreatures),
            ["creatures"] = Texts(creatures),
            ["duration"] = funnel.Time,
            ["time"] = ScreenManager.getBattleTimerInMillis(),
            ["durationChecksum"] = funnel.Encrypt,
            ["battleChecksum"] = funnel.getBattleChecksum(creatures,
                success ? BattleFunnelManager.eBattleResult.WIN : BattleFunnelManager.eBattleResult.LOSE, isPVP: true),
            ["battleStats"] = funnel.getBattleStats(),
        };
    }

    protected override void Take(JsonObject response)
    {
        if (response.Has("league")) PVPManager.Instance.CurrentLeague = response.Text("league");
        mRankingDifference = response.Int("rankingDifference");
        if (response.Has("scoreDelta") && response.Has("rankingDelta"))
            TrackingStatesManager.Instance.TrackPVPRanking(response.Int("scoreDelta"), response.Int("rankingDelta"));
    }

    protected override void Tell() => callbackWhenDone?.Invoke(mRankingDifference);
}

public sealed class ManagerGameFlowActionGameActionPVPMatchmakingNext(bool usePassPoints, Action? callbackWhenDone)
    : ArenaAction("pvp/matchmaking/next", E_PVP_MATCHMAKING_NEXT, "pvp matchmaking next", callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool Block => true;

    protected override JsonObject getData() => new() { ["use"] = usePassPoints };
    protected override void Take(JsonObject response) => PVPManager.Instance.setEnemyData(response);
}

public sealed class ManagerGameFlowActionGameActionPVPRevenge(string userId, Action? callbackWhenDone)
    : ArenaAction("pvp/revenge", E_PVP_REVENGE, "pvp revenge", callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool Block => true;

    protected override JsonObject getData() => new() { ["enemyId"] = userId };
    protected override void Take(JsonObject response) => PVPManager.Instance.setEnemyData(response);
}

public sealed class ManagerGameFlowActionGameActionPVPLeaderboardCurrent(Action? callbackWhenDone)
    : ArenaAction("pvp/leaderboard/current", E_PVP_LEADERBOARD_CURRENT, "pvp leaderboard current", callbackWhenDone)
{
    protected override void Take(JsonObject response) => PVPManager.Instance.setLeaderboardCurrent(response);
}

public sealed class ManagerGameFlowActionGameActionPVPLeaderboardTop() : ArenaAction("pvp/leaderboard/top", E_PVP_LEADERBOARD_TOP, "pvp leaderboard top", null)
{
    public override bool SendNow => true;

    protected override void Take(JsonObject response) => PVPManager.Instance.setLeaderboardTop(response);
}

public sealed class ManagerGameFlowActionGameActionPVPInfo(Action? callbackWhenDone, bool blocking)
    : ArenaAction("pvp/info", E_PVP_INFO, "pvp info", callbackWhenDone)
{
    public override bool SendNow => blocking;
    public override bool Block => blocking;
    public override bool ShowSpinnerWhenBlocked => false;

    protected override void Take(JsonObject response) => PVPManager.Instance.setSeasonInfo(response);
}

/// <summary>The price is paid.</summary>
public sealed class ManagerGameFlowActionGameActionPVPRefill(Action? callbackWhenDone) : ArenaAction("pvp/refill", E_PVP_REFILL, "pvp refill", callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction() => PlayerProfile.Instance.setCurrency(Currency.eType.E_PASS_POINT, PVPManager.MaxPassPoint);
    protected override bool __check(JsonObject response) => __agrees(response, "passPoint", PVPManager.MaxPassPoint);
}

/// <summary>Collects what a season has left, and moves the player to his next league.</summary>
public sealed class ManagerGameFlowActionGameActionPVPRewardApply(string key, Action? callbackWhenDone)
    : ArenaAction("pvp/reward/apply", E_PVP_REWARD_APPLY, "pvp reward apply", callbackWhenDone)
{
    private static readonly Currency.eType[] Compared = ManagerGameFlowActionGameActionPlayableRegionHelper30.Compared;

    private readonly TRewardPack rewards = new();
    private double[] balances = [];

    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction()
    {
        var arena = PVPManager.Instance;
        foreach (var result in arena.PendingRewards.GetValueOrDefault(key) ?? [])
        {
            rewards.addReward(PVPManager.getVisualRewardBySku(result.RewardSku));
            arena.CurrentLeague = result.NewLeagueSku;
        }
        rewards.trackRewards(InboxTray.Letter.eSource.btl, TrackingStatesManager.eWhere.PvP_Season, null);
        rewards.collectRewards(TrackingStatesManager.eWhere.PvP_Season, InboxTray.Letter.eSource.btl, false);
        balances = Array.ConvertAll(Compared, PlayerProfile.Instance.getCurrency);
        arena.PendingRewards.Remove(key);
    }

    protected override bool __check(JsonObject response) => __agrees(response, Compared, balances);

    protected override JsonObject getData() => new() { ["seasonId"] = key };

    protected override void Take(JsonObject response)
    {
        if (response.Has("league")) PVPManager.Instance.CurrentLeague = response.Text("league");
        if (rewards.Count > 0) rewards.noteOutcome(ActionName, InboxTray.Letter.eSource.btl);
        // Whoever has played in the new season already does so in another league now.
        if (PVPManager.Instance.CurrentLeaderboard is not null) ManagerGameFlow.getThis().addActionPVPLeaderboardCurrent(null);
    }
}

public sealed class ManagerGameFlowActionGameActionPVPRewardWinStreak(bool victory)
    : ArenaAction("pvp/reward/winstreak", E_PVP_REWARD_WINSTREAK, "pvp reward winstreak", null)
{
    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __applyAction() => PVPManager.Instance.SeasonWinStreak = victory ? PVPManager.Instance.SeasonWinStreak + 1 : 0;
    protected override JsonObject getData() => new() { ["victory"] = victory };
}

public sealed class ManagerGameFlowActionGameActionPVPHistoric(Action? callbackWhenDone)
    : ArenaAction("pvp/historic", E_PVP_HISTORIC, "pvp historic", callbackWhenDone)
{
    public override bool SendNow => true;

    protected override void Take(JsonObject response) => PVPManager.Instance.setBattleLog(response);
}
