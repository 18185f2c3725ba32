using Stonewake.Game.Summoning;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>What the town opens by itself when somebody comes: one thing after the other, and never two at once.</summary>
public sealed partial class ScreenCityBuilding
{
    public enum ePopupsState
    {
        E_PENDING_TRANSACTIONS, E_TUTORIAL_SKIPPED, E_DAILY_REWARDS, E_RATE_APP, E_SPECIAL_OFFERS, E_LOGIN, E_BUBBLE_TASK, E_EXCLUSIVE_STONE, E_CREATURE_OF_THE_MONTH, E_DONE,
    }

    private const int SWORD_ANIM_COUNT = 2;
    private const double SWORD_ANIM_TIME = 10;
    private const float Swing = 0.6f, Swung = 1.25f;

    [Part("BattleSword")] private SceneObject mGOBattleSword = null!;

    private readonly VisualFXManager swords = new();
    private ePopupsState mPopupState;
    private int mBattleSwordAnimPlay;
    private double mBattleSwordAnimPlayTime;
    private bool knowsOffers;

    public bool FinishedPopups => mPopupState == ePopupsState.E_DONE;

    private static PersistenceManager Seen => PersistenceManager.Instance;

    private void StepGreetings()
    {
        var flow = ManagerGameFlow.getThis();
        if (!LaunchSettings.Current.GreetsPlayer || !mCanvas3D.Loaded || mStrTo.Length > 0 || PopupManager.Instance.PopupsOpen || ScreenManager.Instance.exists("Splash")
            || flow.CurrentState != E_CITY_BUILDING || !flow.CanChangeState || !TutorialManager.Instance.IsFullyLoaded() || !TutorialManager.Instance.IsMainTutorialComplete() || TutorialManager.Instance.IsAnyTutorialRunning()) return;
        if (OpensHouses()) return;
        // Its picture may come late.
        if (mPopupState >= ePopupsState.E_BUBBLE_TASK && ManagerEvents.getThis().takePopup())
        {
            flow.changeState(E_CUSTOMIZER, null, nameof(PopupCustomizer.eCustomizerType.E_EVENT));
            return;
        }
        if (FinishedPopups) return;
        if (mPopupState == ePopupsState.E_PENDING_TRANSACTIONS)
        {
            mPopupState++;
            if (ShopManager.Instance.PendingTransactions is { Count: > 0 }) flow.changeState(E_CUSTOMIZER, null, nameof(PopupCustomizer.eCustomizerType.E_PENDING_TRANSACTION));
            return;
        }
        if (mPopupState == ePopupsState.E_TUTORIAL_SKIPPED)
        {
            mPopupState++;
            if (!Seen.ShowTutorialSkippedAll) return;
            (Seen.ShowTutorialSkippedAll, Seen.BubbleTaskInfo) = (false, true);
            PopupManager.Instance.enqueue("SkipTutorial", "SkipTutorial", "", UIManager.eUILayer.E_NORMAL_UI);
            return;
        }
        if (mPopupState == ePopupsState.E_RATE_APP)
        {
            mPopupState++;
            if (!SurveyManager.canOpenSurvey(SurveyManager.eType.E_LIKE_GAME)) return;
            SurveyManager.openSurveyPopup(SurveyManager.eType.E_LIKE_GAME);
            SurveyManager.tweakSurvey(SurveyManager.eType.E_LIKE_GAME);
            return;
        }
        if (mPopupState == ePopupsState.E_SPECIAL_OFFERS)
        {
            if (!knowsOffers && ShopManager.Instance.TriggeredOffersEnabled) return;
            mPopupState++;
            if (Owner.GetAllBelow<TriggeredOfferIcon>().Find(static icon => icon.AsksForPopup).Exists(out var offer)) offer.open(true);
            return;
        }
        var next = mPopupState switch
        {
            ePopupsState.E_DAILY_REWARDS when DailyRewardsManager.Instance.CanOpenPopup => E_DAILY_REWARDS,
            ePopupsState.E_LOGIN when !ComesFromLogin && PopupDialogLoginReminder.IsDue => E_REMIND_CONNECT,
            ePopupsState.E_BUBBLE_TASK when Seen.BubbleTaskInfo && Exists("BubbleTaskInfo") => E_BUBBLE_INFO,
            ePopupsState.E_EXCLUSIVE_STONE when ComesFromLogin && IsNewWeek() => E_ANNOUNCEMENT_EXCLUSIVE_STONE,
            ePopupsState.E_CREATURE_OF_THE_MONTH when ComesFromLogin && IsNewGuest() => E_ANNOUNCEMENT_COTM,
            _ => E_CITY_BUILDING,
        };
        mPopupState++;
        if (next == E_CITY_BUILDING) return;
        if (next == E_BUBBLE_INFO) Seen.BubbleTaskInfo = false;
        if (next == E_REMIND_CONNECT) Seen.RemindConnectPopupShown = true;
        flow.changeState(next);
    }

    /// <summary>The way into a battle draws the eye: twice for whoever has just come, then now and again.</summary>
    private void SwingSword()
    {
        swords.update();
        var now = World.Current.Clock.RealTime;
        if (mBattleSwordAnimPlayTime == 0) (mBattleSwordAnimPlayTime, mBattleSwordAnimPlay) = (now, ComesFromLogin ? 0 : SWORD_ANIM_COUNT);
        if (!FinishedPopups || swords.Updating || mBattleSwordAnimPlay >= SWORD_ANIM_COUNT && now - mBattleSwordAnimPlayTime < SWORD_ANIM_TIME) return;
        mBattleSwordAnimPlay++;
        mBattleSwordAnimPlayTime = now;
        swords.addScale(mGOBattleSword, Swing, 0, IEaseFunction.eType.E_SIN_PI, false, false, Vector3.One, new Vector3(Swung, Swung, 1));
    }

    /// <summary>Who has had enough of them is asked again next Monday.</summary>
    private static bool IsNewWeek()
    {
        if (TimeUtils.NowServer > Seen.MondayExclusiveStoneReset) Seen.AnnouncementExclusiveStone = true;
        return Seen.AnnouncementExclusiveStone && ExclusiveStonesManager.Instance.WeeklyDrop is not null;
    }

    private static bool IsNewGuest()
    {
        var now = TimeUtils.NowServer;
        var announced = ExclusiveStonesManager.Instance.GetLastCOTMAnnouncementDay(now.Day) + 30 * now.Month;
        if (Seen.LastAnnouncementCOTMStoneSeen != announced) Seen.AnnouncementCOTMStone = true;
        if (!Seen.AnnouncementCOTMStone || ExclusiveStonesManager.Instance.GuestOfTheMonth is null) return false;
        Seen.LastAnnouncementCOTMStoneSeen = announced;
        return true;
    }

    private static bool Exists(string popup) => World.Current.Assets.Load<ObjectTemplate>(PopupManager.GetPopupPath(popup)).Exists();
}
