namespace Stonewake.Game.Presentation.Canvases;

/// <summary>A trunk that stands in a corner of a screen, until somebody opens it.</summary>
public sealed class Canvas3DTrunk : ICanvas3D
{
    public override eToLoad Type => eToLoad.E_GATCHA;
    public override bool HasTactile => false;
    public override bool AllowXRotation => false;
    public override bool AllowYRotation => false;
    public override float AutoRotateX => 0;
    public override float InitialYAngle => 0;

    public void configureScene(int order) => __configureScene(order, full: false);

    protected override ObjectTemplate? __loadResources() =>
        World.Current.Assets.Load<ObjectTemplate>("Scene/Canvas Objects/GatchaChest/GatchaDarkChestRaid");

    protected override void __instantiateResources(ObjectTemplate stage)
    {
        mGOTemplate = stage.Create();
        mGOCam = mGOTemplate.GetBelow<ViewCamera>();
    }

    protected override void __setupLights()
    {
        foreach (var light in mGOTemplate!.GetAllBelow<LightSource>()) light.LayerMask = Layers.Mask(mLayer);
    }

    protected override void __getBase() => mGOBase = mGOTemplate;
    protected override void __destroy() { }
    protected override void __update() { }
}
