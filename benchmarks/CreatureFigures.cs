/*
 * Measures what a creature costs in time and memory: cloning it, and adding up its attack while
 * effects are on it. Total prepares one unit and returns the call to measure, which is timed for
 * one figure and watched for allocations in the other. Each figure sets up its own host through
 * Start.
 */
using Stonewake.Engine;

namespace Stonewake.Benchmarks;

internal static class CreatureFigures
{
    private const int Calls = 1000;

    public static IEnumerable<Figure> All =>
    [
        new("creature cloned for a battle", "µs", Clone),
        new("stat total with eight effects", "µs", () => Figure.Milliseconds(Calls, Total()) * 1000),
        new("memory taken by such totals", "bytes", Memory),
    ];

    private static double Clone()
    {
        Start();
        // Milliseconds of one call times 1000 are microseconds.
        return Figure.Milliseconds(Calls, static () => CreatureManager.Instance.getCloned("creature_0417")) * 1000;
    }

    private static double Memory()
    {
        var total = Total();
        // One call ahead, so that what is allocated only the first time isn't counted.
        total();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Calls; i++) total();
        // The bytes of all 1000 calls together, not of one.
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private static Action Total()
    {
        Start();
        var unit = new SceneObject("unit").Add<Creature>();
        Creature.configure(unit, "sku:creature_0417,level:20,rank:5", isEnemy: false);
        // Four rounds of two effects make the eight that the figure names.
        for (var i = 0; i < 4; i++)
        {
            unit.Effects.Add(new SpellIngredientBuffPositiveIncreaseAttack { Percentage = 0.1f, Turns = 3 });
            unit.Effects.Add(SpellIngredientBuffPositiveHeroism.create(3));
        }
        return () => unit.getTotalAttack();
    }

    private static void Start()
    {
        _ = new HeadlessHost();
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
    }
}
