/*
 * Measures animation timelines in fixed steps, with idle figures and with fighting ones. IdleStep
 * compares frames with and without fixed steps. Run lets twelve models act on each other for 1500
 * frames and returns both the time of a frame and the bytes of a step; each of the two figures
 * makes a run of its own. The Counter component sits in the same scene and reads the allocations
 * from inside the fixed steps.
 */
using System.Diagnostics;

namespace Stonewake.Benchmarks;

/// <summary>Twelve fighters who strike each other without a pause.</summary>
internal static class TimelineFigures
{
    private const double Frame = 1 / 60.0;
    private const float StepsPerSecond = 200;

    private static readonly string[] Fighters = ["creature_0002", "creature_0106", "creature_0232", "creature_0309", "creature_0332", "creature_0417"];

    public static IEnumerable<Figure> All =>
    [
        new("frame with the timelines of twelve fighters", "ms", () => Run().Milliseconds),
        new("memory taken by a fixed step of twelve fighters", "bytes", () => Run().Bytes),
        new("fixed step of 24 idle timelines", "µs", IdleStep),
    ];

    private static double IdleStep()
    {
        const int steps = 1000;
        var host = BattleFigures.Start();
        for (var i = 0; i < 24; i++)
            CharacterHelper.CreateAnimatorManager(CreatureManager.Instance.cloneFromBase(Fighters[i % Fighters.Length])!,
                createShadow: true, isPopupModel: false);
        // The frame without steps is taken off, so that only the steps remain. If 1000 steps make
        // a frame of 3 ms out of one of 1 ms, a step costs 2 µs.
        return (FrameWith(steps) - FrameWith(0)) * 1000 / steps;

        double FrameWith(int wanted)
        {
            // A frame of 0.1 s holds 1000 steps of 0.0001 s. A step of float.MaxValue is never
            // reached, so that frame has none.
            host.World.Clock.FixedStep = wanted == 0 ? float.MaxValue : 0.1f / wanted;
            return Figure.Milliseconds(10, () => host.RunFrame(0.1));
        }
    }

    private static (double Milliseconds, double Bytes) Run()
    {
        var host = BattleFigures.Start(pictures: true);
        // At 200 steps a second, a frame of 1/60 s holds three or four. Counter needs at least two
        // in a frame, or Steps stays 0 and the division at the end gives no number.
        host.World.Clock.FixedStep = 1 / StepsPerSecond;
        var models = Fighters.Concat(Fighters).Select(static sku => CharacterHelper.CreateAnimatorManager(CreatureManager.Instance.cloneFromBase(sku)!,
            createShadow: true, isPopupModel: false)!.ModelRoot!).ToArray();
        // Two rows of six, six units apart: model 7 stands at x = 1, z = 6.
        for (var i = 0; i < models.Length; i++) models[i].Node.LocalPosition = new(i % 6, 0, i / 6 * 6);
        var counter = new SceneObject("counter").Add<Counter>();
        var costs = new List<double>();
        for (var frame = 0; frame < 1500; frame++)
        {
            // Every 1.5 s of game time all begin anew. Each aims at the model opposite, so 7
            // strikes 1, and every third casts instead of attacking.
            if (frame % 90 == 0)
                for (var i = 0; i < models.Length; i++)
                    ActionsManager.SharedInstance.PlayAction(models[i], [models[(i + 6) % 12]],
                        i % 3 == 0 ? "ACTION_CAST" : "ACTION_ATTACK", false, 1, 0, killAllPreviousActions: true);
            counter.Begin();
            var watch = Stopwatch.GetTimestamp();
            host.RunFrame(Frame);
            // The first 501 frames only warm up. The bytes, in contrast, are counted over all
            // frames.
            if (frame > 500) costs.Add(Stopwatch.GetElapsedTime(watch).TotalMilliseconds);
        }
        return (costs.Average(), counter.Bytes / (double)counter.Steps);
    }

    /// <summary>Counts what is allocated between the first and the last fixed step of a frame.</summary>
    private sealed class Counter : Component
    {
        private long before;

        public long Bytes { get; private set; }
        public int Steps { get; private set; }

        /// <summary>
        /// Has to be called before each frame; otherwise the first step would also count what was
        /// allocated between two frames.
        /// </summary>
        public void Begin() => before = 0;

        protected override void OnFixedFrame()
        {
            var now = GC.GetAllocatedBytesForCurrentThread();
            // The first step of a frame only sets the mark, so three steps count as two. What is
            // counted is all that this thread allocates from one step's call to the next.
            if (before != 0) (Bytes, Steps) = (Bytes + now - before, Steps + 1);
            before = now;
        }
    }
}
