/*
 * Measures the bare engine without game content: a frame with many objects of which few have work,
 * and the copying of a small tree. Stepping and Resting are the two kinds of component that fill
 * these scenes.
 */
using Stonewake.Engine;

namespace Stonewake.Benchmarks;

internal static class EngineFigures
{
    private sealed class Stepping : Component
    {
        private int frames;
        protected override void OnFrame() => frames++;
    }

    /// <summary>
    /// Has no OnFrame, so it stands for objects that are there but do nothing in a frame. Its two
    /// template fields give a copy a number and a reference to carry over.
    /// </summary>
    private sealed class Resting : Component
    {
        [TemplateField] public int Number { get; set; }
        [TemplateField] public SceneObject? Friend { get; set; }
        protected override void OnEnabled() { }
    }

    public static IEnumerable<Figure> All =>
    [
        new("frame of 3000 objects, 100 stepping", "ms", Frame),
        new("copy of 100 objects", "ms", Copy),
    ];

    private static double Frame()
    {
        var host = new HeadlessHost();
        for (var i = 0; i < 3000; i++)
        {
            var thing = new SceneObject("thing", null, rect: true);
            // Every thirtieth of 3000 objects steps, which makes 100.
            if (i % 30 == 0) thing.Add<Stepping>();
            else thing.Add<Resting>();
        }
        return Figure.Milliseconds(50, () => host.RunFrame(0.001));
    }

    private static double Copy()
    {
        _ = new HeadlessHost();
        var template = SceneObject.Inert("root", rect: true);
        // Counts from 1 because the root is the hundredth object. Each Friend points back to that
        // root, a reference inside the copied tree.
        for (var i = 1; i < 100; i++) SceneObject.Inert("part", rect: true, template).Add<Resting>().Friend = template;
        // The copy is destroyed at once so that copies don't pile up over the rounds; the figure
        // includes that.
        return Figure.Milliseconds(20, () => template.Copy().DestroyNow());
    }
}
