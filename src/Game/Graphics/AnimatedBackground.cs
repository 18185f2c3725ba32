using Stonewake.Engine.Ui;

namespace Stonewake.Game.Graphics;

/// <summary>Brings a full-screen picture to life: it scrolls slowly, and clouds or mist drift across it.</summary>
public sealed class AnimatedBackground : Component
{
    /// <param name="Time">Seconds for one crossing.</param>
    /// <param name="XSpeed">How far it goes in that time; negative to the left.</param>
    public sealed record TTexture(Texture? Texture, float XSpeed, float Time = 33);

    private sealed record MoveableObject(SceneObject mGO, Vector3 mOffset, float mTime);

    private const float Shape = 16 / 9f;

    private readonly VisualFXManager mFXs = new();
    private readonly List<MoveableObject> mObjects = [];

    [TemplateField] public Texture? Background { get; set; }
    [TemplateField] public float BackgroundTime { get; set; } = 200;
    [TemplateField] public Vector2 Speed { get; set; } = new(-1, 0);
    [TemplateField] public List<TTexture> Textures { get; set; } = [];

    private static UniformRandom Random => World.Current.Service<UniformRandom>();

    protected override void OnCreated()
    {
        var rect = RectNode;
        (rect.Pivot, rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition) = (Vector2.Zero, Vector2.Zero, Vector2.One, new Vector2(-0.5f));
        var fitter = Owner.GetOrAdd<AspectFitter>();
        (fitter.Mode, fitter.Ratio) = (AspectMode.WidthFromHeight, Shape);
        Owner.GetOrAdd<TextureView>().Texture = Background;
        mFXs.addUVs(Owner, BackgroundTime, 0, IEaseFunction.eType.E_LINEAL, true, true, Speed);
        foreach (var texture in Textures) __addTexture(texture.Texture, texture.Time, texture.XSpeed);
    }

    public void __addTexture(Texture? texture, float time, float xSpeed)
    {
        if (texture == null) return;
        var drifting = new SceneObject(texture.Name, Node, rect: true);
        drifting.Node.SiblingIndex = 0;
        var view = drifting.Add<TextureView>();
        view.Texture = texture;
        view.TakeOwnSize();
        var room = RectNode.Rect.Size;
        drifting.Node.LocalPosition = new Vector3(Random.Range(0, Random.Range(0, room.X)), Random.Range(0, Random.Range(0, room.Y)), 0);
        var moving = new MoveableObject(drifting, new Vector3(xSpeed, 0, 0), time);
        mObjects.Add(moving);
        Drift(moving);
    }

    protected override void OnFrame()
    {
        mFXs.update();
        foreach (var moving in mObjects)
        {
            var (node, half) = ((RectNode)moving.mGO.Node, ((RectNode)moving.mGO.Node).Rect.Width / 2);
            if (moving.mOffset.X < 0 && node.LocalPosition.X + half < 0) Enter(moving, World.Current.Window.Size.X + UIManager.REFERENCE_RESOLUTION.X);
            else if (moving.mOffset.X > 0 && node.AnchoredPosition.X - half > RectNode.Rect.Width) Enter(moving, -half);
        }
    }

    /// <summary>Comes back from the other side, at another height.</summary>
    private void Enter(MoveableObject moving, float x)
    {
        mFXs.clear(moving.mGO);
        moving.mGO.Node.LocalPosition = new Vector3(x, Random.Range(0, World.Current.Window.Size.Y), 0);
        Drift(moving);
    }

    private void Drift(MoveableObject moving) => mFXs.addMovementOffset(moving.mGO, moving.mTime, 0, IEaseFunction.eType.E_LINEAL, true, true, moving.mOffset);
}
