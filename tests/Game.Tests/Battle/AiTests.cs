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
    private float ShareOf(Predicate<Creature> isChosen)
    {
        var chosen = 0;
        for (var i = 0; i < Tries; i++)
            if (AI.getBestMovement(Caster, battle.Scene) && isChosen(battle.Scene.GetThisTurnTargetCreature()!)) chosen++;
        return (float)chosen / Tries;
    }

    [Fact]
    public void A_second_row_for_the_same_fighters_changes_only_what_it_names()
    {
        var before = AIManager.Instance.Of(AIManager.eWho.E_BOSS);
        var category = DefinitionsManager.SharedInstance.GetCategoryForContentFile("aiVariablesDefinitions")!;
        foreach (var (column, value) in new[] { ("probFinish", "0.11"), ("buffTargetMinRatio", "0.22") })
            DefinitionsManager.SharedInstance.GetDefinitions(category)!.Add(column, DefinitionNode.Of(column, ("target", "boss"), (column, value)));
        GameContentManager.Instance.addFilesToReload(["aiVariablesDefinitions"]);
        GameContentManager.Instance.reloadContent();
        var now = AIManager.Instance.Of(AIManager.eWho.E_BOSS);
        Assert.Equal((before.attackHPThreshold1, 0.11f, 0.22f), (now.attackHPThreshold1, now.probFinish, now.buffTargetMinRatio));
    }

    [Fact]
    public void Heals_are_for_the_hurt()
    {
        foreach (var spell in Caster.ActiveSpells) spell.active();
        Assert.Equal(0, ShareOf(static target => !target.IsEnemy));
        battle.Ally(2).setLife(1);
        Assert.InRange(ShareOf(target => target == battle.Ally(2)), 0.02f, 1);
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
        // Too much to fall at one blow.
        battle.Launch(prey, prey, "shield amount:9000,turns:3");
        prey.setLife(prey.TotalLife * 0.1f);
        Assert.InRange(ShareOf(target => target == prey), least, most);
    }

    /// <summary>Even if a heal is wanted and others are easier to reach.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("shield amount:9000,turns:3", false)]
    [InlineData("avoidDeath turns:3", false)]
    [InlineData("invisible turns:3", false)]
    public void The_AI_strikes_an_enemy_who_would_fall_at_one_blow(string protection, bool falls)
    {
        foreach (var spell in Caster.ActiveSpells) spell.active();
        battle.Ally(2).setLife(1);
        var prey = battle.Enemy(1);
        prey.setLife(20);
        if (protection != "") battle.Launch(prey, prey, protection);
        Assert.Equal(falls, ShareOf(target => target == prey) == 1);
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
