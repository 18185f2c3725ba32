/*
 * Rewrites the enemies in the wave files of a folder so that battles become harder or easier by
 * given factors. Strengthen finds the waves by their battle's sku and hands each enemy to Write,
 * which picks the stars and level that best show the new strength. It then divides the multipliers
 * by what that look already brings, so that the strength in battle comes only from the factor. The
 * definition and rank tables are read once, when the object is made.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Rules.Creatures;

namespace Stonewake.Weeks;

/// <summary>Writes the strength of enemies into the tables of waves, as stars and levels that show it.</summary>
internal sealed partial class Enemies(string folder)
{
    /// <summary>How strong somebody is beside a creature with the same stars and level. All else must be seen.</summary>
    private const double Usual = 0.85, MiniBoss = 1.15, Boss = 1.35, Gentle = 0.94;

    private readonly DefinitionTables tables = DefinitionTables.ReadFolder(folder);
    private readonly RankTable ranks = RankTable.Read(DefinitionTables.ReadFolder(folder), Console.Error.WriteLine);

    /// <param name="strengths">By the battle's sku, as a factor on life and force together.</param>
    public void Strengthen(IReadOnlyDictionary<string, double> strengths)
    {
        // Works on what the files hold now, so the same strengths given twice count twice. Life
        // and force each get the square root: 1.44 makes both 1.2 times as large. Waves without an
        // entry stay as they are, and an unchanged file is not written.
        foreach (var file in Directory.GetFiles(folder, "*avesDefinitions*.xml"))
        {
            var text = File.ReadAllText(file);
            var changed = Wave().Replace(text, wave => strengths.TryGetValue(wave.Groups[2].Value, out var strength)
                ? wave.Groups[1].Value + string.Join(';', wave.Groups[3].Value.Split(';').Select(enemy => Write(enemy, Math.Sqrt(strength)))) : wave.Value);
            if (changed != text) File.WriteAllText(file, changed);
        }
    }

    private string Write(string enemy, double factor)
    {
        var parts = Parts(enemy);
        // Without stars or a force multiplier there is nothing to convert, and the enemy stays as
        // written.
        if (!parts.TryGetValue("rank", out var stars) || !parts.ContainsKey("xAttack")) return enemy;
        var (rank, level) = (Whole(stars), Whole(parts["level"]));
        var usual = parts.GetValueOrDefault("type") switch { "boss" => Boss, "miniBoss" => MiniBoss, _ => Usual };
        var strength = Math.Sqrt(Number(parts, "xHp") * Number(parts, "xAttack")) * factor;
        // Who looks stronger than he is, as in the first evenings, goes on doing so.
        var written = Math.Sqrt(Number(parts, "xHp") * Number(parts, "xAttack"));
        // With the usual 0.85 the border is 0.799. An enemy written at 0.6 is measured against
        // 0.6, so its look changes only by the factor and it stays weaker than it seems.
        if (written < Gentle * usual) usual = written;
        var natural = tables.GetDefinition(parts["sku"])?.GetAsInt("rank") ?? 1;
        // Tries the looks from the creature's own stars upwards. The distance is a logarithm, so
        // twice too strong is as far off as half; rounding it makes near equals tie, and then
        // fewer stars win, and after them the lower level.
        var look = (from shownRank in Enumerable.Range(natural, Math.Max(1, RankTable.INFINITE_RANK_MIN - natural))
                    from shownLevel in Enumerable.Range(1, ranks.getRank(shownRank)!.MaxLevelByRank)
                    let worth = Math.Sqrt(Worth(GrowingStat.Hp, shownRank, shownLevel) * Worth(GrowingStat.Attack, shownRank, shownLevel))
                    orderby Math.Round(Math.Abs(Math.Log(strength / usual / worth)), 2), shownRank
                    select (Rank: shownRank, Level: shownLevel)).First();
        (parts["rank"], parts["level"]) = (Text(look.Rank), Text(look.Level));
        // With factor 1.2 and a look worth 1.5 times the old one, 1 becomes 0.8, and 0.8 * 1.5 is
        // 1.2 again. Defence gets no factor: it is only kept where it was.
        parts["xAttack"] = Text(Number(parts, "xAttack") * factor / Worth(GrowingStat.Attack, look.Rank, look.Level));
        parts["xHp"] = Text(Number(parts, "xHp") * factor / Worth(GrowingStat.Hp, look.Rank, look.Level));
        parts["xDefense"] = Text(Number(parts, "xDefense") / Worth(GrowingStat.Defense, look.Rank, look.Level));
        return string.Join(',', parts.Select(static part => $"{part.Key}:{part.Value}"));

        // Measured from the old stars and level, which rank and level still hold after the parts
        // were overwritten.
        double Worth(GrowingStat stat, int toRank, int toLevel) => Factor(stat, toRank, toLevel) / Factor(stat, rank, level);
    }

    private double Factor(GrowingStat stat, int rank, int level) => ranks.RankFactor(stat, 1, rank) * ranks.LevelFactor(stat, rank, level);

    public static IEnumerable<string> Skus(string enemies) =>
        enemies.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static enemy => Parts(enemy)["sku"]);

    /// <summary>
    /// Each part must be a name and a value with a colon between them, and no name may come twice;
    /// anything else throws.
    /// </summary>
    private static Dictionary<string, string> Parts(string enemy) =>
        enemy.Split(',').Select(static part => part.Split(':')).ToDictionary(static part => part[0], static part => part[1]);

    /// <summary>
    /// A multiplier that is not written counts as 1.
    /// </summary>
    private static double Number(Dictionary<string, string> parts, string name) =>
        parts.TryGetValue(name, out var text) ? double.Parse(text, CultureInfo.InvariantCulture) : 1;

    private static int Whole(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    private static string Text(double number) => number.ToString("0.##", CultureInfo.InvariantCulture);

    /// <summary>
    /// The groups are the text up to the list, the battle's sku and the list itself. It matches
    /// only where difficultyLevel stands before enemies in the same tag.
    /// </summary>
    [GeneratedRegex("""(difficultyLevel="(\w+)"[^>]* enemies=")([^"]*)""")]
    private static partial Regex Wave();
}
