using static Stonewake.Game.Ui.Motion.IVisualFX.eVisualFXType;

namespace Stonewake.Game.Ui.Motion;

/// <summary>Changes that belong together. Whoever owns them calls update once a frame and clears them when they are done.</summary>
public sealed partial class VisualFXManager
{
    private readonly List<IVisualFX> mVisualFXs = [];

    public bool Updating => mVisualFXs.Exists(static fx => fx.Updating);

    /// <summary>Also true for changes that have ended.</summary>
    public bool hasFXs() => mVisualFXs.Count > 0;

    public void update()
    {
        for (var i = 0; i < mVisualFXs.Count; i++) mVisualFXs[i].update();
    }

    public void finish() => mVisualFXs.ForEach(static fx => fx.finish());
    public void disableAll() => mVisualFXs.ForEach(static fx => fx.disable());
    public void resetAll() => mVisualFXs.ForEach(static fx => fx.reset());
    public void disable(IVisualFX.eVisualFXType type) => mVisualFXs.FindAll(fx => fx.Type == type).ForEach(static fx => fx.disable());
    public void reset(IVisualFX.eVisualFXType type) => mVisualFXs.FindAll(fx => fx.Type == type).ForEach(static fx => fx.reset());

    /// <summary>Everything keeps the value that it has.</summary>
    public void clear() => mVisualFXs.Clear();
    public void clear(SceneObject? target) => mVisualFXs.RemoveAll(fx => fx.GO == target);

    public bool containMaterial(string name) => mVisualFXs.Exists(fx => fx.Type == E_MATERIAL_PROPERTY && fx.MaterialName == name);

    private void Add(IVisualFX fx, FXTiming timing)
    {
        fx.Init(timing);
        mVisualFXs.Add(fx);
    }

    /// <summary>A straight way between two values; in this form the end is met exactly.</summary>
    private void Add(FXTiming timing, IVisualFX.eVisualFXType type, Func<Vector4> read, Action<Vector4> write, Vector4? from, Vector4 to)
    {
        if (!timing.Target.Exists()) return;
        var start = from ?? read();
        Add(new IVisualFX(type, read, write, (_, share) => share * to + (1 - share) * start), timing);
    }

    /// <summary>A way through places that may depend on where it began.</summary>
    private void AddPath(FXTiming timing, IVisualFX.eVisualFXType type, bool local, Func<Vector4, float, Vector3> path)
    {
        if (!timing.Target.Exists()) return;
        var node = timing.Target.Node;
        Add(new IVisualFX(type, () => Place(node, local), place => Put(node, local, place), (start, share) => Four(path(start, share))), timing);
    }

    private static Vector4 Place(Node node, bool local) => Four(local ? node.LocalPosition : node.Position);

    private static void Put(Node node, bool local, Vector4 place)
    {
        if (local) node.LocalPosition = Three(place);
        else node.Position = Three(place);
    }

    private static Vector4 Four(Vector3 v) => new(v, 0);
    private static Vector4 Four(Vector2 v) => new(v, 0, 0);
    private static Vector4 Four(float v) => new(v, 0, 0, 0);
    private static Vector3 Three(Vector4 v) => new(v.X, v.Y, v.Z);
    private static Vector2 Two(Vector4 v) => new(v.X, v.Y);
}
