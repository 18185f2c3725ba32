namespace Stonewake.Game.Presentation.Canvases;

/// <summary>Shows what a camera of "Scene Cameras" sees of the interface's particles, as finely as the window.</summary>
public sealed class Canvas3DParticles : ICanvas3D
{
    private const float BeforeScreen = -500, FullTurn = 30, FacesViewer = 180;

    private string mPrefab = "";
    private Vector2 lastScreen;

    public override eToLoad Type => eToLoad.E_PARTICLES;
    public override bool HasTactile => mAddTactile;
    public override bool AllowXRotation => true;
    public override bool AllowYRotation => false;
    public override float AutoRotateX => FullTurn;
    public override float InitialYAngle => FacesViewer;

    public void configureScene(string name)
    {
        (mUseNativeResolutionAsRT, mPrefab) = (true, name);
        UseLayer("CanvasParticles");
        __configureScene(1, full: true);
        CheckUICameraOrthographicSizeAndPosition();
    }

    /// <summary>For the interface a unit is a pixel.</summary>
    public void CheckUICameraOrthographicSizeAndPosition()
    {
        var screen = World.Current.Window.Size;
        if (mGOCam == null || screen == lastScreen) return;
        lastScreen = screen;
        mGOCam.Node.LocalPosition = new Vector3(screen / 2, BeforeScreen);
        mGOCam.OrthographicSize = screen.Y / 2;
        Show((int)screen.X, (int)screen.Y);
    }

    /// <summary>The camera stands there already, and stays when this canvas goes.</summary>
    protected override bool HasStage()
    {
        var rig = ObjectSearch.Find("Scene Cameras/" + mPrefab);
        mGOCam = rig == null ? null : rig.FindChild("Camera").Exists(out var camera) ? camera.Get<ViewCamera>() : null;
        return mGOCam != null;
    }

    protected override ObjectTemplate? __loadResources() => null;
    protected override void __instantiateResources(ObjectTemplate stage) { }
    protected override void __setupLights() { }
    protected override void __getBase() { }
    protected override void __destroy() { }
    protected override void __update() => CheckUICameraOrthographicSizeAndPosition();
}
