using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Missions;

/// <summary>Today's errands and the long ones. Parameters: nothing, "achievements", or a region whose errands are meant.</summary>
public sealed class ScreenMissions : IScreen
{
    /// <summary>Seconds until the player has seen what is new today.</summary>
    private const double SeenAfter = 2;

    [Part("ButtonGroup")] private SceneObject tabs = null!;
    [Part("DailyMissions")] private ScreenMissionsMissions mDailyMissionsTab = null!;
    [Part("Achievements")] private ScreenMissionsAchievements mAchievementsTab = null!;

    private ButtonGroup mButtonGroup = null!;
    private int mCurrentTab = -1;

    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override bool IsFullyLoaded => mDailyMissionsTab.IsFullyLoaded && mAchievementsTab.IsFullyLoaded;
    public override Action? BackCallback => __back;
    public override Action? HomeCallback => __back;

    /// <summary>For the tutorial.</summary>
    public SceneObject? FirstCollectButtonAchievement => mAchievementsTab.FirstCollectButton;

    private static bool IsTutorial => MissionsManager.Instance.haveToCollectOrInProgress(true);

    public override void configure(string parameters)
    {
        var regions = LevelManager.Instance.InGameRegions.ToList();
        var slot = 1 + regions.FindIndex(region => region.Sku == parameters && region.CanBePlayed);
        mDailyMissionsTab.configure();
        mAchievementsTab.configure(slot);
        mButtonGroup = new ButtonGroup(__setTab, tabs, "", autoClickFirst: false);
        mButtonGroup.setEnabled(0, !IsTutorial);
        mButtonGroup.forceClick(IsTutorial || slot > 0 || parameters == "achievements" ? 1 : 0);
    }

    public override void translate()
    {
        __setTitleTID(mCurrentTab == 0 ? "TID_DAILY_MISSIONS_TITLE" : "TID_ACHIEVEMENTS_TITLE");
        mDailyMissionsTab.translate();
        mAchievementsTab.translate();
    }

    /// <summary>Something was collected.</summary>
    public void reorder()
    {
        mDailyMissionsTab.reorder();
        mAchievementsTab.reorder();
        mButtonGroup.setEnabled(0, !IsTutorial);
    }

    /// <summary>Purchases count, too. Nobody is led to another page by them.</summary>
    public override void shopClosed()
    {
        mDailyMissionsTab.reorder();
        mAchievementsTab.refresh();
    }

    /// <summary>A new day has begun.</summary>
    public void reload()
    {
        __setTab(mCurrentTab, true);
        mDailyMissionsTab.configure();
        mAchievementsTab.configure(0);
    }

    private void __setTab(int tab, bool force)
    {
        mCurrentTab = tab;
        UIUtils.setGOVisible(mDailyMissionsTab.Owner, tab == 0);
        UIUtils.setGOVisible(mAchievementsTab.Owner, tab == 1);
        __setTitleTID(tab == 0 ? "TID_DAILY_MISSIONS_TITLE" : "TID_ACHIEVEMENTS_TITLE");
        Run(Seen());

        IEnumerator<Wait?> Seen()
        {
            yield return Wait.Seconds(SeenAfter);
            if (mCurrentTab == 0) PersistenceManager.Instance.SeenDailyMissions = true;
        }
    }

    private void __back()
    {
        PersistenceManager.Instance.SeenDailyMissions = true;
        ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, close);
    }
}

/// <summary>A list of missions on a page of the screen.</summary>
public abstract class MissionsPage : Component
{
    private UIScrollList? mScrollList;

    public bool IsFullyLoaded => mScrollList?.Loaded != false;

    public SceneObject? FirstCollectButton
    {
        get
        {
            for (var i = 0; i < mScrollList?.Count; i++)
                if (mScrollList.getAt(i).Exists(out var row) && row.Get<IScreenMissionsItem>().Exists(out var item) && item.CollectButton.Exists())
                    return item.CollectButton;
            return null;
        }
    }

    public virtual void translate() => mScrollList?.translate();

    public virtual void reorder()
    {
        if (mScrollList is not null && mScrollList.Box.Exists(out var box)) mScrollList.Filter?.mFilterType.reorder(box);
    }

    protected void Show(UIScrollListFilterClass missions) => mScrollList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL,
        Owner, multiple: false, center: false, canPick: false, "", "Box", scrollBar: true, missions);
}

public sealed class ScreenMissionsMissions : MissionsPage
{
    [Part("ReloadsIn")] private Countdown reloadsIn = null!;
    [Part("OfToday")] private TextView ofToday = null!;
    [Part("OfTodayBar")] private ImageView ofTodayBar = null!;
    [Part("GiftOfToday")] private SceneObject gift = null!;

    public void configure()
    {
        Show(UIScrollListFilterClass.idAchievementsMissions(true, ""));
        reloadsIn.follow(static () => MissionsManager.Instance.SecondsOfToday);
        ShowProgress();
    }

    public override void reorder()
    {
        base.reorder();
        ShowProgress();
    }

    /// <summary>The last errand asks for the others and does not count itself.</summary>
    private void ShowProgress()
    {
        var (done, all) = MissionsManager.Instance.ProgressOfToday;
        UIUtils.setText(ofToday, string.Create(CultureInfo.InvariantCulture, $"{done}/{all}"));
        ofTodayBar.FillAmount = all == 0 ? 0 : (float)done / all;
        gift.SetActive(MissionsManager.Instance.PaysForAllOfToday);
    }
}

/// <summary>Achievements: in the first place those of everywhere, then those of each region.</summary>
public sealed class ScreenMissionsAchievements : MissionsPage
{
    [Part("ButtonGroup")] private SceneObject toggles = null!;
    [Part("ListTitle")] private TextView mRegionName = null!;
    [Part("ThumbAchievements")] private TextureView mThumbAchievements = null!;

    private ButtonGroup? mButtonArea;
    private int mCurrentRegion;

    private static DungeonContent.TRegion? RegionAt(int slot) => LevelManager.Instance.InGameRegions.ElementAtOrDefault(slot - 1);
    private static string SkuAt(int slot) => RegionAt(slot)?.Sku ?? "";

    public void configure(int region)
    {
        mButtonArea ??= new ButtonGroup((slot, forced) =>
        {
            if (forced || slot != mCurrentRegion) Choose(slot);
        }, toggles, "", autoClickFirst: false);
        mButtonArea.forceClick(Next(region));
        refreshNotifications();
    }

    public override void translate()
    {
        base.translate();
        UIUtils.setText(mRegionName, TranslationsManager.Instance.get(RegionAt(mCurrentRegion)?.Name ?? "TID_ACHIEVEMENTS_GENERAL"));
    }

    public override void reorder()
    {
        refresh();
        if (Next(mCurrentRegion) is var next && next != mCurrentRegion) mButtonArea!.forceClick(next);
    }

    public void refresh()
    {
        base.reorder();
        refreshNotifications();
    }

    /// <summary>This page as long as a prize waits there, then the first one where one does.</summary>
    private int Next(int slot)
    {
        var waiting = Enumerable.Range(0, mButtonArea!.Buttons.Count).Where(static slot => IsOpen(slot) && Waiting(slot) > 0).ToArray();
        return waiting.Length == 0 || waiting.Contains(slot) ? slot : waiting[0];
    }

    private void Choose(int slot)
    {
        mCurrentRegion = slot;
        Show(UIScrollListFilterClass.idAchievementsMissions(false, SkuAt(slot)));
        UIUtils.setAlpha(mThumbAchievements.Owner, slot == 0 ? 0 : 1);
        if (RegionAt(slot) is { } region)
            mThumbAchievements.Texture = World.Current.Assets.Load<Texture>($"Scene/Backgrounds/{region.Path}/UI/thumbachievements");
        translate();
    }

    private void refreshNotifications()
    {
        for (var slot = 0; slot < mButtonArea!.Buttons.Count; slot++)
        {
            mButtonArea.setEnabled(slot, IsOpen(slot));
            if (mButtonArea.Buttons[slot].FindBelow("notificationParent").Exists(out var place) && place.Get<NotificationGlobe>().Exists(out var badge))
                badge.Show(Waiting(slot));
        }
    }

    private static bool IsOpen(int slot) => (slot == 0 || RegionAt(slot)?.CanBePlayed == true)
        && Enum.GetValues<MissionStatus.eStatus>().Any(status => Count(slot, status) > 0);
    private static int Waiting(int slot) => Count(slot, MissionStatus.eStatus.E_CAN_BE_GRANTED);
    private static int Count(int slot, MissionStatus.eStatus status) => MissionsManager.Instance.getAchievements(status, SkuAt(slot), false, false).Count;
}
