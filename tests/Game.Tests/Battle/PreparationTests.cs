namespace Stonewake.Game.Tests.Battle;

/// <summary>What a caster makes of an effect for each target, before any hit lands.</summary>
public sealed class PreparationTests
{
    private readonly TestBattle battle = new("sku:creature_0000,level:10", "sku:creature_0106,level:10", "sku:creature_0330,level:10");
    private readonly ReceiverQueue queue = new();
    private readonly Creature caster;

    public PreparationTests() => caster = battle.Ally();

    /// <summary>The lives of the caster and of two friends before and after, in percent.</summary>
    [Theory]
    [InlineData("duplicateHP", "40,90,60", "90,90,90")]
    [InlineData("balanceHPAllies", "30,100,50", "60,60,60")]
    [InlineData("exchangeHP", "30,80", "80,30")]
    [InlineData("exchangeHP", "30,80,50", "30,80,50")]        // nobody can trade with two
    public void Lives_are_shared(string effect, string before, string after)
    {
        var units = before.Split(',').Select((share, i) =>
        {
            battle.Ally(i).setLife(battle.Ally(i).TotalLife * int.Parse(share) / 100);
            return battle.Ally(i);
        }).ToList();
        var friends = units[1..];
        var spell = TestBattle.Effect(effect);
        _ = effect switch
        {
            "duplicateHP" => caster.prepareCastDuplicateHP(friends, spell, queue),
            "balanceHPAllies" => caster.prepareCastBalanceHP(friends, spell, queue),
            _ => caster.prepareCastExchangeHP(friends, spell, queue),
        };
        foreach (var receiver in queue.Of(caster)) receiver.execute();
        Assert.Equal(after, string.Join(',', units.Select(static unit => MathF.Round(unit.Life / unit.TotalLife * 100))));
    }

    /// <summary>Half the life goes, but never below the second amount.</summary>
    [Theory]
    [InlineData(0.8f, -0.5f)]
    [InlineData(0.3f, -0.1f)]
    public void A_sacrifice_leaves_something(float share, float taken)
    {
        var whole = caster.TotalLife;
        caster.setLife(share * whole);
        caster.prepareCastSacrifice([caster], TestBattle.Effect(FormattableString.Invariant($"sacrifice amount:0.5,amount2:{whole * 0.2f}")), queue);
        Assert.Equal(taken * whole, Assert.Single(queue.Of(caster)).Ingredient!.Amount, 1f);
    }

    /// <summary>Bosses are never stunned. Others may be, unless the caster is blinded.</summary>
    [Theory]
    [InlineData("sku:creature_0000,level:10,type:boss", "stun turns:2", false, false, "")]
    [InlineData("sku:creature_0000,level:10,type:boss", "poison amount:0.1,turns:2", false, true, "poison")]
    [InlineData("sku:creature_0000,level:10", "stun turns:2", false, true, "stun")]
    [InlineData("sku:creature_0000,level:10", "stun turns:2", true, true, "")]
    public void Harm_can_be_resisted_or_miss(string enemy, string effect, bool blinded, bool queued, string held)
    {
        var target = battle.Add(enemy, isEnemy: true);
        var spell = TestBattle.Effect(effect);
        caster.prepareCastGenericDebuff([target], spell, queue, "", blinded, needsTargetCharacter: false, cleanPreviousActions: false);
        var receiver = Assert.Single(queue.Of(caster));
        Assert.Equal(queued, receiver is ReceiverBuffDebuff);
        receiver.execute();
        Assert.Equal(held, string.Join(',', target.Effects.Select(static one => one.Name)));
    }
}
