/*
 * Takes a player through what is shared with others: guild membership and its rewards, arena
 * battles, errands and boats. Requests go to the game's managers and are answered while the
 * PlayedGame runs, so steps here are followed by Settle, Run or RunUntil before their result is
 * read. The guild and arena parts end at once without their building; sending creatures out needs
 * one only for the boats. Contests takes its remaining time from the Diary and reports battles
 * back to it, which shortens that time.
 */
using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>What is done with others: contests, the guild, outings and boats.</summary>
internal sealed class Company(PlayedGame game, Diary diary)
{
    private const int ContestsAVisit = 2;

    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();

    public void Join()
    {
        if (!AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.guilds)) return;
        var guilds = ManagerGuilds.getThis();
        game.RunUntil(() => guilds.IsInitialized);
        if (guilds.UserGuildId.Length == 0)
        {
            Ask(done => guilds.getGuildSuggestions(done, _ => done()));
            foreach (var id in guilds.LastSuggestedGuildIds.ToArray())
            {
                // A refusal calls done as well, so the wait ends and the next suggestion gets its
                // turn. UserGuildId, not the answer, decides whether the search is over.
                Ask(done => guilds.joinToGuild(id, done, _ => done()));
                if (guilds.UserGuildId.Length > 0) break;
            }
        }
        if (guilds.UserGuildId.Length == 0) return;
        guilds.__questStateAndProgress();
        game.RunUntil(() => guilds.IsIdle);
        // A copy is walked, so the loop holds even if collecting changes the list while the game
        // runs.
        foreach (var quest in guilds.QuestInstances.ToArray())
        {
            foreach (var goal in MissionsManager.Instance.getInstanceQuests(MissionStatus.eStatus.E_CAN_BE_GRANTED, quest.Key).ToArray())
            {
                ManagerEventsHelper.collect(goal, static () => { });
                game.RunUntil(() => guilds.IsIdle);
            }
            if (guilds.hasRankingReward(quest)) guilds.questRankingCollect([quest.m_strUniqueID], static () => { }, static _ => { });
            game.RunUntil(() => guilds.IsIdle);
        }
        game.Settle();
    }

    public void Contests()
    {
        if (!AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.arena)) return;
        var arena = PVPManager.Instance;
        List<string> team = [.. Team.ForBattle(4, static creature => creature.UseInPVP).Select(static creature => creature.ID)];
        if (team.Count == 0) return;
        if (arena.DefenseCreatures.Count() < 4) Flow.addActionPVPDefenders(team, null);
        foreach (var season in arena.PendingRewards.Keys.ToArray()) Flow.addActionPVPRewardApply(season, null);
        game.Settle();
        // Time and energy are checked anew before each contest, because the one before has used up
        // some of both.
        for (var contest = 0; contest < ContestsAVisit && diary.HasTime
            && PlayerProfile.Instance.getCurrency(Currency.eType.E_PVP_ENERGY) >= PVPManager.PVPBattleEnergyPrice; contest++)
        {
            Flow.addActionPVPMatchmakingNext(false, null);
            game.Settle();
            if (arena.EnemyInfo is null) return;
            // The fee is taken only once an opponent is there, and the missions are told of the
            // same amount.
            PlayerProfile.Instance.decCurrency(Currency.eType.E_PVP_ENERGY, PVPManager.PVPBattleEnergyPrice);
            MissionsManager.Instance.incSpendCurrencyDungeonPVP("pvpEnergy", PVPManager.PVPBattleEnergyPrice);
            Flow.addActionPVPBattleStart(null, [.. team]);
            using var battle = game.BeginBattle();
            battle.Scene.loadLevelPVPBattle(team, autoBattle: false, revenge: false, new SceneSimulationData(1));
            if (!battle.Run()) throw new InvalidOperationException("A contest has no end.");
            var won = battle.End!.Value.Victory;
            Flow.endContest(won, team, [], null);
            game.Settle();
            // Comes after Settle, so that the look inside Fought already sees the prizes. The kind
            // must be spelled as in Diary.End, which counts by it.
            diary.Fought("Bandstand", won, battle.Scene.TurnsTaken);
        }
    }

    public void SendOut(bool forTheNight)
    {
        var outing = ManagerQuests.getThis();
        // The three weakest who are at home. By day the best team is left out as well, so that it
        // stays free for battles; for the night anybody may go.
        string[] friends = [.. Team.All.Where(creature => !Team.IsAway(creature) && (forTheNight || !Team.Best().Contains(creature)))
            .OrderBy(Team.Power)
            .Take(3)
            .Select(static creature => creature.ID)];
        // An errand needs exactly three friends, so with fewer at home none is started.
        if (!outing.ExistsAssignedMission && friends.Length == 3) outing.startMission(forTheNight ? "errand_0005" : "errand_0004", friends);
        game.Settle();
        if (!AvatarManager.Instance.isBuildingObtained(CityBuildingManager.eBuildingType.expeditions)) return;
        var boats = LandExpeditionsManager.Instance;
        boats.RequestExpeditionData();
        game.Settle();
        boats.CollectAll();
        game.Settle();
        game.Run(0.5);
        foreach (var boat in boats.GetExpeditions().Where(static slot => slot.CurrentExpedition.Status == LandExpeditionsManager.ExpeditionStatus.Unstarted).ToArray())
            if (boats.GetCreatureSuggestionsForExpedition(boat.CurrentExpedition) is { Count: > 0 } crew)
            {
                boats.Start(boat.CurrentExpedition, crew);
                game.Settle();
            }
    }

    /// <summary>
    /// Turns a question with a callback into a plain call: the game runs until done was called. The
    /// question must therefore call it on failure too, or the wait has no answer to end it.
    /// </summary>
    private void Ask(Action<Action> question)
    {
        var isAnswered = false;
        question(() => isAnswered = true);
        game.RunUntil(() => isAnswered);
        game.Run(0.5);
    }
}
