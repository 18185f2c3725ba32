using System.Globalization;

namespace Stonewake.Game.Battle.Scenes;

/// <summary>The chances of battle effects come from a fixed table, which every effect and every unit reads from a place of its own.</summary>
public sealed class RandomCombatGenerator
{
    private readonly float[] values;

    public RandomCombatGenerator()
    {
        var text = World.Current.Assets.LoadText("random") ?? "";
        values = Array.ConvertAll(text.Split('\n'), line => float.TryParse(line, CultureInfo.InvariantCulture, out var value) ? value : 0);
    }

    public static RandomCombatGenerator getThis() => SingletonManager.Get<RandomCombatGenerator>();

    public static BattleRandom GetBattleRandom() => new(getThis().values);

    /// <summary>A free draw, both ends included.</summary>
    public static float Range(float min, float max) => World.Current.Random.Range(min, max);

    /// <summary>A place in the table.</summary>
    public sealed class BattleRandom(float[] values)
    {
        private int index = World.Current.Random.Range(0, values.Length);

        public float Get()
        {
            index = (index + 1) % values.Length;
            return values[index];
        }
    }
}
