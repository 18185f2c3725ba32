using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.City;

/// <summary>What the town opens by itself when somebody comes: one thing a visit. The others wait for the next one.</summary>
public sealed partial class ScreenCityBuilding
{
    public enum ePopupsState
    {
        E_PENDING_TRANSACTIONS, E_TUTORIAL_SKIPPED, E_DAILY_REWARDS, E_RATE_APP, E_SPECIAL_OFFERS,
        E_LOGIN, E_EVENTS, E_BUBBLE_TASK, E_EXCLUSIVE_STONE, E_CREATURE_OF_THE_MONTH, E_DONE,
    }

    private const int SWORD_ANIM_COUNT = 2;
    private const double SWORD_ANIM_TIME = 10;
    /// <summary>Seconds.</summary>
    private const double Arrival = 2;
    private const float Swing = 0.6f, Swung = 1.25f;

    [Part("BattleSword")] private SceneObject mGOBattleSword = null!;

    private readonly VisualFXManager swords = new();
    private ePopupsState mPopupState;
    private int mBattleSwordAnimPlay;
    private double mBattleSwordAnimPlayTime;
    private double arrived;
    private Vector2 pointer;
    private bool knowsOffers, hasGreeted;

    public bool FinishedPopups => mPopupState == ePopupsState.E_DONE;

    private static PersistenceManager Seen => PersistenceManager.Instance;

    private void StepGreetings()
    {
        var (flow, lessons) = (ManagerGameFlow.getThis(), TutorialManager.Instance);
        if (!LaunchSettings.Current.GreetsPlayer || !mCanvas3D.Loaded || mStrTo.Length > 0
            || PopupManager.Instance.PopupsOpen || ScreenManager.Instance.exists("Splash")
            || flow.CurrentState != E_CITY_BUILDING || !flow.CanChangeState || !lessons.IsFullyLoaded() || !lessons.IsMainTutorialComplete()) return;
        if (OpensHouses() || hasGreeted) return;
        var now = World.Current.Clock.RealTime;
        // Who is on his way to a button isn't held up.
        var input = InputState.Current;
        if (arrived == 0 || input.IsHeld || input.Position != pointer) (arrived, pointer) = (now, input.Position);
        if (Seen.ShowTutorialSkippedAll) Greet(SkippedLessons);
        else if (lessons.IsAnyTutorialRunning()) Greet(null);
        // First the town itself is seen, and somebody may have something to say.
        else if (now - arrived < Arrival || mPopupState == ePopupsState.E_SPECIAL_OFFERS && !knowsOffers && ShopManager.Instance.TriggeredOffersEnabled) return;
        else if (Greeting(mPopupState) is { } greeting) Greet(greeting);
        else if (!FinishedPopups) mPopupState++;
    }

    private void Greet(Action? greeting)
    {
        (hasGreeted, mPopupState) = (true, ePopupsState.E_DONE);
        if (greeting is null) return;
        greeting();
        PointerRouter.Current.Surprised();
    }

    /// <summary>None if there is nothing to say.</summary>
    private Action? Greeting(ePopupsState kind)
    {
        return kind switch
        {
            ePopupsState.E_PENDING_TRANSACTIONS when ShopManager.Instance.PendingTransactions is { Count: > 0 } => To(E_CUSTOMIZER,
                nameof(PopupCustomizer.eCustomizerType.E_PENDING_TRANSACTION)),
            ePopupsState.E_DAILY_REWARDS when Knows("dailyReward") && DailyRewardsManager.Instance.CanOpenPopup => To(E_DAILY_REWARDS),
            ePopupsState.E_RATE_APP when SurveyManager.canOpenSurvey(SurveyManager.eType.E_LIKE_GAME) => AskForOpinion,
            ePopupsState.E_SPECIAL_OFFERS when Owner.GetAllBelow<TriggeredOfferIcon>().Find(static icon => icon.AsksForPopup)
                .Exists(out var offer) => () => offer.open(true),
            ePopupsState.E_LOGIN when !ComesFromLogin && PopupDialogLoginReminder.IsDue => RemindToConnect,
            // Its picture may come late.
            ePopupsState.E_EVENTS or ePopupsState.E_DONE when Knows("events") && ManagerEvents.getThis().takePopup() => To(E_CUSTOMIZER,
                nameof(PopupCustomizer.eCustomizerType.E_EVENT)),
            ePopupsState.E_BUBBLE_TASK when Seen.BubbleTaskInfo && MissionsManager.Instance.HasBubbles && Exists("BubbleTaskInfo") => ExplainTasks,
            ePopupsState.E_EXCLUSIVE_STONE when Knows("offers") && IsNewWeek()
                && Seen.announce("stone", TimeUtils.NowServer) => To(E_ANNOUNCEMENT_EXCLUSIVE_STONE),
            ePopupsState.E_CREATURE_OF_THE_MONTH when Knows("offers") && IsNewGuest() && Seen.announce("guest", TimeUtils.NowServer) => To(E_ANNOUNCEMENT_COTM),
            _ => null,
        };

        static Action To(ManagerGameFlow.eGameState place, string what = "") => () => ManagerGameFlow.getThis().changeState(place, null, what);
        static bool Knows(string feature) => AvatarManager.Instance.IsFeatureObtained(feature);
    }

    private static void RemindToConnect()
    {
        Seen.RemindConnectPopupShown = true;
        ManagerGameFlow.getThis().changeState(E_REMIND_CONNECT, null, "");
    }

    private static void ExplainTasks()
    {
        Seen.BubbleTaskInfo = false;
        ManagerGameFlow.getThis().changeState(E_BUBBLE_INFO, null, "");
    }

    private static void SkippedLessons()
    {
        Seen.ShowTutorialSkippedAll = false;
        PopupManager.Instance.enqueue("SkipTutorial", "SkipTutorial", "", UIManager.eUILayer.E_NORMAL_UI);
    }

    private static void AskForOpinion()
    {
        SurveyManager.openSurveyPopup(SurveyManager.eType.E_LIKE_GAME);
        SurveyManager.tweakSurvey(SurveyManager.eType.E_LIKE_GAME);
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
