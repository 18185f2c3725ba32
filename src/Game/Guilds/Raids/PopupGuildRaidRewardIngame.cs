using System.Globalization;
using Stonewake.Engine.Ui;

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

    /// <summary>Seconds in which the damage is counted. The battle stands still, but not the clock.</summary>
    private const float Counting = 1;

    private SceneObject rungs = null!;
    private float mFill, mCounted = Counting;
    private long mDamageDealt;
    private ManagerGameFlow.eGameState mPrevState = ManagerGameFlow.eGameState.E_PLAYING;

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is not [var region, var damage, var state]) return;
        if (Enum.TryParse<ManagerGameFlow.eGameState>(state, out var known)) mPrevState = known;
        UIUtils.setRaidFlag(header);
        rungs = ladder.Node.Make("UI/Popups/PopupGuildRaidDetail Items/RewardLadder");
        _ = long.TryParse(damage, CultureInfo.InvariantCulture, out mDamageDealt);
        UIUtils.configureRaidRewardsPanel(rungs, region, mDamageDealt);
        (mFill, mCounted) = (Fill.FillAmount, 0);
        Count(0);
        if (RaidsManager.Instance.getRaidInstanceByRegionId(region) is { } raid)
            timeLeft.follow(() => Math.Max(0, raid.IsOver ? raid.GraceTimeLeft : raid.TimeLeft));
        PhotoModeManager.SetPhotoPausedMode(true);
    }

    private ImageView Fill => rungs.FindBelow("BarFill")!.Get<ImageView>()!;

    public override void update()
    {
        if (mCounted >= Counting) return;
        mCounted = Math.Min(mCounted + World.Current.Clock.RealDelta, Counting);
        Count(IEaseFunction.getValue(IEaseFunction.eType.E_QUART_OUT, mCounted / Counting, 1));
    }

    private void Count(float share)
    {
        Fill.FillAmount = mFill * share;
        UIUtils.setText(rungs.FindBelow("TextDamageDone"), RaidTexts.Number((long)Math.Round(mDamageDealt * (double)share)));
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mPrevState, () =>
    {
        close();
        PhotoModeManager.SetPhotoPausedMode(false);
    });
}
