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
    public double Try(Schedule.Stop stop)
    {
        var content = DungeonContent.Of(stop.Battle)!;
        var region = content.getRegionWithLevel(stop.Level.Sku);
        List<string> team = Team.ForBattle(content.getDifficultyLevel(stop.Battle)!.Allies, creature => region?.Filter?.isValid(creature) != false)
            .ConvertAll(static creature => creature.ID);
        if (team.Count == 0) return double.NaN;
        var waves = content.getWaves(stop.Battle).ToArray();
        var written = Array.ConvertAll(waves, static wave => wave.Enemies);
        var strength = usual;
        var late = new List<double>();
        for (var tried = 0; tried < Tries; tried++)
        {
            foreach (var (wave, enemies) in waves.Zip(written)) wave.Enemies = Scale(enemies, Math.Exp(strength / 2));
            using var fight = game.BeginBattle();
            fight.Scene.loadLevel(stop.Level.Sku, stop.Battle, team, enemyAvatar: false, new SceneSimulationData(1));
            var won = fight.Run() && fight.End!.Value.Victory;
            strength = Math.Clamp(strength + FirstStep / (1 + tried / 4.0) * ((won ? 1 : 0) - Schedule.Chance), -Certain, Certain);
            if (tried >= Tries / 2) late.Add(strength);
        }
        foreach (var (wave, enemies) in waves.Zip(written)) wave.Enemies = enemies;
        return usual = late.Average();
    }

    private static string Scale(string enemies, double factor) =>
        Multiplier().Replace(enemies, found =>
            FormattableString.Invariant($"{found.Groups[1].Value}:{double.Parse(found.Groups[2].Value, CultureInfo.InvariantCulture) * factor:0.###}"));

    [GeneratedRegex(@"(xHp|xAttack):([\d.]+)")]
    private static partial Regex Multiplier();
}
