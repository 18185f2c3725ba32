using System.Globalization;
using System.Text.RegularExpressions;
using Stonewake.Tests;

namespace Stonewake.Weeks;

/// <summary>Finds how much stronger the enemies of a battle must be, so that the player's team wins as often as it should on the day on which it comes there.</summary>
internal sealed partial class Tuning(PlayedGame game)
{
    private const int Tries = 24;
    private const double FirstStep = 0.5;

    private readonly Dictionary<string, double> strengths = [];
    private double usual;

    /// <summary>By the battle's sku, as a factor on life and force together.</summary>
    public IEnumerable<(string Battle, double Strength)> Strengths => strengths.Select(static found => (found.Key, Math.Exp(found.Value)));

    public void Fit(DungeonContent.TLevel level, string sku, IReadOnlyList<string> team)
    {
        if (strengths.ContainsKey(sku) || !Schedule.IsFree(level, LevelManager.Instance.DifficultyOf(sku))) return;
        var waves = DungeonContent.Of(sku)!.getWaves(sku).ToArray();
        var written = Array.ConvertAll(waves, static wave => wave.Enemies);
        var strength = usual;
        for (var tried = 0; tried < Tries; tried++)
        {
            Set();
            using var battle = game.BeginBattle();
            battle.Scene.loadLevel(level.Sku, sku, team, enemyAvatar: false, new SceneSimulationData(1));
            var won = battle.Run() && battle.End!.Value.Victory;
            strength += FirstStep / (1 + tried / 3.0) * ((won ? 1 : 0) - Schedule.ChanceOf(level));
        }
        Set();
        strengths[sku] = usual = strength;

        void Set()
        {
            for (var i = 0; i < waves.Length; i++) waves[i].Enemies = Scale(written[i], Math.Exp(strength / 2));
        }
    }

    private static string Scale(string enemies, double factor) =>
        Multiplier().Replace(enemies, found => $"{found.Groups[1].Value}:{(double.Parse(found.Groups[2].Value, CultureInfo.InvariantCulture) * factor).ToString("0.###", CultureInfo.InvariantCulture)}");

    [GeneratedRegex(@"(xHp|xAttack):([\d.]+)")]
    private static partial Regex Multiplier();
}
