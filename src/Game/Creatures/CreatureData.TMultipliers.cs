using System.Globalization;

namespace Stonewake.Game.Creatures;

public sealed partial class CreatureData
{
    /// <summary>What a battle makes of a creature's stats. Never changed, so records may share one.</summary>
    public sealed record TMultipliers(
        float HP = 1, float Attack = 1, float Defense = 1, float Speed = 1, float CriticalChance = 1,
        float CriticalDamage = 1, float Accuracy = 1, float Resistance = 1, float Lifesteal = 1)
    {
        /// <summary>From pieces like "xHp:1.5". Others are for somebody else, and a value below 0 counts for nothing.</summary>
        /// <param name="report">Hears of a piece whose value is not a number. It counts for nothing, too.</param>
        public static TMultipliers Parse(IEnumerable<string> pieces, Action<string> report)
        {
            var made = new TMultipliers();
            foreach (var piece in pieces)
            {
                if (piece.Split(':') is not [['x', ..] key, var text]) continue;
                var isNumber = float.TryParse(text, CultureInfo.InvariantCulture, out var value);
                if (!isNumber) report(piece);
                if (!isNumber || value < 0) continue;
                made = key switch
                {
                    "xHp" => made with { HP = value },
                    "xAttack" => made with { Attack = value },
                    "xDefense" => made with { Defense = value },
                    "xSpeed" => made with { Speed = value },
                    "xCriticalChance" => made with { CriticalChance = value },
                    "xCriticalDamage" => made with { CriticalDamage = value },
                    "xAccuracy" => made with { Accuracy = value },
                    "xResistance" => made with { Resistance = value },
                    "xLifesteal" => made with { Lifesteal = value },
                    _ => made
                };
            }
            return made;
        }
    }
}
