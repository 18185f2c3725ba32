using System.Text;
using static Stonewake.Game.Battle.Scenes.Scene.eGameMode;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Battle;

/// <summary>Battles from their set-up to the last picture, played by the AI at normal speed.</summary>
public sealed class WholeBattleTests
{
    private readonly TestGame game = new();

    private static List<string> Team(int level, int rank, params string[] skus) => [.. skus.Select((sku, i) =>
    {
        var creature = CreatureManager.Instance.getCloned(sku)!;
        (creature.ID, creature.Level, creature.Rank) = ($"{i + 1}", level, rank);
        CreatureManager.Instance.Obtained.addItem(creature.ID, creature, isNew: false);
        return creature.ID;
    })];

    private HeadlessBattle Load(Scene.eGameMode mode, List<string> team, int enemyLevel = 3)
    {
        var battle = new HeadlessBattle(game.Host);
        switch (mode)
        {
            case PVE_RAID or PVE_RAID_TEST:
                RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
                var raid = RaidsManager.Instance.getRaidInstanceByRaidId("raid")!;
                raid.DamageDone = raid.TotalDamage - raid.DamagePerWaves[2] / 100;
                battle.Scene.loadLevelRaids("raid_level_0001", "raid_difficulty_0001", "raid", team, mode == PVE_RAID_TEST);
                break;
            case PVP or PVP_TEST_DEFENSE:
                var opponent = CreatureManager.Instance.getCloned("creature_0200")!;
                opponent.Level = enemyLevel;
                PVPManager.Instance.EnemyInfo = new TPVPEnemyInfo(new Dictionary<string, CreatureData> { ["pvp_1"] = opponent }, new TAvatarData(), []);
                PVPManager.Instance.DefenseCreatures.Add(team[0]);
                battle.Scene.loadLevelPVPBattle(team, mode == PVP_TEST_DEFENSE, revenge: false);
                break;
            default:
                var dungeons = SpecialDungeonManager.Instance;
                var (level, difficulty) = mode switch
                {
                    PVE_SHATTERED_ISLANDS => ("level_0008", "difficulty_level_0021"),
                    PVE_TOWER_OF_TRIALS => First(dungeons.isToT),
                    PVE_TOWER_OF_ETERNITY => First(dungeons.isToE),
                    _ => First(sku => !dungeons.isToT(sku) && !dungeons.isToE(sku))
                };
                battle.Scene.loadLevel(level, difficulty, team, enemyAvatar: true);
                break;
        }
        Assert.Equal(mode, battle.Scene.GameMode);
        return battle;

        (string, string) First(Predicate<string> isKind)
        {
            var level = SpecialDungeonManager.Instance.Levels.First(level => isKind(level.DifficultyLevels[0]));
            return (level.Sku, level.DifficultyLevels[0]);
        }
    }

    [Theory]
    [InlineData(PVE_SHATTERED_ISLANDS, E_FAILURE_NAV, E_MAP_DETAIL, "VictoryNavNew")]
    [InlineData(PVE_SPECIAL_DUNGEONS, E_FAILURE_NAV, E_SD_MAP_DETAIL, "VictoryNavNew")]
    [InlineData(PVE_TOWER_OF_TRIALS, E_FAILURE_NAV, E_SD_MAP_DETAIL, "VictoryNavNew")]
    [InlineData(PVE_TOWER_OF_ETERNITY, E_FAILURE_NAV, E_SD_MAP_DETAIL, "VictoryNavNew")]
    [InlineData(PVE_RAID, E_FAILURE, E_GUILDS_MAIN, "VictoryRaid")]
    [InlineData(PVE_RAID_TEST, E_FAILURE, E_GUILDS_MAIN, "VictoryRaid")]
    [InlineData(PVP, E_FAILURE, E_ARENA, "VictoryLootPVP")]
    [InlineData(PVP_TEST_DEFENSE, null, E_ARENA, "VictoryLootPVP")]
    public void Every_kind_of_battle_is_won_by_the_strong_and_lost_by_the_weak(Scene.eGameMode mode,
        ManagerGameFlow.eGameState? afterDefeat, ManagerGameFlow.eGameState home, string result)
    {
        var strong = Load(mode, Team(35, 5, "creature_0000", "creature_0106", "creature_0202", "creature_0332"));
        Assert.True(strong.Run(), $"The battle hangs in {strong.Scene.CurrentState}.");
        Assert.Equal(E_VICTORY, strong.End!.Value.Next);
        Assert.True(strong.Scene.CurrentSceneConfig!.IsLastWave || mode is PVP or PVP_TEST_DEFENSE);
        Assert.NotEmpty(strong.Scene.DeadEnemies);
        Assert.Equal((home, result), (strong.Scene.Mode.Home!.Value.State, strong.Scene.Mode.Result(strong.Scene, isVictory: true, "").Name));
        strong.Scene.destroy();

        // Who fights himself wins and loses at once.
        if (afterDefeat is not { } next) return;
        var weak = Load(mode, Team(1, 1, "creature_0000"), enemyLevel: 35);
        weak.Scene.mAlliesMgr.Units[0].setLife(1);
        Assert.True(weak.Run(), $"The battle hangs in {weak.Scene.CurrentState}.");
        Assert.Equal(next, weak.End!.Value.Next);
        // Whoever pays for a raid wakes the whole game, which looks for its server.
        Assert.DoesNotContain(game.Messages, static message => !message.Contains("No answer to"));
    }

    [Theory]
    [InlineData(0, E_FAILURE_NAV)]
    [InlineData(1, E_FAILURE)]
    public void Who_loses_after_the_first_wave_may_fight_it_again_with_everybody_as_new(int wave, ManagerGameFlow.eGameState next)
    {
        using var battle = new HeadlessBattle(game.Host);
        battle.Scene.loadLevel("level_0003", "difficulty_level_0006", Team(35, 5, "creature_0000", "creature_0106"));
        Assert.True(game.Host.RunUntil(() => battle.Scene.CurrentSceneConfig!.Wave == wave, 100_000));
        var enemies = battle.Scene.Units(enemies: true).Count;
        battle.Scene.Units(enemies: true)[0].setLife(0);
        battle.Scene.Units(enemies: false).ForEach(static own => own.setLife(0));
        Assert.True(battle.Run());
        Assert.Equal((next, next == E_FAILURE), (battle.End!.Value.Next, battle.Scene.Mode.OffersSecondTry(battle.Scene)));

        battle.Scene.restartCurrentWave();
        Assert.Equal((wave, enemies), (battle.Scene.CurrentSceneConfig!.Wave, battle.Scene.Units(enemies: true).Count));
        Assert.All([.. battle.Scene.Units(enemies: true), .. battle.Scene.Units(enemies: false)], static unit => Assert.Equal(unit.TotalLife, unit.Life));
        Assert.True(battle.RunAgain() && battle.End!.Value.Victory);
    }

    [Fact]
    public void A_raid_whose_beast_has_fallen_is_won_whoever_falls_beside_it()
    {
        using var battle = Load(PVE_RAID_TEST, Team(5, 1, "creature_0000"));
        Assert.True(game.Host.RunUntil(() => battle.Scene.CurrentState == Scene.eGameState.E_DO_ATTACK, 3000));
        battle.Scene.GetBossCreature()!.setLife(0);
        battle.Scene.Units(enemies: false)[0].setLife(0);
        Assert.True(battle.Run() && battle.End!.Value.Victory);
    }

    /// <summary>An aura raises the life that he can have.</summary>
    [Fact]
    public void Whoever_comes_back_to_a_raid_has_the_life_with_which_he_left()
    {
        var team = Team(35, 5, "creature_0000", "creature_0105");
        CreatureManager.Instance.get(team[1])!.HeroicRank = 1;
        using var battle = Load(PVE_RAID_TEST, team);
        var back = battle.Scene.Units(enemies: false)[0];
        var life = (int)(back.TotalLife * 1.05f);
        RaidsManager.Instance.getRaidInstanceByRaidId("raid")!.addCreature(team[0], 0, life, [0, 0, 0]);
        Assert.True(game.Host.RunUntil(() => battle.Scene.CurrentState == Scene.eGameState.E_DO_ATTACK, 3000));
        Assert.Equal(life, back.Life, 1f);
        Assert.True(life < back.TotalLife);
    }

    [Fact]
    public void The_avatar_fights_beside_its_team()
    {
        using var battle = new HeadlessBattle(game.Host);
        battle.Scene.loadLevel("level_0008", "difficulty_level_0021", Team(5, 1, "creature_0000", "creature_0106", "creature_0330"),
            enemies: "sku:creature_0024,level:5,xHp:5,xAttack:0.1");
        Assert.True(battle.Run());
        Assert.True(battle.Scene.mSceneStats.DamageDealt["-1"] > 0);
    }

    /// <summary>What balances the game must tell how it is played.</summary>
    [Fact]
    public void A_simulation_goes_like_the_battle_that_is_watched()
    {
        string[] team = ["creature_0002", "creature_0106", "creature_0200", "creature_0332"];
        for (var seed = 0; seed < 5; seed++) Assert.Equal(Fight(seed, null), Fight(seed, new SceneSimulationData(1)));

        string Fight(int seed, SceneSimulationData? simulation)
        {
            game.World.Random.Seed(seed);
            using var battle = new HeadlessBattle(game.Host);
            battle.Scene.loadLevel("level_0001", "difficulty_level_0000", team, simulation: simulation,
                enemies: string.Join(';', team.Select(sku => $"sku:{sku},level:1")));
            Assert.True(battle.Run());
            return $"{battle.End!.Value.Victory} after {battle.Scene.TurnsTaken}: {string.Join(' ', battle.Scene.mAlliesMgr.Units.Select(unit => unit.Life))}";
        }
    }

    [Fact]
    public void The_same_seed_and_choices_give_the_same_battle()
    {
        Assert.Equal(Fight(7), Fight(7));
        Assert.NotEqual(Fight(7), Fight(8));

        static string Fight(int seed)
        {
            var game = new TestGame();
            game.World.Random.Seed(seed);
            var battle = new HeadlessBattle(game.Host);
            battle.Scene.loadLevel("level_0008", "difficulty_level_0021", Team(5, 1, "creature_0000", "creature_0106", "creature_0202"));
            var course = new StringBuilder();
            while (battle.End is null)
            {
                game.Host.RunFrame();
                foreach (var unit in battle.Scene.mAlliesMgr.Units.Concat(battle.Scene.mEnemiesMgr.Units)) course.Append(unit.Life).Append(' ');
            }
            return course.ToString();
        }
    }

    /// <summary>As the button says.</summary>
    [Fact]
    public void Higher_speeds_are_twice_and_three_times_as_fast()
    {
        var normal = SecondsPerTurn(1);
        Assert.InRange(normal / SecondsPerTurn(2), 1.75, 2.25);
        Assert.InRange(normal / SecondsPerTurn(3), 2.6, 3.4);
    }

    private double SecondsPerTurn(int speed)
    {
        const int First = 4, Last = 64;
        string[] skus = ["creature_0104", "creature_0107", "creature_0331", "creature_0004"];
        using var battle = new HeadlessBattle(game.Host);
        battle.Scene.setTimeForCharacterActions(SpeedMultiplierManager.Instance.getMultiplierValueAt(speed - 1));
        battle.Scene.loadLevel("level_0001", "difficulty_level_0000", Team(5, 1, skus),
            enemies: string.Join(';', skus.Select(static sku => $"sku:{sku},level:5,xHp:50")));
        var begin = 0.0;
        while (battle.Scene.TurnsTaken < Last)
        {
            if (battle.Scene.TurnsTaken <= First) begin = game.World.Clock.GameTime;
            foreach (var unit in battle.Scene.Units(enemies: false)) unit.setLife(unit.TotalLife);
            game.Host.RunFrame(1 / 60.0);
        }
        return (game.World.Clock.GameTime - begin) / (Last - First);
    }
}
