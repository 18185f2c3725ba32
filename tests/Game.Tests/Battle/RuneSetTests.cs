using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Tests.Battle;

public sealed class RuneSetTests
{
    [Fact]
    public void Every_set_is_felt_in_battle()
    {
        var battle = new TestBattle();
        var runes = RuneManager.Instance;
        for (var i = 0; runes.getTypeAt(i) is { } type; i++)
        {
            string[] ids = [CreatureManager.Instance.addCreature("creature_0000"), CreatureManager.Instance.addCreature("creature_0000")];
            for (var shape = 0; shape < runes.CountShapes; shape++)
            {
                // What one of them adds by itself must not hide a set that does nothing.
                var rune = runes.getRunesByTypeRarityAndShape([type.Sku], ["rune_rarity_0001"], [runes.getShapeAt(shape)!.Sku], [1, 2, 3, 4, 5])
                    .First(rune => rune.MainStatName != type.ComboBonus);
                CreatureManager.Instance.get(ids[1])!.addRuneSku(runes.addRune($"{i * 10 + shape + 1}", rune.Sku, null, isNew: false));
            }
            var (plain, dressed) = (battle.Add(ids[0], isEnemy: false), battle.Add(ids[1], isEnemy: false));
            var stat = Enum.Parse<eStatType>(type.ComboBonus.TrimEnd('%'));
            Assert.True(Total(dressed, stat) > Total(plain, stat), type.ComboBonus);
        }
    }

    private static float Total(Creature unit, eStatType stat) => stat switch
    {
        eStatType.hp => unit.TotalLife,
        eStatType.attack => unit.getTotalAttack(),
        eStatType.defense => unit.getTotalDefense(),
        eStatType.speed => unit.getTotalSpeed(),
        eStatType.criticalChance => unit.getTotalCriticalChance(),
        eStatType.criticalDamage => unit.getTotalCriticalDamage(),
        eStatType.accuracy => unit.getTotalAccuracy(),
        eStatType.resistance => unit.getTotalResistance(),
        eStatType.lifesteal => unit.getTotalLifeStealStat(),
        eStatType.increaseHealing => unit.getTotalIncreaseHealingDealtStat(),
        eStatType.reduceCooldown => unit.getTotalReduceCooldownStat(),
        _ => unit.getTotalImmuneAllStat(),
    };
}
