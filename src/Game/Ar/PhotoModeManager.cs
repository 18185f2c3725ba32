namespace Stonewake.Game.Ar;

/// <summary>Holds the battle for a picture, or while the player looks at something else.</summary>
public static class PhotoModeManager
{
    private const float Paused = 0.0001f;

    public static bool IsPhotoPausedModeActivated() => World.Current.Clock.TimeScale == Paused;
    public static void SetPhotoPausedMode(bool enabled) => World.Current.Clock.TimeScale = enabled ? Paused : 1;
}
