namespace Stonewake.Game.Tests.Battle;

/// <summary>Whom the AI aims at, in many tries.</summary>
public sealed class AiTests
{
    private const int Tries = 400;
    private const string Weak = "sku:creature_0000,level:10", Healer = "sku:creature_0108,level:10";

    private readonly TestBattle battle = new(Healer, Weak, Weak);

    private Creature Caster => battle.Ally();

    public AiTests()
    {
        for (var i = 0; i < 3; i++) battle.Add(Weak, isEnemy: true);
    }

    /// <summary>How often each enemy or friend is chosen, as a share of all tries.</summary>
    private float ShareOf(Predicate<Creature> isChosen, Creature? caster = null)
    {
        var chosen = 0;
        for (var i = 0; i < Tries; i++)
            if (AI.getBestMovement(caster ?? Caster, battle.Scene) && isChosen(battle.Scene.GetThisTurnTargetCreature()!)) chosen++;
        return (float)chosen / Tries;
    }

    [Fact]
    public void A_second_row_for_the_same_fighters_changes_only_what_it_names()
    {
        var before = AIManager.Instance.Of(AIManager.eWho.E_BOSS);
        var category = DefinitionsManager.SharedInstance.GetCategoryForContentFile("aiVariablesDefinitions")!;
        foreach (var (column, value) in new[] { ("healTargetMinRatio", "0.11"), ("buffTargetMinRatio", "0.22") })
            DefinitionsManager.SharedInstance.GetDefinitions(category)!.Add(column, DefinitionNode.Of(column, ("target", "boss"), (column, value)));
        GameContentManager.Instance.addFilesToReload(["aiVariablesDefinitions"]);
        GameContentManager.Instance.reloadContent();
        var now = AIManager.Instance.Of(AIManager.eWho.E_BOSS);
        Assert.Equal((before.attackHPThreshold1, 0.11f, 0.22f), (now.attackHPThreshold1, now.healTargetMinRatio, now.buffTargetMinRatio));
    }

    [Fact]
    public void Heals_are_for_the_hurt()
    {
        foreach (var spell in Caster.ActiveSpells) spell.active();
        Assert.Equal(0, ShareOf(static target => !target.IsEnemy));
        battle.Ally(2).setLife(1);
        // Mostly the last spell that makes sense, also where the first one would fell somebody.
        battle.Enemy(1).setLife(1);
        Assert.InRange(ShareOf(target => target == battle.Ally(2)), 0.84f, 0.96f);
        Assert.Equal(0, ShareOf(target => target == battle.Ally(1)));
    }

    [Theory]
    [InlineData("", 0.7f, 0.9f)]
    [InlineData("invisible turns:3", 0, 0)]
    [InlineData("avoidDeath turns:3", 0.9f, 1)]
    [InlineData("invincible turns:3", 0.01f, 0.15f)]
    public void Attacks_are_for_the_nearly_dead_who_can_be_struck(string effect, float least, float most)
    {
        var prey = battle.Enemy(1);
        if (effect != "") battle.Launch(prey, prey, effect);
        prey.setLife(prey.TotalLife * 0.1f);
        Assert.InRange(ShareOf(target => target == prey), least, most);
    }

    /// <summary>Be it that nobody else can be hurt.</summary>
    [Fact]
    public void Who_hides_is_not_struck_while_somebody_can_be_seen()
    {
        var hidden = battle.Enemy(1);
        battle.Launch(hidden, hidden, "invisible turns:3");
        foreach (var seen in new[] { battle.Enemy(0), battle.Enemy(2) }) battle.Launch(seen, seen, "invincible turns:3");
        Assert.Equal(0, ShareOf(target => target == hidden));
    }

    /// <summary>Hidden friends are no reason for a spell of the player's side, but for one of the enemies'.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0.9f)]
    public void Only_enemies_heal_a_friend_who_hides(bool isEnemy, float share)
    {
        var healer = battle.Add(Healer, isEnemy);
        foreach (var spell in healer.ActiveSpells) spell.active();
        var hidden = battle.Add(Weak, isEnemy);
        battle.Launch(hidden, hidden, "invisible turns:3");
        hidden.setLife(1);
        Assert.Equal(share, ShareOf(target => target == hidden, healer), 0.06f);
    }

    [Fact]
    public void The_taunted_sees_nobody_else()
    {
        battle.Launch(battle.Enemy(2), Caster, "taunt@one_enemy turns:2");
        Assert.Equal(1, ShareOf(target => target == battle.Enemy(2)));
    }

    [Fact]
    public void Content_changes_the_care_of_a_kind_of_fighter()
    {
        var tables = new DefinitionTables(message => Assert.Fail(message));
        tables.Add("", "",
            """<Definitions><Definition sku="a" target="boss" buffTargetMinRatio="0.1" attackHPThreshold1="0.2" attackHPThreshold3="0.6" healThresholdPercentage3="0.7"/></Definitions>""");
        var values = tables.GetDefinition("a")!.As<AIProbabilitiesInstance>();
        Assert.Equal((0.1f, 0.5f), (values.buffTargetMinRatio, values.debuffTargetMinRatio));
        Assert.Equal([0.2f, 0.5f, 1], values.attackHPThresholds);
        Assert.Equal([0.25f, 0.5f, 0.7f], values.healThresholdPercentages);
    }
}
