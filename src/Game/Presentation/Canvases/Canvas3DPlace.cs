namespace Stonewake.Game.Presentation.Canvases;

/// <summary>A place behind a screen. It is drawn into the window itself: a picture of its own would be drawn anew in every frame.</summary>
public abstract class Canvas3DPlace : ICanvas3D
{
    private bool isOpen;

    /// <summary>Of the scene, and of the screen in front of it.</summary>
    protected abstract string SceneName { get; }

    /// <summary>The main camera stands here, whoever else is shown on a stage of his own.</summary>
    protected virtual bool IsSeen => ScreenManager.Instance.isOnTop(SceneName);

    public override bool HasTactile => false;
    public override bool AllowXRotation => false;
    public override bool AllowYRotation => false;
    public override float AutoRotateX => 0;
    public override float InitialYAngle => 0;

    public void configureScene(int offset) => __configureScene(offset, full: false);

    protected override ObjectTemplate? __loadResources()
    {
        UseLayer("Scene");
        return World.Current.Assets.Load<ObjectTemplate>($"Scene/Canvas Objects/{SceneName}/{SceneName}Camera");
    }

    protected override void __instantiateResources(ObjectTemplate stage)
    {
        isOpen = true;
        World.Current.Scenes.AddAsync(SceneName);
        mGOTemplate = stage.Create();
        mGOCam = mGOTemplate.GetBelow<ViewCamera>();
    }

    protected override void __getBase()
    {
        if (World.Current.Scenes.Find(SceneName) is { } place && ScreenManager.Instance.isOnTop(SceneName))
            mGOBase = place.Roots.FirstOrDefault(static root => root.Name == "Main");
    }

    /// <summary>The place brings its own light.</summary>
    protected override void __setupLights() { }

    protected override void __destroy()
    {
        if (isOpen) World.Current.Scenes.Close(SceneName);
        isOpen = false;
    }

    /// <summary>A place that is still being loaded is left as well.</summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        __destroy();
    }

    protected override void __update() { }

    protected override void OnAnimate()
    {
        if (!mGOCam.Exists() || !IsSeen) return;
        var main = BattleCameraManager.SharedInstance;
        main.SetPositionAndRotation(mGOCam.Node.Position, mGOCam.Node.Rotation);
        // Names and touches are reckoned with this one, but a narrow window makes the main one see more.
        if (main.SceneCam.Exists(out var eye)) mGOCam.FieldOfView = eye.FieldOfView;
    }

    /// <summary>There is no picture: what lies there instead lets the window's own be seen.</summary>
    protected override void Show(int width, int height) => mGORenderTexture!.SetActive(false);
}
