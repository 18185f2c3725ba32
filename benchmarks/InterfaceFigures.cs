/*
 * Measures a scroll list of 500 creatures, once while it fills and once when it is complete.
 * ManyCreatures gives the player the creatures and returns a screen, and ShowAll puts a list on
 * that screen. Both figures create a HeadlessHost before these calls, then run frames until the
 * list reports that it is loaded.
 */
using Stonewake.Engine;

namespace Stonewake.Benchmarks;

internal static class InterfaceFigures
{
    public static IEnumerable<Figure> All =>
    [
        new("frame with a list of 500 creatures", "ms", Frame),
        new("list of 500 creatures, until all are there", "ms", List),
    ];

    private static double Frame()
    {
        var host = new HeadlessHost();
        var list = ShowAll(ManyCreatures());
        while (!list.Loaded) host.RunFrame(0.001);
        // The list is complete by now, so these frames show the cost of having it, not of building
        // it.
        return Figure.Milliseconds(50, () => host.RunFrame(0.001));
    }

    private static double List()
    {
        var host = new HeadlessHost();
        // Made once, outside the measured action: the figure holds the list, not the 500
        // creatures.
        var screen = ManyCreatures();
        return Figure.Milliseconds(1, () =>
        {
            var list = ShowAll(screen);
            // At least one frame runs even if the list were loaded at once, so that a frame is
            // part of each round.
            do host.RunFrame(0.001);
            while (!list.Loaded);
            list.clean();
        });
    }

    /// <summary>A screen of a player who has 500 creatures.</summary>
    internal static SceneObject ManyCreatures()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        string[] skus = [.. CreatureManager.Instance.Skus];
        // Starts over when the skus run out: with 200 of them, creature 450 would get the sku at
        // index 50.
        for (var i = 0; i < 500; i++) CreatureManager.Instance.addCreature(skus[i % skus.Length]);
        var screen = new SceneObject("screen", rect: true);
        UIManager.Instance.addElementToLayer(screen, UIManager.eUILayer.E_NORMAL_UI, keepTransform: false);
        return screen;
    }

    internal static UIScrollList ShowAll(SceneObject screen)
    {
        // The list gets a box of fixed size, 1600 by 860, whatever the window is; each call adds
        // another box to the screen.
        var place = new SceneObject("Box", screen.Node, rect: true);
        ((RectNode)place.Node).SizeDelta = new(1600, 860);
        return new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, screen, true, false, false,
            UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL,
                UIScrollListFilterTypeCreature.eScreenFilter.CHARACTER_MANAGEMENT, null, null));
    }
}
