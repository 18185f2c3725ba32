namespace Stonewake.Game.Flow;

/// <summary>The game goes to the background and comes back.</summary>
public sealed partial class ManagerGameFlow
{
    protected override void OnPaused(bool paused)
    {
        if (CurrentState == eGameState.E_INIT) return;
        if (paused)
        {
            BackgroundForegroundManager.Instance.toBackground();
            if (SingletonManager.Instance.isManagerAdded<DailyRewardsManager>()) DailyRewardsManager.Instance.toBackground();
        }
        else
        {
            BackgroundForegroundManager.Instance.toForeground();
            World.Current.Assets.UnloadUnused();
        }
    }
}
