/*
 * Takes one prize after another while the server's answer is refused, lost or late, and compares
 * the player's goods before and after a restart. Prizes maps the name of an action to the steps
 * that earn it; the test tells the line what shall happen to that action, runs the steps, sends
 * what is queued and settles. SettleOrLoad copes with both ways it can end, answers all in or a
 * forced reload. One game serves all prizes of a fate, so each starts from what the one before has
 * left.
 */
using static Stonewake.Game.Missions.MissionStatus.eStatus;

namespace Stonewake.Game.Tests.Net;

/// <summary>Most prizes count at once, and the server hears of it. Whatever becomes of its answer, game and server agree afterwards.</summary>
public sealed class PrizeTests : MessengerTests
{
    private const string Level = "difficulty_level_0000", Step = "toe_difficulty_level_0000", Enemy = "creature_0000";

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static MissionsManager Missions => MissionsManager.Instance;
    /// <summary>
    /// Read anew at each use, because the game restarts between prizes. It holds at most three
    /// creatures, fewer if fewer are obtained.
    /// </summary>
    private static string[] Team => [.. CreatureManager.Instance.Obtained.items().Take(3).Select(static creature => creature.ID)];

    /// <summary>By the action that brings them. Before it whatever leads there.</summary>
    private Dictionary<string, Action> Prizes => new()
    {
        ["lottery/end"] = PlayedGame.WinClinks,
        ["daily/grant"] = () => Collect(Missions.DailyMissions.All),
        ["achievement/grant"] = () => Collect(Missions.Achievements.All),
        ["event/mission/grant"] = () => Collect(ManagerLiveEvents.getThis().EventIds.SelectMany(static code => Missions.getLiveEvents(E_CAN_BE_GRANTED, code, ""))),
        ["monthly/collect"] = static () => DailyRewardsManager.Instance.purchase(null),
        ["inbox/collect"] = () =>
        {
            // First throws on an empty sequence, so the letters must have come in before one is
            // collected.
            game.RunUntil(static () => Letters.Any());
            Flow.addActionInboxCollect(Letters.First(), null);
        },
        ["battlePass/collect"] = () =>
        {
            game.RunUntil(static () => BattlePassManager.Instance.IsEnabled);
            Flow.addActionBattlePassTierClaim(BattlePassManager.Instance.GetTier(0)!.Sku, premium: false, null);
        },
        ["afkrewards/collect"] = static () => Flow.addActionAfkRewardsCollect(null),
        ["shop/purchase"] = () =>
        {
            ShopManager.Instance.buy(ShopManager.Instance.get("shop_pebble"));
            game.Run(1);
        },
        ["dungeon/end"] = static () =>
        {
            // Start and end are queued directly after one another here, while the two battles
            // below settle in between.
            Flow.addActionDungeonStart(Level, false, false, null);
            Flow.addActionDungeonEnd(Level, 1, true, RewardsParser.getRewards("sc:10"), Team, null, [Enemy]);
        },
        ["dungeon/thelastone/end"] = () =>
        {
            Flow.addActionTheLastOneStart(Step, null);
            game.Settle();
            Flow.addActionDungeonTheLastOneEnd(Step, RewardsParser.getRewards("sc:10"), Team, null);
        },
        ["pvp/battle/end"] = () =>
        {
            // Opponent, start and end build on one another, so each step is settled before the
            // next is queued.
            Flow.addActionPVPMatchmakingNext(false, null);
            game.Settle();
            Flow.addActionPVPBattleStart(null, Team);
            game.Settle();
            Flow.endContest(true, Team, [Enemy], null);
        },
    };

    /// <summary>
    /// The query is lazy and looks into the trays again whenever it is used, which lets RunUntil
    /// poll it. A category without a tray adds nothing, and only letters with a reward of type hc
    /// are kept.
    /// </summary>
    private static IEnumerable<InboxTray.Letter> Letters => Enum.GetValues<InboxManager.eInboxCategory>()
        .SelectMany(static tray => InboxManager.Instance.getTray(tray)?.Letters ?? [])
        .Where(static letter => letter.RewardType == TSingleReward.eRewardType.hc);

    [Theory]
    [InlineData(Messenger.Fate.Refused)]
    [InlineData(Messenger.Fate.Lost)]
    [InlineData(Messenger.Fate.Late)]
    public void Whatever_becomes_of_an_answer_the_player_has_what_the_server_has(Messenger.Fate fate)
    {
        // Differences are gathered and reported together at the end, so one bad prize does not
        // hide those after it.
        var faults = new List<string>();
        foreach (var (action, take) in Prizes)
        {
            // The fate has to be set before the action is sent, or the answer could pass
            // untouched.
            line.Expect(action, fate);
            take();
            GameSessionManager.SharedInstance.FlushAllGamePlayActions();
            game.RunUntil(() => line.IsDone);
            // A late answer is held back for 300 more frames, in which the game goes on with the
            // prize already taken; Deliver comes afterwards.
            if (fate == Messenger.Fate.Late) for (var frame = 0; frame < 300; frame++) game.RunFrame();
            line.Deliver();
            SettleOrLoad(game);
            // This is what the player sees before the restart. The game then loads again, and
            // goods that were counted but not kept show up as a difference.
            var had = Goods();
            game.Restart();
            if (Holdings.Differences(had, Goods()) is { Length: > 0 } difference) faults.Add($"{action}: {difference}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Screens take the price of a battle and share out its experience, and here there are none.</summary>
    internal static SortedDictionary<string, string> Goods() => new(Holdings.Now()
        .Where(static held => !held.Key.Contains('/') && !held.Key.StartsWith("creature ", StringComparison.Ordinal) && held.Key is not ("E_ENERGY" or "E_PVP_ENERGY" or "avatar xp"))
        .ToDictionary(), StringComparer.Ordinal);

    /// <summary>Until all is answered, or the game has said that it is out of step and has loaded again.</summary>
    internal static void SettleOrLoad(PlayedGame game)
    {
        // The && binds first: either nothing is pending and no response is awaited, or the message
        // is up, in which case pending actions no longer matter.
        game.RunUntil(static () => Flow.finishedPendingActions() && !NetworkManager.SharedInstance.IsWaitingForCommandResponse() || IsOutOfStep);
        // The message may follow the last answer, so the game runs on a little before the second
        // look.
        game.Run(3);
        if (!IsOutOfStep) return;
        // IsOutOfStep only knows that some system message is open. The text proves that it is the
        // right one before it is tapped away.
        Assert.Equal(TranslationsManager.Instance.get("TID_OOS_BODY"), game.Text("Body"));
        game.Tap("ButtonOk");
        // The button leads to a logout, which must be through before LogIn starts, or the old
        // session would still count as logged in.
        game.RunUntil(static () => !Flow.IsLogged);
        game.LogIn();
    }

    private static bool IsOutOfStep => PopupManager.Instance.exists("DialogSystemMessage");

    /// <summary>The first of them that is done; some scratch cards do one.</summary>
    private void Collect(IEnumerable<IMission> missions)
    {
        // Each round looks first and plays a card only if nothing is done yet. The missions are
        // enumerated again each time, so progress made by a card is seen in the next round.
        for (var card = 0; card < 20; card++)
        {
            if (missions.FirstOrDefault(static mission => Missions.getStatus(mission.Sku) == E_CAN_BE_GRANTED) is { } done)
            {
                ManagerEventsHelper.collect(done, static () => { });
                return;
            }
            PlayedGame.WinClinks();
            game.Settle();
        }
        // Returning quietly would let the prize pass as equal before and after although it was
        // never taken.
        throw new InvalidOperationException("There is nothing to collect.");
    }
}
