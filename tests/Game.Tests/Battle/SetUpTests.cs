namespace Stonewake.Game.Tests.Battle;

/// <summary>How levels describe the units of a battle.</summary>
public sealed class SetUpTests
{
    private readonly TestBattle battle = new();

    [Fact]
    public void A_text_tells_what_an_enemy_is_like()
    {
        var boss =
            battle.Add(
                "sku:creature_0000,level:10,rank:2,type:boss,xHp:2,xAttack:-1,scale:1.5,turnBarBoost:0.25,immunity:poison&stun,resistance:silence&0.5,damageVariance:bomb&0.5",
                isEnemy: true);
        Assert.Equal((true, false, 10, 2, 0.25f), (boss.IsBoss, boss.IsMiniBoss, boss.Level, boss.Rank, boss.TurnBarBoost));
        var plain = battle.Add("sku:creature_0000,level:10,rank:2", isEnemy: true);
        Assert.Equal((2 * plain.TotalLife, plain.getTotalAttack()), (boss.TotalLife, boss.getTotalAttack()));
        Assert.True(boss.hasImmune("poison") && boss.hasImmune("stun") && !boss.hasImmune("fear"));
    }

    /// <summary>The texts of levels have many hands; none of them may stop a battle.</summary>
    [Theory]
    [InlineData("creature_0000", 1, 1)]
    [InlineData("sku:creature_0000", 1, 1)]
    [InlineData("sku:creature_0000,level:4", 4, 1)]
    [InlineData("sku:creature_0000,level:x", 1, 1, 1)]
    [InlineData("sku:creature_0000,level:4,xHp:0.8x", 4, 1, 1)]
    public void Short_texts_are_enough(string text, int level, int rank, int errors = 0)
    {
        var unit = battle.Add(text, isEnemy: true);
        Assert.Equal((level, rank, true, errors), (unit.Level, unit.Rank, unit.TotalLife > 1, battle.Game.Messages.Count));
    }

    [Theory]
    [InlineData("nobody")]
    [InlineData("sku:nobody,level:4")]
    [InlineData("level:4,rank:1")]
    [InlineData("sku:creature_0000,level:")]
    public void An_unknown_creature_is_left_out_of_its_wave(string text)
    {
        battle.Scene.mEnemiesMgr.createEnemies(2, text + ";sku:creature_0000,level:4");
        Assert.Single(battle.Scene.Enemies);
    }

    /// <summary>An event may begin while the player looks at the result of a battle and fights there again.</summary>
    [Fact]
    public void The_same_place_again_is_as_the_content_has_it_now()
    {
        void Enter() => battle.Scene.loadLevel("level_0001", "difficulty_level_0000", ["creature_0002"]);
        Enter();
        TestGame.Change("difficultyLevelsDefinitions", ("difficulty_level_0000", "rewards", "victory[sc:7]"));
        TestGame.Change("wavesDefinitions", (battle.Scene.CurrentSceneConfig!.WaveRecord!.Sku, "enemies", "sku:creature_0000,level:4"));
        Enter();
        Assert.Equal(("victory[sc:7]", "creature_0000"), (battle.Scene.Rewards, battle.Enemy().CreatureSku));
    }
}
