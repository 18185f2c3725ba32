using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Tests.Battle;

public sealed class BattleRuleTests
{
    private readonly TestGame game = new();

    private HeadlessBattle Fight(string enemies, params string[] allies)
    {
        var battle = new HeadlessBattle(game.Host, playedByAI: false);
        battle.Scene.loadLevel("level_0001", "difficulty_level_0000", allies, enemies: enemies);
        return battle;
    }

    private void RunUntil(Scene scene, Func<bool> condition) =>
        Assert.True(game.Host.RunUntil(condition, 3000), $"The battle stays in {scene.CurrentState}.");

    private static void PlayTurn(Scene scene) => scene.Tap(scene.Units(enemies: true).Find(unit => !unit.IsDead)!);

    /// <summary>Who acts first, second and so on, when two allies with these speeds wait with empty bars.</summary>
    [Theory]
    [InlineData(2, 1, "abaabaaba")]
    [InlineData(1, 1, "abababab")]
    [InlineData(1, 3, "bbabbbab")]
    public void Turns_come_by_speed(float first, float second, string expected)
    {
        var battle = new TestBattle();
        Creature[] units = [battle.Add($"sku:creature_0000,level:1,xSpeed:{first}", false), battle.Add($"sku:creature_0000,level:1,xSpeed:{second}", false)];
        var bars = new CreatureSort { CanUpdateTurnTime = true };
        foreach (var unit in units) bars.Add(unit, 0);
        var order = "";
        for (var step = 0; step < 100 && order.Length < expected.Length; step++)
        {
            bars.update();
            if (bars.NextCreature is not { } next) continue;
            order += next == units[0] ? 'a' : 'b';
            bars.resetTurnTime(next);
            bars.endOfTurn(next);
        }
        Assert.Equal(expected, order);
    }

    [Fact]
    public void Another_turn_goes_before_full_bars_and_a_thief_gains_what_it_takes()
    {
        var battle = new TestBattle();
        var (a, b) = (battle.Add("sku:creature_0000,level:1", false), battle.Add("sku:creature_0024,level:1", true));
        var bars = new CreatureSort();
        bars.Add(a, 1);
        bars.Add(b, 0.1f);
        bars.exchangeSpeedPercentage(b, a, 50);
        Assert.Equal((1, 0), (a.Speed, b.Speed));
        bars.reTurn(b);
        Assert.Equal([b, a, b], [bars.NextCreature!, bars.NextCreature!, Again()]);

        Creature Again()
        {
            bars.resetTurnTime(a);
            return bars.NextCreature!;
        }
    }

    /// <summary>Chances that sink with each use within a chain of turns would never recover.</summary>
    [Fact]
    public void Nobody_waits_for_the_other_turn_of_the_fallen()
    {
        var battle = new TestBattle();
        var unit = battle.Add("sku:creature_0000,level:1", false);
        var bars = new CreatureSort();
        bars.Add(unit, 0);
        bars.reTurn(unit);
        Assert.True(bars.creatureHasReturn());
        unit.die();
        Assert.False(bars.creatureHasReturn());
    }

    /// <summary>The second event waits for the first; both happen once, and the first again in the wave that resets it.</summary>
    [Fact]
    public void Scripted_events_happen_when_the_boss_weakens()
    {
        using var battle = Fight("sku:creature_0000,level:1,type:boss,xHp:100,xAttack:0.01", "creature_0002");
        var scene = battle.Scene;
        var tables = new DefinitionTables(message => Assert.Fail(message));
        tables.Add("", "", """
            <Definitions>
              <Definition sku="tired" conditions="bossLifeUnder:0.5" actions="makeBossPermanent;waitForNextWave" resetTag="wave0"/>
              <Definition sku="furious" conditions="bossLifeUnder:0.9" actions="targetIsDefeatBoss" needs="tired"/>
            </Definitions>
            """);
        scene.BattleEvents.AddRange(new[] { "tired", "furious" }.Select(sku => new BattleEvent(tables.GetDefinition(sku)!.As<TBattleEvent>())));
        RunUntil(scene, () => scene.CurrentState == E_WAIT_FOR_SELECTION);
        var boss = scene.GetBossCreature()!;
        boss.setLife(boss.TotalLife * 0.8f);
        PlayTurn(scene);
        RunUntil(scene, () => scene.PlayerTurnsTaken == 1 && scene.CurrentState == E_WAIT_FOR_SELECTION);
        Assert.Equal((false, false), (boss.permanent, scene.TargetIsDefeatBoss));

        boss.setLife(boss.TotalLife * 0.45f);
        PlayTurn(scene);
        RunUntil(scene, () => scene.PlayerTurnsTaken == 2 && scene.CurrentState is E_WAIT_FOR_SELECTION or E_IDLE);
        Assert.Equal(2, BattleFunnelManager.Instance.getBattleStats().Int("playerTurnsTaken"));
        Assert.Equal((true, true), (boss.permanent, scene.TargetIsDefeatBoss));
        Assert.False(scene.BattleEvents[0].Check(scene));
        scene.BattleEvents[0].Reset();
        Assert.True(scene.BattleEvents[0].Check(scene));
    }

    [Fact]
    public void A_boss_that_an_event_heals_fights_on_and_falls_again()
    {
        using var battle = Fight("sku:creature_0000,level:1,type:boss;sku:creature_0106,level:1,xHp:1000", "creature_0002");
        var scene = battle.Scene;
        RunUntil(scene, () => scene.CurrentState == E_WAIT_FOR_SELECTION);
        var boss = scene.GetBossCreature()!;
        for (var falls = 1; falls <= 2; falls++)
        {
            boss.setLife(0);
            RunUntil(scene, () => boss.IsDead && scene.AnimationsFinished(allies: false));
            Assert.Equal(falls, scene.DeadEnemies.Count);
            BattleAction.GetAction("bossHeals", "")!.Perform(scene);
            RunUntil(scene, () => boss.Life > 0 && scene.AnimationsFinished(allies: false));
            Assert.True(boss.Model!.GetBelow<BoxShape>()!.IsRunning);
        }
    }

    /// <summary>He is still falling when the turn ends, and nobody else stands in his wave.</summary>
    [Fact]
    public void A_boss_who_fights_alone_can_rise_again()
    {
        TestGame.Change("wavesDefinitions", ("wave_0006_1", "enemies", "sku:creature_0000,level:1,type:boss,xAttack:0.1"), ("wave_0006_1", "numEnemies", "1"));
        using var battle = new HeadlessBattle(game.Host);
        var scene = battle.Scene;
        scene.loadLevel("level_0003", "difficulty_level_0006", ["creature_0002", "creature_0106"]);
        var tables = new DefinitionTables(message => Assert.Fail(message));
        tables.Add("", "", """<Definitions><Definition sku="rise" conditions="bossDies" actions="bossHeals"/></Definitions>""");
        scene.BattleEvents.Add(new BattleEvent(tables.GetDefinition("rise")!.As<TBattleEvent>()));
        Assert.True(game.Host.RunUntil(() => scene.CurrentSceneConfig!.Wave == 1, 20_000));
        Assert.Equal(["creature_0000", "creature_0000"], scene.DeadEnemies);
    }

    /// <summary>A model that has faded plays nothing, so nobody may wait for it, and whoever is woken must be seen.</summary>
    [Fact]
    public void The_fallen_whom_a_boss_removes_hold_up_no_battle()
    {
        TestGame.Change("wavesDefinitions", ("wave_0006_1", "numEnemies", "3"), ("wave_0006_1", "enemies",
            "sku:creature_0000,level:1,type:boss,xAttack:0.1;sku:creature_0106,level:1,xAttack:0.1;sku:creature_0024,level:1,xAttack:0.1"));
        using var battle = new HeadlessBattle(game.Host);
        var scene = battle.Scene;
        scene.loadLevel("level_0003", "difficulty_level_0006", ["creature_0002", "creature_0106"]);
        RunUntil(scene, () => scene.CurrentState == E_WAIT_TURN_BARS);
        var (boss, woken, gone) = (scene.Units(true)[0], scene.Units(true)[1], scene.Units(true)[2]);
        woken.die();
        gone.die();
        scene.BossRemovesAllies();
        RunUntil(scene, () => !woken.Model!.ActiveInTree);
        CharacterHitManager.Instance.Run(boss, woken.Owner, [TestBattle.Effect("revive@one_ally percentage:1")]);
        RunUntil(scene, () => woken.Life > 0);
        Assert.True(woken.Model!.ActiveInTree);
        Assert.True(battle.Run(maxFrames: 20_000), $"The battle hangs in {scene.CurrentState}.");
    }

    [Fact]
    public void A_creature_tries_to_flee_from_a_raid_until_it_is_lucky()
    {
        RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
        using var battle = new HeadlessBattle(game.Host, playedByAI: false);
        var scene = battle.Scene;
        scene.loadLevelRaids("raid_level_0001", "raid_difficulty_0001", "raid", ["creature_0002", "creature_0106"], safeMode: true);
        var (tries, life) = (0, 0f);
        for (; scene.EscapedCreatures.Count == 0; tries++)
        {
            Assert.Equal(2, scene.Units(enemies: false).Count);
            RunUntil(scene, () => scene.CurrentState == E_WAIT_FOR_SELECTION);
            // Whoever is unlucky must live to try again.
            foreach (var unit in scene.Units(enemies: false))
            {
                unit.TotalLife = 1_000_000;
                unit.setLife(unit.TotalLife);
            }
            var coward = scene.GetThisTurnAttackerCreature()!;
            life = coward.Life;
            scene.Selected = Scene.eSelectedSpell.E_SPELL_ESCAPE;
            scene.Tap(coward);
            RunUntil(scene, () => scene.CurrentState != E_WAIT_FOR_SELECTION);
        }
        RunUntil(scene, () => scene.Units(enemies: false).Count == 1);
        Assert.Equal(life, scene.EscapedCreatures.Values.Single());
        Assert.InRange(tries, 1, 10);
    }

    /// <summary>A healer beside it would undo in a turn what took the guild a day.</summary>
    [Fact]
    public void The_beast_of_a_raid_cannot_be_healed()
    {
        RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
        var raid = RaidsManager.Instance.getRaidInstanceByRaidId("raid")!;
        raid.DamageDone = raid.DamagePerWaves[0] + raid.DamagePerWaves[1] / 2;
        using var battle = new HeadlessBattle(game.Host);
        var scene = battle.Scene;
        scene.loadLevelRaids("raid_level_0001", "raid_difficulty_0001", "raid", ["creature_0002", "creature_0106"], safeMode: false);
        foreach (var enemy in scene.Units(enemies: true))
        {
            enemy.setLife(enemy.TotalLife / 2);
            enemy.changeLife(null, enemy.TotalLife / 4, Creature.eLifeAddType.E_NORMAL);
            Assert.Equal(enemy.IsBoss ? 0.5f : 0.75f, enemy.Life / enemy.TotalLife, 0.01f);
        }
        Assert.Contains(scene.Units(enemies: true), static enemy => enemy.IsBoss);

        // Nor does one of its companions wake it.
        var beast = scene.GetBossCreature()!;
        beast.die();
        beast.prepareToRevive(checkBlockRevive: true);
        Assert.True(beast.IsDead);
    }

    /// <summary>The guild hears from a battle every few turns. When it no longer wants to, the battle is lost at once.</summary>
    [Fact]
    public void A_raid_battle_reports_until_the_raid_is_over()
    {
        RaidsManager.Instance.setRaidInstanceData("raid_region_0001", "raid");
        var raid = RaidsManager.Instance.getRaidInstanceByRaidId("raid")!;
        RaidsManager.Instance.configure(new() { ["raidBattleSyncEveryXSeconds"] = int.MaxValue });
        using var battle = new HeadlessBattle(game.Host);
        var scene = battle.Scene;
        scene.loadLevelRaids("raid_level_0001", "raid_difficulty_0001", "raid", ["creature_0002", "creature_0106"], safeMode: false);
        var reports = new List<int>();
        scene.RaidSyncDue += () =>
        {
            reports.Add(scene.PlayerTurnsTaken);
            if (raid.GraceTimeLeft < 0) scene.__errorRaids(ManagerGuilds.eError.E_410_GONE);
        };
        RunUntil(scene, () =>
        {
            // Nobody may fall before the raid is over.
            foreach (var unit in scene.Units(false).Concat(scene.Units(true))) unit.setLife(unit.TotalLife);
            return scene.PlayerTurnsTaken == 11;
        });
        Assert.Equal([5, 10], reports);
        raid.FinishedAt = TimeUtils.Now.AddMinutes(-1);
        RunUntil(scene, () => battle.End is not null);
        Assert.Equal((false, bool.TrueString, E_IDLE), (battle.End!.Value.Victory, battle.End.Value.Parameter, scene.CurrentState));
    }

    [Fact]
    public void Between_waves_allies_recover_and_the_dead_wait_for_the_next_try()
    {
        using var battle = new HeadlessBattle(game.Host);
        var scene = battle.Scene;
        scene.loadLevel("level_0003", "difficulty_level_0006", ["creature_0002", "creature_0106"]);
        RunUntil(scene, () => scene.CurrentState == E_WAIT_TURN_BARS);
        var (survivor, fallen) = (scene.Units(false)[0], scene.Units(false)[1]);
        fallen.die();
        foreach (var enemy in scene.Units(true)) enemy.die();
        survivor.setLife(survivor.TotalLife / 2);
        RunUntil(scene, () => scene.CurrentSceneConfig!.Wave == 1);
        Assert.Equal(0.7f, survivor.Life / survivor.TotalLife, 0.01f);
        Assert.Equal([fallen], scene.DeadAllies);

        scene.restart(0);
        RunUntil(scene, () => scene.CurrentState == E_WAIT_TURN_BARS);
        Assert.Equal((0, 2, 0), (scene.CurrentSceneConfig!.Wave, scene.CountAliveAllies, scene.DeadAllies.Count));
        Assert.Equal(survivor.TotalLife, survivor.Life);
        Assert.True(battle.Run());
    }

    /// <summary>Each of the battles is fought, whoever fell in the one before.</summary>
    [Theory]
    [InlineData("sku:creature_0332,level:35,rank:5", 0)]
    [InlineData("sku:creature_0000,level:1,xHp:0.1,xAttack:0.1", 1)]
    public void A_simulation_plays_its_battles_in_a_row(string enemy, float victories)
    {
        using var battle = new HeadlessBattle(game.Host);
        var simulation = new SceneSimulationData(3);
        battle.Scene.loadLevel("level_0001", "difficulty_level_0000", ["creature_0002"], simulation: simulation, enemies: enemy);
        List<int> turns = [0];
        while (battle.End is null)
        {
            game.Host.RunFrame();
            if (simulation.CurrentIteration == turns.Count) turns.Add(battle.Scene.TurnsTaken);
        }
        Assert.Equal((3, victories), (simulation.CurrentIteration, simulation.getVictoryPercent()));
        Assert.Equal(turns.Distinct().Order(), turns);
    }

    [Fact]
    public void A_new_level_offers_the_team_of_the_one_before()
    {
        foreach (var id in new[] { "5", "9", "12" })
            CreatureManager.Instance.Obtained.addItem(id, CreatureManager.Instance.getCloned("creature_0000")!, isNew: false);
        var teams = TeamsManager.Instance;
        teams.loadTeamByDifficultyLevelSku("difficulty_level_0001", TeamsManager.eTeam.E_DEFAULT_TEAM);
        teams.setIDsOfTeam(["5", "9", "12"]);
        CreatureManager.Instance.Obtained.removeItem("9");
        teams.loadTeamByDifficultyLevelSku("difficulty_level_0004", TeamsManager.eTeam.E_DEFAULT_TEAM);
        Assert.Equal(["5", "12"], teams.getValidIDs());
        Assert.Equal(["5"], teams.getValidIDs(1));
        // Nobody has been on this road: his friends come along all the same, and not those who went where only small ones may go.
        var forSmallOnes = SpecialDungeonManager.Instance.getRegion("special_dungeon_region_0005")!.Levels.First();
        teams.loadTeamByDifficultyLevelSku(forSmallOnes.DifficultyLevels[0], TeamsManager.eTeam.E_DEFAULT_TEAM);
        teams.setIDsOfTeam(["12"]);
        teams.loadTeamByDifficultyLevelSku("difficulty_level_0003", TeamsManager.eTeam.E_DEFAULT_TEAM);
        Assert.Equal(["5", "12"], teams.getValidIDs());
    }
}
