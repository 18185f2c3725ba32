namespace Stonewake.Game.Graphics;

/// <summary>Brings the stored choices of picture quality to the engine.</summary>
public sealed class QualitySettingsManager : Component
{
    public static QualitySettingsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<QualitySettingsManager>();

    public void ConfigureFrameRate() => World.Current.Window.TargetFrameRate = (int)GlobalConfiguration.UPDATE_FRAME_RATE;
}
