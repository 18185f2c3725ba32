using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>The player's league, row by row, and the best of all leagues.</summary>
public sealed class ScreenPVPMainLeaguesTab : Component
{
    [Part("Username")] private TextView username = null!;
    [Part("LevelValue")] private TextView level = null!;
    [Part("LeagueIcon")] private ImageView leagueIcon = null!;
    [Part("LeagueName")] private TextView leagueName = null!;
    [Part("LeaguePosition")] private TextView mLeaguePosition = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("TimeLeftData")] private TextView mGOTimer = null!;
    [Part("RewardsContainer")] private SceneObject mRewardsContainer = null!;
    [Part("RewardsList")] private SceneObject rewards = null!;
    [Part("ButtonLeague")] private CheckToggle mGOMyLeagueToggle = null!;
    [Part("ButtonTop100")] private CheckToggle mGOTopLeagueToggle = null!;
    [Part("Flag")] private SceneObject mFlag = null!;
    [Part("AnchorLoader")] private SceneObject mGOAnchorLoader = null!;
    [Part("EmptyState")] private SceneObject mGOEmptyState = null!;

    private UIScrollList? mScrollList;

    private static PVPManager Arena => PVPManager.Instance;

    public void configure()
    {
        UIUtils.setText(username, AvatarManager.Instance.Name);
        UIUtils.setText(level, ArenaTexts.Number(AvatarManager.Instance.Level));
        UIUtils.setText(leagueName, Arena.CurrentLeagueName);
        UIUtils.setText(amount, ArenaTexts.Number(Arena.MeInCurrentLeaderboard?.RankingPoints ?? 0));
        leagueIcon.Sprite = World.Current.Assets.Load<Sprite>(Arena.CurrentLeagueIcon);
        PVPManager.getVisualRewardBySku(Arena.getRewardByTierInCurrentLeague(Arena.getTierRewardInCurrentLeague(Arena.MyPositionInCurrentLeaderboard)))
            .addLoot(rewards, RewardsParser.eUIType.E_INLINE);
        Choose(top: false);
    }

    public void update() => UIUtils.setText(mGOTimer, Arena.seasonExpirationTime());

    protected override void OnCreated()
    {
        mGOMyLeagueToggle.Group = mGOTopLeagueToggle.Group = Owner.GetOrAdd<ToggleGroup>();
        mGOMyLeagueToggle.Changed += on => { if (on) Choose(top: false); };
        mGOTopLeagueToggle.Changed += on => { if (on) Choose(top: true); };
    }

    private void Choose(bool top)
    {
        mGOMyLeagueToggle.SetSilently(!top);
        mGOTopLeagueToggle.SetSilently(top);
        mRewardsContainer.SetActive(!top);
        UIUtils.setText(mLeaguePosition, ArenaTexts.Number(top ? Arena.TopLeaderboardRank : Arena.MyPositionInCurrentLeaderboard));
        // Whoever is not among the best has a place all the same.
        var isShown = !top || Arena.TopLeaderboardRank <= Arena.TopLeaderboardSize;
        mFlag.SetActive(isShown);
        UIUtils.setAlpha(mLeaguePosition.Owner, isShown ? 1 : 0.5f);
        mGOEmptyState.SetActive(false);
        mGOAnchorLoader.SetActive(true);
        if (mGOAnchorLoader.Node.Children.Count == 0) UIUtils.showNotBlockingLoader(mGOAnchorLoader);
        mScrollList?.clean();
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, false, false, false, "Filter",
            "Box", true, top ? UIScrollListFilterClass.idTopLeague() : UIScrollListFilterClass.idLeaderboard());
        var list = mScrollList;
        list.setCallbackLoaded(() =>
        {
            mGOAnchorLoader.SetActive(false);
            mGOEmptyState.SetActive(list.Count == 0);
        });
    }

    [Tap("ButtonRewards")] private void __leagueRewardsPressed() => ManagerGameFlow.getThis().changeState(E_ARENA_LEAGUES_REWARDS_INFO);
}
