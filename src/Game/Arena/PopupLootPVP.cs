using Stonewake.Engine.Ui;
using Stonewake.Game.Battle.Modes;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>
/// How a contest has ended: both players, and what it has brought. What was won
/// is the player's when the server has answered, whether he is still here or not.
/// </summary>
public abstract class PopupLootPVP(bool isVictory) : IPopup
{
    [Part("LevelName")] private TextView mGOMapTitle = null!;
    [Part("TeamSelf")] private SceneObject self = null!;
    [Part("TeamEnemy")] private SceneObject enemy = null!;
    [Part("ReputationAmount")] private TextView reputation = null!;
    [Part("Loot")] private SceneObject mGOLoot = null!;
    [Part("LootLayout")] private SceneObject mGOLootLayout = null!;
    [Part("VictoryStreak")] private SceneObject mGOVictoryStreak = null!;
    [Part("VictoriesAmount")] private TextView mGOVictoriesAmount = null!;
    [Part("Body")] private SceneObject body = null!;
    [Part("Rehearsal")] private SceneObject rehearsal = null!;

    private bool mIsPVPAutoBattle;
    private ResultMoment moment = null!;

    public override Action? BackCallback => ResultMoment.BackOf(this, __next);

    private static PVPManager Arena => PVPManager.Instance;

    public override void configure(string parameters)
    {
        if (Scene.Current is not { CurrentSceneConfig: not null } battle) return;
        mIsPVPAutoBattle = battle.IsPVPAutoBattle;
        var own = AvatarManager.Instance;
        var opponent = mIsPVPAutoBattle ? null : Arena.EnemyInfo;
        Describe(self, own.Name, own.Level, own.HouseSku);
        Describe(enemy, opponent?.Avatar.Name ?? own.Name, opponent?.Avatar.Level ?? own.Level, opponent?.Avatar.HouseSku ?? own.HouseSku);
        foreach (var part in new[] { mGOLoot, mGOVictoryStreak }) part.SetActive(false);
        rehearsal.SetActive(mIsPVPAutoBattle);
        moment = ResultMoment.Begin(this, body, isVictory, TranslationsManager.Instance.get(isVictory ? "TID_PVP_VICTORY" : "TID_PVP_DEFEAT"));
        if (mIsPVPAutoBattle || battle.Mode is not ArenaMode contest) return;
        contest.Tell(battle, isVictory);
        contest.WhenPaid(loot => { if (this.Exists()) Show(loot); });
    }

    public override void translate() =>
        mGOMapTitle.Text = LevelManager.Instance.getLevel(PVPManager.LEVEL_SKU) is { } level ? TranslationsManager.Instance.get(level.Name) : "";

    public override void forceClose() { }

    private void Show(TContestLoot loot)
    {
        var (points, score, rewards, streak) = loot;
        var opponent = Arena.EnemyInfo;
        Place(self, score is null ? "" : Arena.CurrentLeague, score ?? TPVPLeaderboard.FirstScore, points);
        Place(enemy, opponent?.LeagueSKU ?? "", opponent?.RankingPoints ?? TPVPLeaderboard.FirstScore, -points);
        UIUtils.setText(reputation, Signed(rewards.maxAmountByRewardType(TSingleReward.eRewardType.reputationPoint)));
        // Reputation is shown above already.
        var others = new TRewardPack(rewards.Rewards.Where(static reward => reward.Type != TSingleReward.eRewardType.reputationPoint));
        mGOLoot.SetActive(others.Count > 0);
        others.addLoot(mGOLootLayout, RewardsParser.eUIType.E_INLINE);
        mGOVictoryStreak.SetActive(true);
        UIUtils.setText(mGOVictoriesAmount, ArenaTexts.Number(Arena.SeasonWinStreak));
        ArenaTexts.Paint(mGOVictoriesAmount, PVPManager.getWinStreakColor(Arena.SeasonWinStreak));
        if (streak.Count > 0) Run(ShowRun(streak));
    }

    private IEnumerator<Wait?> ShowRun(TRewardPack prize)
    {
        while (moment.Exists()) yield return null;
        ManagerGameFlow.getThis().changeState(E_PVP_VICTORY_STREAK_LOOT, null, prize.ToText());
    }

    private static void Describe(SceneObject side, string name, int level, string house)
    {
        UIUtils.setText(side.FindBelow("Username"), name);
        UIUtils.setText(side.FindBelow("LevelValue"), ArenaTexts.Number(level));
        ArenaTexts.ShowHouse(side.FindBelow("HouseIcon"), house);
        UIUtils.setActive(side.FindBelow("League"), false);
    }

    private static void Place(SceneObject side, string league, long points, int change)
    {
        UIUtils.setActive(side.FindBelow("League"), true);
        foreach (var part in new[] { "LeagueName", "LeagueIcon" }) UIUtils.setActive(side.FindBelow(part), league.Length > 0);
        UIUtils.setText(side.FindBelow("LeagueName"), TranslationsManager.Instance.get(PVPManager.getLeagueTIDBySku(league)));
        if (side.FindBelow("LeagueIcon").Exists(out var icon) && icon.Get<ImageView>().Exists(out var picture))
            picture.Sprite = World.Current.Assets.Load<Sprite>(PVPManager.getLeagueIconBySku(league));
        UIUtils.setText(side.FindBelow("PointsValue"), ArenaTexts.Number(Math.Max(0, points)));
        UIUtils.setText(side.FindBelow("PointsLost"), Signed(change));
    }

    private static string Signed(int number) => number > 0 ? "+" + ArenaTexts.Number(number) : ArenaTexts.Number(number);

    [Tap("ButtonTake")]
    private void __next() => ManagerGameFlow.getThis().changeState(mIsPVPAutoBattle ? E_ARENA_MANAGE_TEAMS : E_ARENA, close);
}

public sealed class PopupVictoryLootPVP() : PopupLootPVP(isVictory: true);

public sealed class PopupDefeatLootPVP() : PopupLootPVP(isVictory: false);
