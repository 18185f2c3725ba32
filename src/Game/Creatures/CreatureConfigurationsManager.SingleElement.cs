using System.Globalization;

namespace Stonewake.Game.Creatures;

public sealed partial class CreatureConfigurationsManager
{
    /// <param name="Counters">Factors for the damage to other elements, like "water:0.8;air:1.25".</param>
    [Table("elementsDefinitions")]
    public sealed record ElementRow(
        string Name, bool Enabled, [Separated(';')] IReadOnlyList<string> Counters,
        string CardIcon = "", string LifeBarBall = "", [Column("inGameAllyBackground")] string SpellBackground = "",
        string LifeBarColor = "", string BarColor = "", string PassiveSpellColor = "", string FlagColor = "");

    /// <summary>One element: its looks, and how hard it hits the others.</summary>
    public sealed class SingleElement(ElementRow row)
    {
        private readonly Dictionary<string, float> counters = row.Counters.Select(static entry => entry.Split(':'))
            .ToDictionary(static entry => entry[0], static entry => float.Parse(entry[1], CultureInfo.InvariantCulture));

        public string CardIcon { get; } = row.CardIcon;
        public string LifeBarBall { get; } = row.LifeBarBall;
        public string SpellBackground { get; } = row.SpellBackground;
        public Colour LifeBarColor { get; } = UIUtils.hexStrtoColor(row.LifeBarColor, applyAlpha: false);
        public Colour BarColor { get; } = UIUtils.hexStrtoColor(row.BarColor, applyAlpha: false);
        public Colour PassiveSpellColor { get; } = UIUtils.hexStrtoColor(row.PassiveSpellColor, applyAlpha: false);
        public Colour FlagColor { get; } = UIUtils.hexStrtoColor(row.FlagColor, applyAlpha: false);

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
