using Stonewake.Rules.Creatures;
using static Stonewake.Game.Battle.Spells.Spell;

namespace Stonewake.Game.Tests.Battle;

/// <summary>Standing effects on a battle: how strong they are, and when they cast.</summary>
public sealed class AuraTests
{
    private readonly TestBattle battle = new("sku:creature_0000,level:10", "sku:creature_0106,level:10", "sku:creature_0000,level:10");
    private readonly Creature holder;

    public AuraTests() => holder = battle.Ally();

    private Aura Make(string attributes)
    {
        var tables = new DefinitionTables(static message => Assert.Fail(message));
        tables.Add("auras", "auras", $"<Definitions><Definition sku=\"aura\" spellup=\"aura_upgrade_percentage\" {attributes}/></Definitions>");
        var aura = new Aura(tables.GetDefinition("auras", "aura")!.As<AuraRow>()).Clone();
        aura.Holder = holder;
        aura.Configure(0);
        SceneAurasManager.Instance.RegisterAura(aura, holder);
        return aura;
    }

    /// <summary>A raise of a tenth for each creature that counts. creature_0000 is furry, creature_0106 is not.</summary>
    [Theory]
    [InlineData("", 1)]
    [InlineData("0:taggedAllies:furry", 2)]
    [InlineData("0:taggedAllies:furry;0:buffedAllies", 3)]    // nobody counts twice
    [InlineData("0:debuffedEnemies", 0)]
    [InlineData("0:deadAllies", 0)]
    [InlineData("1:debuffedEnemies", 1)]                      // for another effect
    public void An_aura_grows_with_those_it_counts(string multipliers, int times)
    {
        battle.Add("sku:creature_0000,level:10", isEnemy: true);
        battle.Ally(0).addActiveIngredient(TestBattle.Effect("regen amount:0.1,turns:3"));
        battle.Ally(1).addActiveIngredient(TestBattle.Effect("regen amount:0.1,turns:3"));
        var before = holder.getTotalAttack();
        Make($"refSku0=\"increaseAttack\" type0=\"ingredient\" target0=\"all_allies\" params0=\"percentage:0.1,turns:1\" multipliers0=\"{multipliers}\"");
        SceneAurasManager.Instance.UpdateAmounts(battle.Scene);
        Assert.Equal(before * (1 + 0.1f * times), holder.getTotalAttack(), 0.1f);
    }

    /// <summary>Two beginnings of a wave, and one of the next.</summary>
    [Theory]
    [InlineData("always", "self", 1, 1, 1)]
    [InlineData("once_per_wave", "self", 1, 0, 1)]
    [InlineData("once_per_battle", "self", 1, 0, 0)]
    [InlineData("always", "all_allies_with_tag:burrower", 1, 1, 1)]
    [InlineData("always", "all_allies_minus_self", 0, 0, 0)]
    public void An_aura_casts_when_its_time_has_come(string activation, string target, int first, int second, int next)
    {
        var aura =
            Make(
                $"refSku0=\"creature_spell_1063\" type0=\"spell\" activation0=\"{activation}\" target0=\"{target}\" params0=\"amount:2;amount:0.05,turns:2\" launchCondition0=\"beginningOfWave\" prob0=\"\"");
        Assert.Equal(0, Casts(aura, eLaunchCondition.AFTER_TURN_STARTS));
        Assert.Equal((first, second), (Casts(aura, eLaunchCondition.BEGINNING_OF_WAVE), Casts(aura, eLaunchCondition.BEGINNING_OF_WAVE)));
        aura.NextWave(battle.Scene.Allies, battle.Scene.Enemies);
        Assert.Equal(next, Casts(aura, eLaunchCondition.BEGINNING_OF_WAVE));
    }

    private int Casts(Aura aura, eLaunchCondition happened)
    {
        var hits = CharacterHitManager.Instance;
        aura.ExecuteAuras(happened, holder, null);
        var casts = hits.hasPending() ? 1 : 0;
        battle.Settle();
        return casts;
    }

    [Fact]
    public void An_aura_changes_sides_with_its_holder()
    {
        var (foe, auras) = (battle.Add("sku:creature_0106,level:10", isEnemy: true), SceneAurasManager.Instance);
        Make("refSku0=\"creature_spell_1063\" type0=\"spell\" target0=\"all_allies\" params0=\"amount:2;amount:0.05,turns:2\" launchCondition0=\"beginningOfWave\"");
        holder.IsEnemy = true;
        auras.Follow(holder);
        auras.ExecuteAuras(eLaunchCondition.BEGINNING_OF_WAVE, battle.Ally(1), null);
        Assert.False(CharacterHitManager.Instance.hasPending());
        auras.ExecuteAuras(eLaunchCondition.BEGINNING_OF_WAVE, foe, null);
        Assert.True(CharacterHitManager.Instance.hasPending());
    }

    /// <summary>A star more from the second on.</summary>
    [Theory]
    [InlineData(1, 0.08f)]
    [InlineData(2, 0.09f)]
    [InlineData(5, 0.12f)]
    public void Heroic_stars_strengthen_an_aura(int stars, float raise)
    {
        var aura = battle.Add("sku:creature_0002,level:1", isEnemy: false).getAura()!.Clone();
        aura.Configure(stars);
        Assert.Equal(raise, aura.GetIdxAsIngredientConfigured(0)!.Percentage, 1e-5f);
    }

    [Fact]
    public void An_aura_tells_whom_it_reaches() => Assert.Equal(["creature_0000", "creature_0001"],
        Make("refSku0=\"increaseAttack\" type0=\"ingredient\" target0=\"all_allies_with_tag:burrower\" params0=\"percentage:0.1,turns:1\"")
            .GetAffectedCreaturesByIds("creature_0106", ["creature_0000", "creature_0106", "creature_0001", "unknown"], includeSelfTargetForSpells: false));

    /// <summary>Of every aura that a creature of the content holds, each of a team of holders adds something, but less than the one before.</summary>
    [Fact]
    public void Each_further_holder_adds_less()
    {
        var foe = battle.Add("sku:creature_0000,level:10", isEnemy: true);
        foreach (var sku in CreatureManager.Instance.Skus.ToList())
        {
            SceneAurasManager.Instance.Clear();
            Creature[] holders = [.. Enumerable.Range(0, 4).Select(_ => battle.Add($"sku:{sku},level:1", isEnemy: false))];
            SceneAurasManager.Instance.Clear();
            if (holders[0].getAura()?.GetIdxAsIngredientConfigured(0) is { } gift)
            {
                var strengths = holders.Select(one =>
                {
                    SceneAurasManager.Instance.RegisterAura(one.getAura()!, one);
                    var receiver = gift.Team == ISpellIngredient.eTeam.E_RIVAL ? foe : holder;
                    return Math.Abs(SceneAurasManager.Instance.GetAmountForIngredient(gift.Type, receiver)
                        + SceneAurasManager.Instance.GetPercentageForIngredient(gift.Type, receiver));
                }).ToList();
                var added = strengths.Select((sum, i) => i == 0 ? sum : sum - strengths[i - 1]).ToList();
                Assert.True(strengths[0] == 0 || added.Zip(added.Skip(1)).All(static pair => pair.Second > 0 && pair.Second < pair.First),
                    $"{sku} {gift.Type}: {string.Join(", ", strengths)}");
            }
            foreach (var one in holders)
            {
                battle.Scene.mAlliesMgr.Leave(one);
                one.Owner.DestroyNow();
            }
        }
    }
}
