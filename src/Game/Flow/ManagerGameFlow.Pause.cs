namespace Stonewake.Game.Flow;

/// <summary>The game goes to the background and comes back, or ends.</summary>
public sealed partial class ManagerGameFlow
{
    protected override void OnPaused(bool paused)
    {
        if (CurrentState == eGameState.E_INIT) return;
        if (paused)
        {
            BackgroundForegroundManager.Instance.toBackground();
            if (SingletonManager.Instance.isManagerAdded<DailyRewardsManager>()) DailyRewardsManager.Instance.toBackground();
            if (ManagerVEXO.IsWanted) ManagerVEXO.getThis().toBackground();
            if (IsLogged) TrackingStatesManager.Instance.TrackEndSessionEvent();
        }
        else
        {
            if (!BackgroundForegroundManager.Instance.toForeground() && IsLogged) TrackingStatesManager.Instance.TrackStartSessionEvent();
            World.Current.Assets.UnloadUnused();
        }
    }

    protected override void OnQuit()
    {
        // Once the session has ended nothing more is recorded.
        TrackingStatesManager.Instance.TrackCustomMobileStop(TrackingStatesManager.stopCause.app_closed);
        if (IsLogged) TrackingStatesManager.Instance.TrackEndSessionEvent();
        TrackingManager.SharedInstance.Settle();
    }
}
