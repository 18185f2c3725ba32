using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>What the town opens by itself when somebody comes: one window after the other.</summary>
public sealed partial class ScreenCityBuilding
{
    public enum ePopupsState
    {
        E_PENDING_TRANSACTIONS, E_TUTORIAL_SKIPPED, E_DAILY_REWARDS, E_BUBBLE_TASK, E_RATE_APP, E_SURVEY, E_SPECIAL_OFFERS, E_EVENTS, E_LOGIN, E_DONE,
    }

    /// <summary>Not that of their numbers.</summary>
    private static readonly ePopupsState[] Order =
    [
        ePopupsState.E_PENDING_TRANSACTIONS, ePopupsState.E_TUTORIAL_SKIPPED, ePopupsState.E_DAILY_REWARDS, ePopupsState.E_RATE_APP, ePopupsState.E_SURVEY,
        ePopupsState.E_SPECIAL_OFFERS, ePopupsState.E_LOGIN, ePopupsState.E_EVENTS, ePopupsState.E_BUBBLE_TASK, ePopupsState.E_DONE,
    ];

    private const int SWORD_ANIM_COUNT = 2, LastLevelOfTasks = 10;
    private const double SWORD_ANIM_TIME = 10;
    private const float Swing = 0.6f, Swung = 1.25f;

    [Part("BattleSword")] private SceneObject mGOBattleSword = null!;
    [Part("BubbleTasksHint")] private SceneObject mGOBubbleTasksHint = null!;

    private static readonly PerWorld<bool> isPopupPending = new();

    private readonly VisualFXManager swords = new();
    private ePopupsState mPopupState;
    private int mBattleSwordAnimPlay;
    private double mBattleSwordAnimPlayTime;
    private bool mShownAnnouncement, mShownAnnouncementCOTM;

    /// <summary>Something was granted that a popup tells of.</summary>
    public static bool needsToShowPendingPopup { get => isPopupPending.Value; set => isPopupPending.Value = value; }

    public bool FinishedPopups => mPopupState == ePopupsState.E_DONE;

    private static PersistenceManager Seen => PersistenceManager.Instance;

    /// <summary>Nothing opens over something else, or while somebody speaks.</summary>
    private bool IsQuiet => LaunchSettings.Current.GreetsPlayer && mCanvas3D.Loaded && mStrTo.Length == 0 && IsInSight
        && !PopupManager.Instance.PopupsOpen && !ManagerEvents.getThis().AwaitsGift && !ScreenManager.Instance.exists("Splash")
        && ManagerGameFlow.getThis().CurrentState == E_CITY_BUILDING && ManagerGameFlow.getThis().CanChangeState
        && TutorialManager.Instance.IsFullyLoaded() && TutorialManager.Instance.IsMainTutorialComplete()
        && !TutorialManager.Instance.IsAnyTutorialRunning() && !TutorialFactory.IsMessageObjectCreated;

    private void StepGreetings()
    {
        if (!IsQuiet || OpensHouses()) return;
        if (needsToShowPendingPopup) (mPopupState, needsToShowPendingPopup) = (ePopupsState.E_EVENTS, false);
        var isAtOffers = mPopupState == ePopupsState.E_SPECIAL_OFFERS;
        var waitsForStore = isAtOffers && !ShopManager.isShopReady();
        if (isAtOffers && !waitsForStore && !knowsOffers && ShopManager.Instance.TriggeredOffersEnabled) return;
        if (!waitsForStore)
        {
            if (isAtOffers) mShowTriggeredOffersPopup = false;
            Greet(mPopupState);
            if (!FinishedPopups) mPopupState = Order[Array.IndexOf(Order, mPopupState) + 1];
        }
        if (Seen.PromotionSku is { Length: > 0 } promotion && ShopManager.Instance.realBuy(promotion)) Seen.PromotionSku = "";
        if (ComesFromLogin && (FinishedPopups || waitsForStore) && IsQuiet) Announce();
    }

    /// <summary>Newcomers don't hear of what lessons still keep back.</summary>
    private void Greet(ePopupsState kind)
    {
        var (flow, popups, lessons) = (ManagerGameFlow.getThis(), PopupManager.Instance, TutorialManager.Instance);
        switch (kind)
        {
            case ePopupsState.E_PENDING_TRANSACTIONS when ShopManager.Instance.PendingTransactions is { Count: > 0 }:
                flow.surprise(E_CUSTOMIZER, nameof(PopupCustomizer.eCustomizerType.E_PENDING_TRANSACTION));
                break;
            case ePopupsState.E_TUTORIAL_SKIPPED when Seen.ShowTutorialSkippedAll:
                (Seen.ShowTutorialSkippedAll, Seen.BubbleTaskInfo) = (false, true);
                popups.surprise(static () => PopupManager.Instance.enqueue("SkipTutorial", "SkipTutorial", "", UIManager.eUILayer.E_NORMAL_UI));
                break;
            case ePopupsState.E_DAILY_REWARDS when DailyRewardsManager.Instance.CanOpenPopup && !lessons.KeepsBack("ButtonDailyReward"):
                flow.surprise(E_DAILY_REWARDS);
                break;
            case ePopupsState.E_RATE_APP when SurveyManager.canOpenSurvey(SurveyManager.eType.E_LIKE_GAME):
                popups.surprise(static () => SurveyManager.openSurveyPopup(SurveyManager.eType.E_LIKE_GAME));
                SurveyManager.tweakSurvey(SurveyManager.eType.E_LIKE_GAME);
                break;
            case ePopupsState.E_SPECIAL_OFFERS when Owner.GetAllBelow<TriggeredOfferIcon>().Find(static icon => icon.AsksForPopup).Exists(out var offer):
                popups.surprise(() => offer.open(true));
                break;
            case ePopupsState.E_LOGIN when !ComesFromLogin && PopupDialogLoginReminder.IsDue:
                Seen.RemindConnectPopupShown = true;
                flow.surprise(E_REMIND_CONNECT);
                break;
            // Its picture may come late.
            case ePopupsState.E_EVENTS or ePopupsState.E_DONE when !lessons.KeepsBack("EventsButton") && ManagerEvents.getThis().takePopup():
                flow.surprise(E_CUSTOMIZER, nameof(PopupCustomizer.eCustomizerType.E_EVENT));
                break;
            case ePopupsState.E_BUBBLE_TASK when Seen.BubbleTaskInfo:
                Seen.BubbleTaskInfo = false;
                // Whoever has done them all has only come to another computer.
                if (MissionsManager.Instance.getCurrentBubbleTaskSku().Length > 0) flow.surprise(E_BUBBLE_INFO);
                break;
        }
    }

    /// <summary>For whoever has just come: the week's stone and the month's guest, each until he has had enough of it.</summary>
    private void Announce()
    {
        if (!mShownAnnouncement && IsNewWeek()) mShownAnnouncement = ManagerGameFlow.getThis().surprise(E_ANNOUNCEMENT_EXCLUSIVE_STONE);
        else if (!mShownAnnouncementCOTM && IsNewGuest()) mShownAnnouncementCOTM = ManagerGameFlow.getThis().surprise(E_ANNOUNCEMENT_COTM);
    }

    private static bool IsNewWeek()
    {
        if (TimeUtils.NowServer > Seen.MondayExclusiveStoneReset) Seen.AnnouncementExclusiveStone = true;
        return Seen.AnnouncementExclusiveStone && ExclusiveStonesManager.Instance.WeeklyDrop is not null
            && !TutorialManager.Instance.KeepsBack("AnnouncementExclusiveStone");
    }

    private static bool IsNewGuest()
    {
        var now = TimeUtils.NowServer;
        var announced = ExclusiveStonesManager.Instance.GetLastCOTMAnnouncementDay(now.Day) + 30 * now.Month;
        if (Seen.LastAnnouncementCOTMStoneSeen != announced) Seen.AnnouncementCOTMStone = true;
        if (!Seen.AnnouncementCOTMStone || ExclusiveStonesManager.Instance.GuestOfTheMonth is null
            || TutorialManager.Instance.KeepsBack("AnnouncementCOTM")) return false;
        Seen.LastAnnouncementCOTMStoneSeen = announced;
        return true;
    }

    /// <summary>It shows where the tasks of the first weeks are.</summary>
    public void showBubbleTasksButtonHint()
    {
        mGOBubbleTasksHint.SetActive(true);
        UIUtils.uiTrigger("rotate", mGOBubbleTasksHint);
        if (!swords.Updating) swords.addScale(mGOBubbleTasksHint.GetAbove<PushButton>()!.Owner.FindBelow("Icon"),
            Swing, 0, IEaseFunction.eType.E_SIN_PI, false, false, Vector3.One, new Vector3(Swung, Swung, 1));
    }

    /// <summary>The way into a battle draws the eye: twice for whoever has just come, later three times for whoever stays, then now and again.</summary>
    private void SwingSword()
    {
        swords.update();
        var now = World.Current.Clock.RealTime;
        if (mBattleSwordAnimPlayTime == 0) (mBattleSwordAnimPlayTime, mBattleSwordAnimPlay) = (now, ComesFromLogin ? 0 : -1);
        var isInARow = mBattleSwordAnimPlay is >= 0 and < SWORD_ANIM_COUNT;
        if (!FinishedPopups || swords.Updating || !isInARow && now - mBattleSwordAnimPlayTime < SWORD_ANIM_TIME) return;
        mBattleSwordAnimPlay++;
        mBattleSwordAnimPlayTime = now;
        swords.addScale(mGOBattleSword, Swing, 0, IEaseFunction.eType.E_SIN_PI, false, false, Vector3.One, new Vector3(Swung, Swung, 1));
    }
}
