using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>The rules of the arena on one page.</summary>
public sealed class PopupPVPLeaguesInfo : IPopup
{
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_ARENA, close);
}

/// <summary>What each league gives at the end of a season.</summary>
public sealed class PopupPVPLeaguesInfoRewards : IPopup
{
    private UIScrollList mScrollList = null!;

    public override bool IsFullyLoaded => mScrollList.Loaded;

    /// <summary>It begins with the player's own league.</summary>
    public override void configure(string parameters)
    {
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false, true, false, UIScrollListFilterClass.idLeagues());
        mScrollList.setCallbackLoaded(() => mScrollList.CenterAt(PVPManager.Instance.LeagueToBegin));
    }

    public override void translate() => mScrollList.translate();
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_ARENA, close);
}

/// <summary>What so many victories in a row bring in the player's league.</summary>
public sealed class PopupPVPVictoryStreakMilestones : IPopup
{
    [Part("VictoryCountsText")] private TextView mGOVictoryCountsText = null!;
    [Part("CurrentLeague")] private TextView mGOCurrentLeague = null!;
    [Part("AnchorTimer")] private SceneObject mGOTimerAnchor = null!;
    [Part("TimeLeftData")] private Countdown mGOTimer = null!;

    private UIScrollList mScrollList = null!;

    public override bool IsFullyLoaded => mScrollList.Loaded;

    public override void configure(string parameters)
    {
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false, true, false, UIScrollListFilterClass.idVictoryStreakMilestones());
        mGOTimer.follow(static () => PVPManager.Instance.seasonExpirationTimeSeconds());
        update();
    }

    /// <summary>Who hasn't a place in the season doesn't wait for its end.</summary>
    public override void update() =>
        mGOTimerAnchor.SetActive(PVPManager.Instance is { MeInCurrentLeaderboard: not null } arena && arena.seasonExpirationTimeSeconds() > 0);

    public override void translate()
    {
        mScrollList.translate();
        UIUtils.setText(mGOCurrentLeague, PVPManager.Instance.CurrentLeagueName);
        UIUtils.setText(mGOVictoryCountsText,
            TranslationsManager.Instance.get("TID_PVP_WIN_STREAK_MILESTONES_WON", ArenaTexts.Number(PVPManager.Instance.SeasonWinStreak)));
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_ARENA, close);

    [Tap("ButtonOtherLeagues")]
    private void __allLeaguesPressed() => ManagerGameFlow.getThis().changeState(E_ARENA_MILESTONES_LEAGUES);
}

/// <summary>The same for all leagues.</summary>
public sealed class PopupPVPVictoryStreaksMilestonesLeaguesInfoRewards : IPopup
{
    private UIScrollList mScrollList = null!;

    public override bool IsFullyLoaded => mScrollList.Loaded;

    /// <summary>It begins with the player's own league.</summary>
    public override void configure(string parameters)
    {
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false, true, false, UIScrollListFilterClass.idLeaguesMilestones());
        mScrollList.setCallbackLoaded(() => mScrollList.CenterAt(PVPManager.Instance.LeagueToBegin));
    }

    public override void translate() => mScrollList.translate();
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_ARENA_MILESTONES, close);
}

/// <summary>The prize for a run of victories, which the player has already. Its parameter is the text of the pack.</summary>
public sealed class PopupPVPVictoryStreaksLoot : IPopup
{
    [Part("RewardsLayout")] private SceneObject mGOLayout = null!;
    [Part("LimitationInfo")] private SceneObject mGOLimitationInfo = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesAnchor = null!;
    [Part("VictoryCountsText")] private TextView mGOVictoryCountsText = null!;

    private TRewardPack mRewards = null!;

    public override Action? BackCallback => __continue;

    public override void configure(string parameters)
    {
        mRewards = TRewardPack.FromString(parameters);
        foreach (var reward in mRewards.Rewards) __createRewardCard(reward, sold: false);
        mGOLimitationInfo.SetActive(mRewards.hasRuneRewards());
        UIUtils.setLimitationInfo(mGOLimitationInfo);
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mGOParticlesAnchor, "ui_godrays");
    }

    public override void translate() =>
        UIUtils.setText(mGOVictoryCountsText,
            TranslationsManager.Instance.get("TID_PVP_WIN_STREAK_MILESTONES_WON", ArenaTexts.Number(PVPManager.Instance.SeasonWinStreak)));

    public override void forceClose() { }

    /// <summary>Developers see with Shift and L how a sold card looks.</summary>
    public override void update()
    {
        if (LaunchSettings.Current.HasTools && InputState.Current.IsKeyHeld(Key.Shift) && InputState.Current.WasKeyPressed(Key.L)
            && mGOLayout.GetBelow<RewardCard>().Exists(out var card)) swapReward(card, mRewards.Rewards[0]);
    }

    private void __createRewardCard(TSingleReward reward, bool sold) =>
        mGOLayout.Node.Make<RewardCard>("UI/Prefabs/Rewards/RewardCard").configure(swapReward, reward, sold);

    /// <summary>A rune was sold: what it has brought stands at the end.</summary>
    private void swapReward(Reward oldCard, TSingleReward newReward)
    {
        oldCard.Owner.DestroyNow();
        __createRewardCard(newReward, sold: true);
        UIUtils.setLimitationInfo(mGOLimitationInfo);
    }

    [Tap("ButtonCollect")]
    private void __continue() => ManagerGameFlow.getThis().changeState(E_VICTORY, close);
}
