using Stonewake.Engine;
using Stonewake.Engine.Ui;

namespace Stonewake.Benchmarks;

internal static class InterfaceFigures
{
    private const string Hub = "UI/Screens/ScreenCity";

    public static IEnumerable<Figure> All =>
    [
        new("copy of the hub's template", "ms", Copy),
        new("frame of 3000 living interface objects", "ms", Frame),
        new("list of 500 creatures, until all are there", "ms", List),
    ];

    private static double Copy()
    {
        var host = new HeadlessHost();
        var template = host.World.Assets.Load<ObjectTemplate>(Hub)!;
        return Figure.Milliseconds(20, () => template.Create().DestroyNow());
    }

    private static double Frame()
    {
        var host = new HeadlessHost();
        var canvas = new SceneObject("canvas", null, rect: true).Add<UiCanvas>();
        var template = host.World.Assets.Load<ObjectTemplate>(Hub)!;
        while (canvas.Owner.GetAllBelow<Component>().Count < 3000) template.Create(canvas.Node);
        host.RunFrame();
        return Figure.Milliseconds(50, () => host.RunFrame(0.001));
    }

    private static double List()
    {
        var host = new HeadlessHost();
        var screen = ManyCreatures();
        return Figure.Milliseconds(1, () =>
        {
            var list = ShowAll(screen);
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
        for (var i = 0; i < 500; i++) CreatureManager.Instance.addCreature(skus[i % skus.Length]);
        var screen = new SceneObject("screen", rect: true);
        UIManager.Instance.addElementToLayer(screen, UIManager.eUILayer.E_NORMAL_UI, keepTransform: false);
        return screen;
    }

    internal static UIScrollList ShowAll(SceneObject screen)
    {
        var place = new SceneObject("Box", screen.Node, rect: true);
        ((RectNode)place.Node).SizeDelta = new(1600, 860);
        return new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, screen, true, false, false,
            UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL, UIScrollListFilterTypeCreature.eScreenFilter.CHARACTER_MANAGEMENT, null, null));
    }
}
