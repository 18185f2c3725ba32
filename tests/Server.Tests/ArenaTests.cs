using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Arena;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Server.Tests;

public sealed class ArenaTests
{
    private static PVPManager Arena => PVPManager.Instance;
    private static ManagerGameFlow Flow => ManagerGameFlow.getThis();
    private static string[] Team => [.. CreatureManager.Instance.Obtained.Keys.Take(4)];

    [Fact]
    public void Whoever_thinks_better_of_a_revenge_goes_on_where_he_was_in_the_log()
    {
        using var game = new PlayedGame(rich: true, slow: true);
        game.LogIn();
        game.Go(E_ARENA);
        game.RunUntil(static () => Flow.CurrentState == E_ARENA_LEAGUES_INFO && Flow.CanChangeState);
        game.Run(1);
        game.Tap("ButtonClose");
        Come();
        game.Tap("ButtonHistoric");
        game.RunUntil(() => Log()?.Count == 12);
        Log()!.ScrollPosition = 1;
        game.Run(0.5);

        Flow.changeState(E_ARENA_SELECT, static () => Steps.Close("PVPMain"), "E_BATTLE");
        game.RunUntil(static () => Flow.CurrentState == E_ARENA_SELECT && Flow.CanChangeState);
        // Meanwhile the log is asked for anew.
        Come();
        game.Go(E_ARENA, bool.TrueString);
        game.RunUntil(() => Log()?.Count == 12);
        game.Run(0.5);
        Assert.InRange(Log()!.ScrollPosition, 0.9f, 1);

        static void Come() => Arena.setBattleLog(new()
        {
            ["battleLog"] = new JsonArray([.. Enumerable.Range(1, 12).Select(static number => new JsonObject
        {
            ["attackerName"] = "Moss", ["level"] = 10, ["leagueScore"] = 100, ["remainingUntilRevenge"] = 0, ["revengeAvailable"] = true,
            ["attackReceived"] = new JsonObject { ["deltaScore"] = 1, ["enemyId"] = $"{number}", ["result"] = "WIN", ["time"] = 0 },
        })])
        });

        ScrollBox? Log() => game.Find("TabHistoric")?.GetAllBelow<ScrollBox>().FirstOrDefault(static box => box.Owner.Name == "ScrollBox");
    }

    [Fact]
    public void A_season_from_the_home_team_to_the_prize_at_its_end()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        game.Go(E_ARENA);
        game.RunUntil(static () => Flow.CurrentState == E_ARENA_LEAGUES_INFO);
        game.RunUntil(static () => Flow.CanChangeState);
        game.Run(1);
        game.Tap("ButtonClose");

        // Nobody plays others who has nobody at home.
        game.Tap("Start");
        Assert.Equal(E_ARENA, Flow.CurrentState);
        game.Tap("ButtonChooseDefense");
        game.RunUntil(static () => PopupManager.Instance.exists("PVPSetDefense") && Flow.CanChangeState);
        var cards = game.Find("BottomList")!;
        game.RunUntil(() => cards.GetAllBelow<ListCreatureCircularCard>().Any());
        game.Run(1);
        game.Tap(cards.GetAllBelow<ListCreatureCircularCard>().First().Owner);
        game.Tap("ButtonSetDefense");
        Assert.Single(Arena.DefenseCreatures);

        // Both sides of a rehearsal can be looked at. Only the home team plays against any of the others.
        game.RunUntil(static () => Flow.CurrentState == E_ARENA_MANAGE_TEAMS && Flow.CanChangeState);
        game.Go(E_ARENA_SELECT, "E_TEST:0");
        Assert.Null(game.Find("ToogleTeams"));
        game.Tap(game.Find("TeamEnemy")!.GetBelow<ListCreatureCircularCard>()!.Owner);
        game.RunUntil(static () => PopupManager.Instance.exists("CharacterDetail"));

        // A prize for five in a row.
        for (var i = 0; i < 5; i++) Play(game, won: true);
        Assert.Equal((5, "pvp_league_0000", 5L), (Arena.SeasonWinStreak, Arena.CurrentLeague, Arena.MeInCurrentLeaderboard!.Wins));
        AssertKept(game);
        Assert.Equal(5, Arena.SeasonWinStreak);
        Play(game, won: false);
        Assert.Equal((0, 1L), (Arena.SeasonWinStreak, Arena.MeInCurrentLeaderboard!.Loses));

        // Two come each day. Against each of them there is one revenge a day.
        game.Pass(TimeSpan.FromDays(1));
        Flow.addActionTimeSync(true);
        game.Settle();
        ManagerBattleLogCache.getThis().forceAsk();
        game.Settle();
        var visitor = Arena.BattleLog!.First(static entry => entry.CanRevenge);
        Flow.addActionPVPRevenge(visitor.EnemyId, null);
        game.Settle();
        Assert.Equal((visitor.EnemyId, visitor.AttackerName), (Arena.EnemyInfo!.ID, Arena.EnemyInfo.Avatar.Name));
        Play(game, won: true, find: false);
        ManagerBattleLogCache.getThis().forceAsk();
        game.Settle();
        Assert.DoesNotContain(Arena.BattleLog!, entry => entry.EnemyId == visitor.EnemyId && entry.CanRevenge);
        AssertKept(game);

        // The season ends while the game is open.
        game.Pass(TimeSpan.FromDays(6));
        game.Settle();
        var (season, result) = Arena.PendingRewards.Select(static season => (season.Key, season.Value[0])).Single();
        Assert.Equal(("pvp_league_0001", 25, 0), (result.NewLeagueSku, result.Total, Arena.SeasonWinStreak));
        game.Go(E_ARENA);
        game.RunUntil(static () => PopupManager.Instance.exists("PVPEndSeason") && Flow.CanChangeState);
        Assert.Equal("Triangle III", game.Text("LeagueName"));
        game.Run(1);
        game.Tap("ButtonCollect");
        game.RunUntil(static () => Flow.CurrentState == E_ARENA);
        Flow.addActionPVPRewardApply(season, null);
        AssertKept(game);
        Assert.Equal(("pvp_league_0001", 0), (Arena.CurrentLeague, Arena.PendingRewards.Count));
        Assert.DoesNotContain(game.Messages, static message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"));
    }

    /// <summary>Two contests a day, two of three won: that ends near the line for promotion. Whoever stays away then, however long, loses a league.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(6)]
    [InlineData(11)]
    public void Seasons_pass(int league)
    {
        var sku = $"pvp_league_{league:D4}";
        using var game = new PlayedGame(rich: true,
            newPlayer: account => account["pvp"] = new JsonObject { ["league"] = sku, ["skill"] = 1000 + 50 * league, ["contests"] = 40 },
            now: new DateTime(2027, 3, 8, 12, 0, 0, DateTimeKind.Utc));
        game.LogIn();
        var distances = new List<double>();
        for (var season = 0; season < 4; season++)
        {
            var before = PVPManager.getLeague(Arena.CurrentLeague)!;
            for (var contest = 0; contest < 14; contest++)
            {
                Play(game, won: contest % 3 != 2);
                if (contest % 2 == 1) game.Pass(TimeSpan.FromDays(1));
            }
            game.Settle();
            var (key, results) = Arena.PendingRewards.Single();
            distances.Add((double)results[0].Position / results[0].Total - before.Promoted);
            Flow.addActionPVPRewardApply(key, null);
            game.Settle();
        }
        Assert.InRange(distances.Average(), -0.25, 0.2);

        var sort = PVPManager.getLeague(Arena.CurrentLeague)!.Sort;
        game.Pass(TimeSpan.FromDays(150));
        game.Restart();
        var away = Arena.PendingRewards.Single();
        Assert.Equal(TPVPPendingReward.eValidType.E_VALID_INACTIVE, away.Value.Single().ValidType);
        Flow.addActionPVPRewardApply(away.Key, null);
        game.Restart();
        Assert.Equal((sort - 1, 0), (PVPManager.getLeague(Arena.CurrentLeague)!.Sort, Arena.PendingRewards.Count));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_one_of_the_two_wins_the_other_loses(bool won)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        Play(game, won);
        Begin(game);
        while (Rival() is null)
        {
            // Whoever goes on winning may meet only people of higher leagues.
            Flow.endContest(victory: false, Team, [], null);
            game.Settle();
            Begin(game);
        }
        var (rival, own) = (Rival()!.RankingPoints, Arena.MeInCurrentLeaderboard!.RankingPoints);
        Assert.Equal(rival, Arena.EnemyInfo!.RankingPoints);
        Flow.endContest(won, Team, [], null);
        game.Settle();
        game.Settle();
        var change = Arena.MeInCurrentLeaderboard.RankingPoints - own;
        Assert.Equal((won, rival - change), (change > 0, Rival()!.RankingPoints));

        static TPVPLeaderboardEntry? Rival() => Enumerable.Range(0, Arena.CurrentLeaderboard!.Count).Select(Arena.CurrentLeaderboard.getAt)
            .FirstOrDefault(static row => row!.UID == Arena.EnemyInfo!.ID);
    }

    /// <summary>As if he had given up: the run is over, and the table shows a defeat.</summary>
    [Fact]
    public void Who_closes_the_program_in_a_contest_has_lost_it()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        Play(game, won: true);
        Play(game, won: true);
        Assert.Equal(2, Arena.SeasonWinStreak);
        var applause = Arena.MeInCurrentLeaderboard!.RankingPoints;
        Begin(game);
        game.Restart();
        game.RunUntil(static () => Arena.MeInCurrentLeaderboard is not null && PopupManager.Instance.exists("DialogSystemMessage"));
        Assert.Equal(TranslationsManager.Instance.get("TID_PVP_GIVEN_UP"), game.Text("Body"));
        game.Tap("ButtonOk");
        Assert.Equal((0, 1L, true), (Arena.SeasonWinStreak, Arena.MeInCurrentLeaderboard!.Loses, Arena.MeInCurrentLeaderboard.RankingPoints < applause));
        AssertKept(game);
    }

    /// <summary>The program ends while the winners still rejoice.</summary>
    [Fact]
    public void A_contest_is_won_as_soon_as_the_last_opponent_has_fallen()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        ToFirstContest(game, Team);
        Begin(game);
        game.Go(E_PLAYING, string.Join(',', Team), bool.FalseString, bool.FalseString);
        game.RunUntil(static () =>
        {
            if (Scene.Current is { IsAllysTurn: true } battle) battle.Units(enemies: true).ForEach(static enemy => enemy.die());
            return Scene.Current is { IsDecided: true };
        }, 60_000);
        game.Run(0.5);
        Assert.False(PopupManager.Instance.exists("VictoryLootPVP"));
        game.StartClient();
        game.LogIn();
        game.RunUntil(static () => Arena.MeInCurrentLeaderboard is not null);
        Assert.Equal((1L, 0L), (Arena.MeInCurrentLeaderboard!.Wins, Arena.MeInCurrentLeaderboard.Loses));
    }

    [Fact]
    public void The_team_whose_tab_is_lit_is_the_one_that_plays()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        var ids = Team;
        for (var team = 0; team < PVPManager.DefenceTeam; team++) Arena.setAttackTeamData(ids[team], team, "");
        ToFirstContest(game, ids);
        game.Settle();
        var tabs = game.Find("ToogleTeams")!.GetAllBelow<CheckToggle>().ToArray();

        AssertReady(0);
        foreach (var team in new[] { 0, 2, 2, 0, 1, 1 })
        {
            game.Tap(tabs[team].Owner);
            AssertReady(team);
        }
        game.Tap(game.Find("TeamEnemy")!.GetBelow<ListCreatureCircularCard>()!.Owner);
        game.RunUntil(static () => Flow.CurrentState == E_CHARACTER_DETAIL && Flow.CanChangeState);
        game.Run(1);
        game.Press(Key.Back);
        game.RunUntil(static () => Flow.CurrentState == E_ARENA_SELECT && Flow.CanChangeState);
        AssertReady(1);
        game.Tap("ButtonPassOpponent");
        game.Settle();
        AssertReady(1);

        game.Tap("Start");
        game.Tap("ButtonYes");
        game.RunUntil(static () => Scene.Current is { SelectedAllies.Count: > 0 });
        Assert.Equal([ids[1]], Scene.Current!.SelectedAllies);

        void AssertReady(int team)
        {
            Assert.Equal([team], tabs.Index().Where(static tab => tab.Item.IsOn).Select(static tab => tab.Index));
            Assert.Equal([ids[team]], game.Find("TeamSelf")!.GetAllBelow<ListCreatureCircularCard>().Select(static card => card.Sku));
        }
    }

    /// <summary>The question may stand there until the next day.</summary>
    [Fact]
    public void Nobody_pays_for_passes_that_have_come_back()
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        ToFirstContest(game, [CreatureManager.Instance.SorteredObtainedSkus[0]]);
        game.Settle();
        while (PlayerProfile.Instance.getCurrency(Currency.eType.E_PASS_POINT) > 0)
        {
            game.Tap("ButtonPassOpponent");
            game.Settle();
        }
        var marbles = PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD);
        game.Tap("ButtonResetTimer");
        game.Pass(TimeSpan.FromHours(25));
        game.Tap("ButtonContinue");
        game.Settle();
        Assert.Equal(PVPManager.MaxPassPoint - 1, PlayerProfile.Instance.getCurrency(Currency.eType.E_PASS_POINT));
        game.Restart();
        Assert.Equal(marbles, PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD));
    }

    /// <summary>Whoever plays once, over the end of the season, has a place in it.</summary>
    [Fact]
    public void A_contest_counts_for_the_season_in_which_it_began()
    {
        using var game = new PlayedGame(rich: true, now: new(2027, 3, 14, 23, 58, 0, DateTimeKind.Utc));
        game.LogIn();
        Begin(game);
        game.Pass(TimeSpan.FromMinutes(3));
        Flow.endContest(victory: true, Team, [], null);
        game.Settle();
        game.Restart();
        game.RunUntil(static () => Arena.PendingRewards.Count > 0);
        Assert.Equal((TPVPPendingReward.eValidType.E_VALID_REWARDS, 1025),
            Arena.PendingRewards.Values.Select(static results => (results[0].ValidType, results[0].Score)).Single());
    }

    /// <summary>
    /// Whoever ends in the middle of his league has no poorer prize in the middle of the next one, and every place earns as much as those behind it.
    /// </summary>
    [Fact]
    public void Prizes_grow_with_the_place_and_with_the_league()
    {
        using var game = new PlayedGame();
        game.LogIn();
        int[][] leagues = [.. PVPManager.Leagues.Select(static league => league.Tiers.Select(tier => Marbles(league, tier)).ToArray())];
        Assert.All(leagues, static prizes => Assert.Equal(prizes.OrderDescending().Distinct(), prizes));
        foreach (var (league, next) in leagues.Zip(leagues.Skip(1))) Assert.All(league.Zip(next), static tier => Assert.True(tier.First <= tier.Second));
        // The first rise is worth it from any place.
        Assert.True(leagues[0][0] <= leagues[1][3]);

        static int Marbles(TPVPLeague league, string tier) =>
            PVPManager.getVisualRewardBySku(league.rewardByTier(tier)).Rewards
                .Where(static reward => reward.Type == TSingleReward.eRewardType.hc)
                .Sum(static reward => reward.Amount);
    }

    /// <summary>To the choice of a team against the first opponent.</summary>
    private static void ToFirstContest(PlayedGame game, string[] homeTeam)
    {
        Flow.addActionPVPDefenders(homeTeam, null);
        game.Settle();
        game.Go(E_ARENA);
        game.RunUntil(static () => Flow.CurrentState == E_ARENA_LEAGUES_INFO && Flow.CanChangeState);
        game.Run(1);
        game.Tap("ButtonClose");
        game.Go(E_ARENA_SELECT, "E_BATTLE");
    }

    /// <summary>A contest without a picture.</summary>
    private static void Play(PlayedGame game, bool won, bool find = true)
    {
        Begin(game, find);
        Flow.endContest(won, Team, [], null);
        game.Settle();
        game.Settle();
    }

    private static void Begin(PlayedGame game, bool find = true)
    {
        if (find) Flow.addActionPVPMatchmakingNext(false, null);
        game.Settle();
        Assert.NotNull(Arena.EnemyInfo);
        PlayerProfile.Instance.decCurrency(Currency.eType.E_PVP_ENERGY, PVPManager.PVPBattleEnergyPrice);
        MissionsManager.Instance.incSpendCurrencyDungeonPVP("pvpEnergy", PVPManager.PVPBattleEnergyPrice);
        Flow.addActionPVPBattleStart(null, Team);
        game.Settle();
    }

    private static void AssertKept(PlayedGame game)
    {
        game.Settle();
        var before = Holdings.Now();
        game.Restart();
        Assert.True(Holdings.Differences(before, Holdings.Now()) is "", Holdings.Differences(before, Holdings.Now()));
    }
}
