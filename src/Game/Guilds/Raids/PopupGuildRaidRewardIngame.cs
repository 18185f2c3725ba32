using System.Globalization;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>
/// The ladder of rewards over a battle, which waits meanwhile. Its parameters are the
/// raid's region, the damage so far and the state to go back to, with ";" between them.
/// </summary>
public sealed class PopupGuildRaidRewardIngame : IPopup
{
    [Part("Header")] private SceneObject header = null!;
    [Part("Ladder")] private SceneObject ladder = null!;
    [Part("TimerText")] private Countdown timeLeft = null!;

    private ManagerGameFlow.eGameState mPrevState = ManagerGameFlow.eGameState.E_PLAYING;

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is not [var region, var damage, var state]) return;
        if (Enum.TryParse<ManagerGameFlow.eGameState>(state, out var known)) mPrevState = known;
        UIUtils.setRaidFlag(header);
        UIUtils.configureRaidRewardsPanel(ladder.Node.Make("UI/Popups/PopupGuildRaidDetail Items/RewardLadder"),
            region, long.TryParse(damage, CultureInfo.InvariantCulture, out var done) ? done : 0);
        if (RaidsManager.Instance.getRaidInstanceByRegionId(region) is { } raid)
            timeLeft.follow(() => Math.Max(0, raid.IsOver ? raid.GraceTimeLeft : raid.TimeLeft));
        PhotoModeManager.SetPhotoPausedMode(true);
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, () =>
    {
        close();
        PhotoModeManager.SetPhotoPausedMode(false);
    });
}
