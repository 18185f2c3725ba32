using static Stonewake.Game.Creatures.CreatureData;

namespace Stonewake.Game.Battle.Units;

/// <summary>What a unit's record and runes say about its stats. They hardly change during a battle, so each is asked once.</summary>
internal sealed class RecordStats
{
    private readonly (float Value, float Runes, float RunePercentage)[] stats = new (float, float, float)[(int)eStatType.unknown];

    public RecordStats(CreatureData record)
    {
        for (var stat = eStatType.hp; stat < eStatType.unknown; stat++)
            stats[(int)stat] = (record.getStat(stat), record.getStatIncrement(stat, false), record.getStatIncrement(stat, true));
    }

    public (float Value, float Runes, float RunePercentage) this[eStatType stat] => stats[(int)stat];
}
