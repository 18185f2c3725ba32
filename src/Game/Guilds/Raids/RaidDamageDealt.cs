using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Guilds.Raids;

/// <summary>Beside a battle of a raid: what was done to the beast, how far it is to the next reward, and how long the raid still goes on.</summary>
public sealed class RaidDamageDealt : Component
{
    /// <summary>Seconds for which a reward that was just earned is seen.</summary>
    private const double Celebration = 2.5;

    private const float FILL_VELOCITY = 0.5f;

    [Part("RaidPanel")] private SceneObject panel = null!;
    [Part("RaidDamageText")] private TextView mDamageText = null!;
    [Part("FillBarDamage")] private ImageView mDamageFillBar = null!;
    [Part("RaidTimeLeft")] private Countdown timeLeft = null!;
    [Part("RewardRaidInfo")] private SceneObject reward = null!;
    [Part("RaidGift")] private ImageView gathered = null!;

    private RaidInstance? mRaid;
    private long mShown = -1, mReached;
    private double mCelebratedUntil;

    private static RaidsManager Raids => RaidsManager.Instance;

    protected override void OnFrame()
    {
        var battle = Scene.Current is { IsRaids: true, CurrentSceneConfig: not null } now ? now : null;
        if (panel.ActiveSelf != battle is not null) panel.SetActive(battle is not null);
        if (battle is null) return;
        if (mShown < 0)
        {
            mRaid = Raids.getRaidInstanceByRaidId(battle.RaidId);
            timeLeft.follow(() => mRaid is { TimeLeft: >= 1, FinishedAt: null } ? mRaid.TimeLeft : Math.Max(0, mRaid?.GraceTimeLeft ?? 0));
        }
        var total = Raids.TotalDamageDealt;
        Raids.tryGetMinDamageForDifficultyLevelSkuAndDamage(battle.DifficultyLevelSku, total, out var least, out var most);
        if (total != mShown) UIUtils.setText(mDamageText, RaidTexts.Number(mShown = total));
        if (least > mReached) Celebrate(battle.DifficultyLevelSku, total);
        mReached = least;
        if (reward.ActiveSelf && World.Current.Clock.GameTime > mCelebratedUntil)
        {
            FlyingPrize.From(reward, gathered.RectNode);
            reward.SetActive(false);
        }
        // It stays full as long as the reward for it is seen.
        mDamageFillBar.FillAmount += ((most < 0 || reward.ActiveSelf ? 1 : (float)(total - least) / (most - least)) - mDamageFillBar.FillAmount) * FILL_VELOCITY;
    }

    private void Celebrate(string difficultyLevelSku, long total)
    {
        Raids.getRewardForDifficultyLevelSkuAndDamage(difficultyLevelSku, total)?.addLoot(reward, RewardsParser.eUIType.E_INLINE);
        mCelebratedUntil = World.Current.Clock.GameTime + Celebration;
        reward.SetActive(true);
    }

    [Tap("RaidDamage")]
    private void OnClick()
    {
        var flow = ManagerGameFlow.getThis();
        if (Scene.Current is { CanOpenSettings: true } battle && Raids.getRegionWithLevel(battle.LevelSku) is { } region)
            flow.changeState(E_RAID_REWARDS_INFO, null, region.Sku, flow.CurrentState.ToString());
    }
}
