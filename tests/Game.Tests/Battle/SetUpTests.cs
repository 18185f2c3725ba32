namespace Stonewake.Game.Tests.Battle;

/// <summary>How levels describe the units of a battle.</summary>
public sealed class SetUpTests
{
    private readonly TestBattle battle = new();

    [Fact]
    public void A_text_tells_what_an_enemy_is_like()
    {
        var boss = battle.Add("sku:creature_0000,level:10,rank:2,type:boss,xHp:2,xAttack:-1,scale:1.5,turnBarBoost:0.25,immunity:poison&stun,resistance:silence&0.5,damageVariance:bomb&0.5", isEnemy: true);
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
    [InlineData("nobody", 1, 1)]
    public void Short_texts_are_enough(string text, int level, int rank)
    {
        var unit = battle.Add(text, isEnemy: true);
        Assert.Equal((level, rank, text != "nobody"), (unit.Level, unit.Rank, unit.TotalLife > 1));
        Assert.Equal(text == "nobody" ? 1 : 0, battle.Game.Messages.Count);
    }
}
