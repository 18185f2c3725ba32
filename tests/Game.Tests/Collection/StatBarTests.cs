using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Collection.IStatBarType;

namespace Stonewake.Game.Tests.Collection;

public sealed class StatBarTests
{
    private readonly TestGame game = new();
    private readonly SceneObject root = new("Board", rect: true);
    private readonly CreatureData creature = CreatureManager.Instance.get(CreatureManager.Instance.addCreature("creature_0000"))!;

    private static string Text(StatBar bar, string part) => bar.Owner.FindBelow(part)!.Get<TextView>()!.Text;
    private static string Number(double value) => Math.Round(value).ToString(CultureInfo.InvariantCulture);

    private void Wear(string mainStat, int count)
    {
        string[] shapes = [.. Enumerable.Range(0, RuneManager.Instance.CountShapes)
            .SelectMany(static i => new[] { i, i })
            .Select(static i => RuneManager.Instance.getShapeAt(i)!.Sku)];
        for (var i = 0; i < count; i++)
            creature.addRuneSku(RuneManager.Instance.addRune("r" + i,
                RuneManager.Instance.getRunesByTypeRarityAndShape(["rune_type_0001"], ["rune_rarity_0003"], [shapes[i]], [3])
                    .First(rune => mainStat == "" || rune.MainStatName == mainStat).Sku,
                null, isNew: false));
    }

    [Fact]
    public void What_runes_add_stands_behind_the_value()
    {
        Wear("attack%", 1);
        var share = RuneManager.Instance.getRune("r0")!.getMainStatValue("attack%");
        Assert.True(share > 0);
        var bar = StatBar.create(new StatBarTypeAttack(eStatBarType.E_SINGLE), root.Node);
        float plain;
        for (creature.Level = 1; ; creature.Level++)
        {
            plain = creature.getStat(CreatureData.eStatType.attack);
            bar.setValue(true, creature, eIncrementType.E_RUNE_AS_INCREMENT);
            var total = Math.Round(plain * (1 + share / 100));
            Assert.Equal($"{Number(total)}<color=leaf.light> ({Number(total - Math.Round(plain))})</color>", Text(bar, "Value"));
            if (creature.IsMaxLevel) break;
        }
        bar.setValue(true, creature, eIncrementType.E_NONE);
        Assert.Equal((Number(plain), "Attack"), (Text(bar, "Value"), Text(bar, "StatName")));
    }

    [Fact]
    public void Looking_ahead_changes_nothing()
    {
        var bar = StatBar.create(new StatBarTypeLife(eStatBarType.E_SINGLE_2), root.Node);
        bar.setValue(true, creature, eIncrementType.E_MAX_LEVEL);
        Assert.Equal((1, 1), (creature.Level, creature.Rank));
        creature.Level = creature.MaxLevel;
        Assert.Equal(Number(creature.getStat(CreatureData.eStatType.hp)), Text(bar, "Value"));
        creature.rankUp();
        Assert.Equal(Number(creature.getStat(CreatureData.eStatType.hp)), Text(bar, "Value2"));
    }

    [Fact]
    public void The_better_of_two_stands_out()
    {
        var panel = root.Node.Make<CreatureStatsPanel>("UI/Prefabs/Panels/CreatureStatsPanel");
        panel.setUp(new StatBarTypeLife(eStatBarType.E_DOUBLE));
        panel.setValues(creature.ID, true, eIncrementType.E_NONE);
        var stronger = CreatureManager.Instance.get(CreatureManager.Instance.addCreature("creature_0000"))!;
        stronger.Level = 10;
        panel.setValues(stronger.ID, false, eIncrementType.E_NONE);
        var bar = panel.Owner.GetBelow<StatBar>()!;
        Assert.Equal((false, true), (Text(bar, "Value").Contains("color"), Text(bar, "2ndValue").Contains("color")));
        panel.setValues(creature.ID, false, eIncrementType.E_NONE);
        Assert.Equal(Text(bar, "Value"), Text(bar, "2ndValue"));
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void A_bonus_needs_a_whole_set(int runes, bool shown)
    {
        Wear("", runes);
        var bar = StatBar.create(new StatBarTypeFirstBonus(eStatBarType.E_SINGLE), root.Node);
        bar.setValue(true, creature, eIncrementType.E_NONE);
        Assert.Equal(shown, UIUtils.getAlpha(bar.Owner) > 0);
        if (shown) Assert.Contains(Number(RuneManager.Instance.getType("rune_type_0001")!.ComboBonusValue), Text(bar, "Value"));
        Assert.Empty(game.Messages);
    }
}
