using Stonewake.Rules.Definitions;

namespace Stonewake.Weeks;

/// <summary>A battle that stands out from those around it would stop a player for days. Those with a boss stand out everywhere by the same.</summary>
internal sealed class Smoothing(string folder, ICollection<string> battles)
{
    /// <summary>So many battles before and behind one say how strong it should be.</summary>
    private const int Reach = 6;

    /// <summary>Somebody with less luck must come through, too: at the beginning of a road most of all.</summary>
    private const double Ease = 0.95, FirstEase = 0.88;

    /// <summary>Battles after which a road is no longer at its beginning.</summary>
    private const double Beginning = 16;

    private readonly Enemies enemies = new(folder);

    private readonly record struct Stop(int Place, string Battle, string Boss, double Might);

    /// <summary>By the battle's sku, as a factor on life and force together.</summary>
    public Dictionary<string, double> Strengths()
    {
        var levels = DefinitionTables.ReadFolder(folder).GetDefinitionsList("levelsDefinitions").Where(static level => level.Has("mediumLevel")).ToArray();
        return new[] { "easyLevel", "mediumLevel", "hardLevel" }.SelectMany(road => Smooth([.. levels.Select(level => level.Get(road)).Where(battles.Contains)
            .Select((battle, place) => new Stop(place, battle, enemies.BossOf(battle), Math.Log(enemies.MightOf(battle))))])).ToDictionary();
    }

    private static IEnumerable<KeyValuePair<string, double>> Smooth(Stop[] road)
    {
        var usual = road.Where(static stop => stop.Boss.Length == 0).ToArray();
        foreach (var stop in road)
        {
            var alike = stop.Boss.Length > 0 ? road.Where(other => other.Boss == stop.Boss).Average(other => other.Might - Around(usual, other.Place)) : 0;
            var ease = Ease - (Ease - FirstEase) * Math.Max(0, 1 - stop.Place / Beginning);
            yield return new(stop.Battle, Math.Pow(Math.Exp(Around(usual, stop.Place) + alike - stop.Might) * ease, 2));
        }
    }

    /// <summary>A straight line through what is near; the nearer, the more it counts.</summary>
    private static double Around(Stop[] road, int place)
    {
        var near = road.Where(stop => Math.Abs(stop.Place - place) <= Reach).Select(stop => (stop.Place, stop.Might, Weight: Math.Pow(1 - Math.Pow(Math.Abs(stop.Place - place) / (Reach + 1.0), 3), 3))).ToArray();
        var all = near.Sum(static stop => stop.Weight);
        var (middle, might) = (near.Sum(static stop => stop.Weight * stop.Place) / all, near.Sum(static stop => stop.Weight * stop.Might) / all);
        var width = near.Sum(stop => stop.Weight * Math.Pow(stop.Place - middle, 2));
        return might + (width > 0 ? near.Sum(stop => stop.Weight * (stop.Place - middle) * (stop.Might - might)) / width * (place - middle) : 0);
    }
}
