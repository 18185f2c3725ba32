using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>Finds how much stronger the enemies of a battle could be, so that the player's team wins as often as it should.</summary>
internal sealed partial class Trials(PlayedGame game)
{
    private const int Tries = 36;
    private const double FirstStep = 0.6, Certain = 3;

    /// <summary>The team has changed little since the last battle that was tried.</summary>
    private double usual;

    /// <returns>As the logarithm of a factor on life and force together.</returns>
    public double Try(Schedule.Stop stop) =>
        Try(stop.Level, stop.Battle, Schedule.Chance, usual) is var strength && !double.IsNaN(strength) ? usual = strength : strength;

    /// <param name="chance">The share of tries that he should win.</param>
    /// <param name="strength">Where to begin.</param>
    public double Try(DungeonContent.TLevel level, string battle, double chance, double strength = 0)
    {
        var content = DungeonContent.Of(battle)!;
        var region = content.getRegionWithLevel(level.Sku);
        List<string> team = Team.ForBattle(content.getDifficultyLevel(battle)!.Allies, creature => region?.Filter?.isValid(creature) != false)
            .ConvertAll(static creature => creature.ID);
        if (team.Count == 0) return double.NaN;
        var written = Enemies(battle);
        var late = new List<double>();
        for (var tried = 0; tried < Tries; tried++)
        {
            Show(battle, written, strength);
            using var fight = game.BeginBattle();
            fight.Scene.loadLevel(level.Sku, battle, team, enemyAvatar: false, new SceneSimulationData(1));
            var won = fight.Run() && fight.End!.Value.Victory;
            strength = Math.Clamp(strength + FirstStep / (1 + tried / 4.0) * ((won ? 1 : 0) - chance), -Certain, Certain);
            if (tried >= Tries / 2) late.Add(strength);
        }
        Show(battle, written, 0);
        return late.Average();
    }

    public static string[] Enemies(string battle) => [.. DungeonContent.Of(battle)!.getWaves(battle).Select(static wave => wave.Enemies)];

    /// <summary>Until the program starts again.</summary>
    public static void Show(string battle, string[] written, double strength)
    {
        foreach (var (wave, enemies) in DungeonContent.Of(battle)!.getWaves(battle).Zip(written)) wave.Enemies = Scale(enemies, Math.Exp(strength / 2));
    }

    private static string Scale(string enemies, double factor) =>
        Multiplier().Replace(enemies,
            found =>
                $"{found.Groups[1].Value}:{(double.Parse(found.Groups[2].Value, CultureInfo.InvariantCulture) * factor).ToString("0.###", CultureInfo.InvariantCulture)}");

    [GeneratedRegex(@"(xHp|xAttack):([\d.]+)")]
    private static partial Regex Multiplier();
}
