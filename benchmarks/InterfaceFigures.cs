using Stonewake.Engine;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Ui;

namespace Stonewake.Benchmarks;

internal static class InterfaceFigures
{
    private const string Hub = "UI/Screens/ScreenCity";

    public static IEnumerable<Figure> All =>
    [
        new("copy of the hub's template", "ms", Copy),
        new("frame of 3000 living interface objects", "ms", Frame),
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
}
