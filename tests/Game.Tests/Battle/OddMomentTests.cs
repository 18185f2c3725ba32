using static Stonewake.Game.Battle.Scenes.Scene.eGameState;

namespace Stonewake.Game.Tests.Battle;

/// <summary>What a player does, and what falls, when the battle is busy with something else.</summary>
public sealed class OddMomentTests
{
    private readonly TestGame game = new();

    private HeadlessBattle Fight(bool playedByAI = false)
    {
        var battle = new HeadlessBattle(game.Host, playedByAI);
        battle.Scene.loadLevel("level_0003", "difficulty_level_0006", ["creature_0002", "creature_0106"]);
        return battle;
    }

    private void RunUntil(Scene scene, Scene.eGameState state) =>
        Assert.True(game.Host.RunUntil(() => scene.CurrentState == state, 3000), $"The battle stays in {scene.CurrentState}.");

    [Fact]
    public void A_retry_in_the_middle_of_a_cast_begins_afresh()
    {
        using var battle = Fight();
        var scene = battle.Scene;
        RunUntil(scene, E_WAIT_FOR_SELECTION);
        scene.Tap(scene.Units(true).Find(static unit => !unit.hasInvisible())!);
        RunUntil(scene, E_WAIT_ALLY_SPELLS_END);
        scene.IsAvatarSpellSelected = true;
        scene.restart(0);
        var damaged = false;
        Assert.True(game.Host.RunUntil(() =>
        {
            damaged |= scene.Units(true).Concat(scene.Units(false)).Any(static unit => unit.Life < unit.TotalLife);
            return scene.CurrentState == E_DO_ATTACK;
        }, 3000));
        Assert.False(damaged);
        Assert.False(scene.IsAvatarSpellSelected);
        Assert.False(CharacterHitManager.Instance.hasPending());
        scene.AutoMode = true;
        Assert.True(battle.Run(maxFrames: 20_000), $"The battle hangs in {scene.CurrentState}.");
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void A_retry_brings_back_who_has_changed_sides()
    {
        using var battle = Fight(playedByAI: true);
        var scene = battle.Scene;
        RunUntil(scene, E_DO_ATTACK);
        var traitor = scene.Units(false)[1];
        traitor.markNecro(true);
        traitor.die();
        Assert.True(game.Host.RunUntil(() => scene.Units(true).Contains(traitor), 3000));
        scene.restart(0);
        RunUntil(scene, E_WAIT_TURN_BARS);
        Assert.Equal(scene.SelectedAllies, scene.Units(false).Select(static unit => unit.CreatureId));
    }

    [Fact]
    public void Who_went_over_and_came_home_looks_as_before_in_a_retry()
    {
        using var battle = Fight(playedByAI: true);
        var scene = battle.Scene;
        RunUntil(scene, E_DO_ATTACK);
        var traveller = scene.Units(false)[1];
        foreach (var isAway in new[] { true, false })
        {
            traveller.markNecro(true);
            traveller.die();
            Assert.True(game.Host.RunUntil(() => !traveller.IsDead && scene.Units(isAway).Contains(traveller), 3000));
        }
        bool IsMarked() => traveller.Model!.Get<AESceneEffectsController>()!.CheckForEffect("CREATURE_SET_EVIL_LOOK");
        Assert.True(IsMarked());
        scene.restart(0);
        Assert.True(scene.Units(false).Contains(traveller) && !IsMarked());
    }

    /// <summary>The blow that ended the first try would have brought its victim to the other side at the end of the turn.</summary>
    [Fact]
    public void A_retry_forgets_who_would_have_changed_sides()
    {
        using var battle = Fight(playedByAI: true);
        var scene = battle.Scene;
        RunUntil(scene, E_DO_ATTACK);
        var team = scene.Units(false).ToArray();
        foreach (var own in team)
        {
            own.setLife(0);
            own.markNecro(true);
        }
        Assert.True(battle.Run());
        scene.restartCurrentWave();
        RunUntil(scene, E_DO_ATTACK);
        team[1].die();
        RunUntil(scene, E_END_OF_TURN);
        RunUntil(scene, E_DO_ATTACK);
        Assert.Equal(team, scene.Units(false));
    }

    /// <summary>He struck the last blow without knowing whom.</summary>
    [Fact]
    public void Who_was_confused_at_the_end_knows_his_friends_when_it_begins_anew()
    {
        using var battle = Fight();
        var friend = battle.Scene.Units(false)[0];
        friend.addActiveIngredient(TestBattle.Effect("confuse turns:1,prob:1,amount:1"));
        Assert.True(friend.isConfused());
        battle.Scene.restart(0);
        Assert.False(friend.isConfused());
    }

    /// <summary>On a machine that stood still meanwhile he is set aside before he has faded.</summary>
    [Fact]
    public void Whoever_was_fading_when_the_next_wave_came_stays_in_the_next_try()
    {
        using var battle = Fight();
        var team = battle.Scene.mAlliesMgr;
        var friend = team.Units[0];
        friend.die();
        friend.disappear();
        team.changeDead();
        team.RefreshAllies();
        game.Host.RunSeconds(1);
        Assert.True(friend.Model!.ActiveInTree && !friend.IsDead);
    }

    /// <summary>The first try stopped between the event that holds the next wave back and the one that lets it come.</summary>
    [Fact]
    public void A_retry_begins_the_script_of_the_battle_anew()
    {
        using var battle = Fight(playedByAI: true);
        var scene = battle.Scene;
        var tables = new DefinitionTables(static message => Assert.Fail(message));
        tables.Add("", "", """<Definitions><Definition sku="hold" conditions="waveIsNumber:1" actions="waitForNextWave;nextWave"/></Definitions>""");
        scene.BattleEvents.Add(new BattleEvent(tables.GetDefinition("hold")!.As<TBattleEvent>()));
        Assert.True(game.Host.RunUntil(() => scene.WaitForNextWaveInput, 20_000));
        scene.restart(0);
        Assert.False(scene.WaitForNextWaveInput);
        Assert.True(game.Host.RunUntil(() => scene.WaitForNextWaveInput, 20_000), $"The battle stays in {scene.CurrentState}.");
    }

    /// <summary>Otherwise the player could do nothing.</summary>
    [Fact]
    public void Who_is_charmed_by_all_whom_he_sees_can_strike_the_unseen()
    {
        using var battle = Fight();
        var scene = battle.Scene;
        RunUntil(scene, E_WAIT_FOR_SELECTION);
        var (unit, enemies) = (scene.GetThisTurnAttackerCreature()!, scene.Units(true));
        // An enemy may have blinded it.
        unit.removeSpellAbilities();
        enemies[0].addActiveIngredient(TestBattle.Effect("invisible turns:3"));
        scene.Tap(enemies[0]);
        game.Host.RunFrame();
        Assert.Equal(E_WAIT_FOR_SELECTION, scene.CurrentState);
        foreach (var charmer in enemies.Skip(1))
        {
            var charm = TestBattle.Effect("charm turns:3");
            charm.TargetCharacter = charmer;
            unit.addActiveIngredient(charm);
        }
        scene.Tap(enemies[0]);
        RunUntil(scene, E_END_OF_TURN);
        Assert.True(enemies[0].Life < enemies[0].TotalLife);
    }

    /// <summary>Its fall heals its friends, also when the electricity of one of them has felled it.</summary>
    [Fact]
    public void Who_falls_as_a_turn_ends_is_answered()
    {
        using var battle = new HeadlessBattle(game.Host);
        var scene = battle.Scene;
        const string Dummies = "sku:creature_0000,level:10,xHp:1000,xAttack:0.01;sku:creature_0000,level:10,xHp:1000,xAttack:0.01";
        scene.loadLevel("level_0003", "difficulty_level_0006", ["sku:creature_0204,level:10", "sku:creature_0002,level:10"], enemies: Dummies);
        Assert.True(game.Host.RunUntil(() => scene.CurrentState == E_DO_ATTACK && scene.GetThisTurnAttackerCreature()!.CreatureSku == "creature_0002", 30_000));
        var friend = scene.GetThisTurnAttackerCreature()!;
        var falling = scene.Units(false).Find(unit => unit != friend)!;
        friend.addActiveIngredient(SpellIngredientDebuffNegativeElectricField.create(-1, 5000, turns: 1));
        friend.setLife(100);
        Assert.True(game.Host.RunUntil(() => falling.IsDead, 3000));
        RunUntil(scene, E_DO_ATTACK);
        Assert.True(friend.Life > 200);
    }

    [Fact]
    public void The_dead_do_not_act()
    {
        using var battle = Fight(playedByAI: true);
        var scene = battle.Scene;
        Assert.True(game.Host.RunUntil(() => scene.CurrentState == E_DO_ATTACK && !scene.GetThisTurnAttackerCreature()!.IsEnemy, 3000));
        var turns = scene.TurnsTaken;
        var dead = scene.GetThisTurnAttackerCreature()!;
        dead.die();
        Assert.True(game.Host.RunUntil(() => scene.GetThisTurnAttackerCreature() != dead, 3000));
        Assert.Equal(turns, scene.TurnsTaken);
    }

    /// <summary>An avatar begins the turn, and its creature goes on with it or loses it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Spells_cool_once_in_each_turn_of_their_owner(bool isEnemy)
    {
        using var battle = new HeadlessBattle(game.Host);
        var scene = battle.Scene;
        scene.loadLevel("level_0003", "difficulty_level_0006", ["creature_0002", "creature_0106"], enemyAvatar: true);
        Creature[] all = [.. scene.Units(true), .. scene.Units(false)];
        foreach (var unit in all) unit.TotalLife *= 100;
        Assert.True(game.Host.RunUntil(() => scene.CurrentState == E_DO_ATTACK && scene.GetThisTurnAttackerCreature()!.IsEnemy == isEnemy, 3000));
        scene.Turns.First(bar => bar.Character.IsAvatar && bar.Character.IsEnemy == isEnemy).Repeat();
        RunUntil(scene, isEnemy ? E_WAIT_ENEMY_AVATAR_SPELLS_END : E_WAIT_AVATAR_ALLY_SPELLS_END);
        var acting = scene.GetThisTurnAttackerCreature()!;
        foreach (var unit in all) unit.increaseCooldown(9, overflow: true);
        var waits = all.ToDictionary(static unit => unit, static unit => unit.ActiveSpells[1].RemainingTurns);
        acting.addActiveIngredient(TestBattle.Effect("stun turns:1"));
        Assert.True(game.Host.RunUntil(() => scene.GetThisTurnAttackerCreature() is var next && next != null && next != acting
            && scene.CurrentState is not E_DO_ATTACK, 3000));
        var other = scene.GetThisTurnAttackerCreature()!;
        Assert.Equal((waits[acting], waits[other] - 1), (acting.ActiveSpells[1].RemainingTurns, other.ActiveSpells[1].RemainingTurns));
    }

    /// <summary>What lands on somebody in his own turn lasts longer.</summary>
    [Fact]
    public void It_is_nobodys_turn_when_a_wave_begins()
    {
        using var battle = Fight(playedByAI: true);
        var scene = battle.Scene;
        RunUntil(scene, E_DO_ATTACK);
        scene.Units(true).ForEach(static unit => unit.setLife(0));
        Assert.True(game.Host.RunUntil(() => scene.CurrentSceneConfig!.Wave == 1, 3000));
        Assert.Null(scene.GetThisTurnAttackerCreature());
    }

    [Fact]
    public void A_battle_goes_on_however_slow_everybody_is()
    {
        using var battle = Fight(playedByAI: true);
        var scene = battle.Scene;
        RunUntil(scene, E_DO_ATTACK);
        foreach (var unit in (Creature[])[.. scene.Units(true), .. scene.Units(false)])
        {
            unit.TotalLife *= 100;
            unit.addActiveIngredient(TestBattle.Effect("decreaseSpeed amount:1,turns:9"));
        }
        Assert.True(game.Host.RunUntil(() => scene.TurnsTaken == 8, 20_000), $"The battle stays in {scene.CurrentState}.");
    }
}
