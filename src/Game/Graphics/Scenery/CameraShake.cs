namespace Stonewake.Game.Graphics.Scenery;

/// <summary>Lets the battle's picture tremble after a heavy blow, except on the slowest machines.</summary>
public sealed class CameraShake : Component
{
    private StonewakeFXTremble? mTrembleFX;
    private bool mNeedToTreble;

    public void ExecuteEffect() => mNeedToTreble = QualitySettingsManager.SharedInstance.GetSavedPerformanceConfiguration() >= 1;

    protected override void OnCreated()
    {
        var camera = ObjectSearch.Find("Scene Cameras/Scene Camera/Scene Camera All/Scene Camera UI PostProcess");
        mTrembleFX = camera == null ? null : camera.Get<StonewakeFXTremble>();
        if (mTrembleFX == null) return;
        (mTrembleFX.Speed, mTrembleFX.Offset, mTrembleFX.TimeIn, mTrembleFX.TimeOut) = (30, 0.015f, 0, 500);
        mTrembleFX.ComponentEnabled = false;
    }

    protected override void OnFrame()
    {
        if (!mNeedToTreble) return;
        mNeedToTreble = false;
        if (mTrembleFX == null) return;
        mTrembleFX.ExecuteFX();
        mTrembleFX.ComponentEnabled = true;
    }
}
