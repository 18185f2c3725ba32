using System.Globalization;

namespace Stonewake.Game.Creatures;

public sealed partial class CreatureConfigurationsManager
{
    /// <summary>One element: its looks, and how hard it hits the others.</summary>
    public sealed class SingleElement(DefinitionNode row)
    {
        /// <summary>Factors for the damage to other elements, like "water:0.8;air:1.25".</summary>
        private readonly Dictionary<string, float> counters = row.Get("counters").Split(';', StringSplitOptions.RemoveEmptyEntries)
            .Select(static entry => entry.Split(':')).ToDictionary(static entry => entry[0], static entry => float.Parse(entry[1], CultureInfo.InvariantCulture));

        public string CardIcon { get; } = row.Get("cardIcon");
        public string LifeBarBall { get; } = row.Get("lifeBarBall");
        public string SpellBackground { get; } = row.Get("inGameAllyBackground");
        public Colour LifeBarColor { get; } = UIUtils.hexStrtoColor(row.Get("lifeBarColor"), applyAlpha: false);
        public Colour BarColor { get; } = UIUtils.hexStrtoColor(row.Get("barColor"), applyAlpha: false);
        public Colour PassiveSpellColor { get; } = UIUtils.hexStrtoColor(row.Get("passiveSpellColor"), applyAlpha: false);
        public Colour FlagColor { get; } = UIUtils.hexStrtoColor(row.Get("flagColor"), applyAlpha: false);

        /// <summary>Never below 1.</summary>
        public static float HighestCounter => AllCounters.Max();

        /// <summary>Never above 1.</summary>
        public static float LowestCounter => AllCounters.Min();

        private static IEnumerable<float> AllCounters => Instance.mElements.Data.Values.SelectMany(static element => element.counters.Values).Append(1);

        public float getCounter(string against) => counters.GetValueOrDefault(against, 1);

        public static float getCounter(Creature launcher, Creature receiver)
        {
            var counter = Instance.getElement(launcher.Element)?.getCounter(receiver.Element) ?? 1;
            return counter == 1 || isNeutralByFileName(launcher.CreatureFileName) || isNeutralByFileName(receiver.CreatureFileName) ? 1 : counter;
        }

        /// <summary>Some models belong to no element, whatever their record says.</summary>
        public static bool isNeutralByFileName(string fileName) => (fileName.Contains("Arkenos") || fileName.Contains("Eel")) && !fileName.Contains("_ingame_");
    }
}
