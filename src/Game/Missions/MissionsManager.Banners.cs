using Stonewake.Engine.Ui;
using static Stonewake.Game.Missions.IMission.eMissionType;

namespace Stonewake.Game.Missions;

/// <summary>Tells the player what he has done.</summary>
public sealed partial class MissionsManager
{
    private const string RESOURCE_AUDIO_BAND_COMPLETED = GlobalConstants.MENUS_SFX_FOLDER + "achievement_complete";

    /// <summary>Seconds.</summary>
    private const double Pause = 1;

    /// <summary>Each with what the player has done for it.</summary>
    private readonly List<(IMission.eMissionType Type, string Deed)> mLastMissions = [];
    private AchievementCompleted? mGONotification;
    private double quietUntil;

    /// <summary>A task that was done while there was another banner, which comes first.</summary>
    private string doneTask = "";

    private bool HasNews => mLastMissions.Count > 0 || mToShowLiveEvents.Count > 0 && !TutorialManager.Instance.KeepsBack("EventsButton");

    /// <summary>From the player's arrival in the town until he is logged out.</summary>
    public bool CanShowNotifications { get; set; }

    /// <summary>Once for each, and for those of the day once a day.</summary>
    /// <returns>False for what the player knows already.</returns>
    public bool showInGameNotificationWhenCompleted(IMission mission)
    {
        if (!mission.FitsAvatarLevel) return false;
        var (kept, isOfTask) = (PersistenceManager.Instance, mission.MissionType == E_BUBBLE);
        var shown = (isOfTask ? kept.BubbleMissionsShown : kept.MissionsShown).Split(',', StringSplitOptions.RemoveEmptyEntries);
        if (shown.Contains(mission.Sku)) return false;
        var now = string.Join(',', [.. shown, mission.Sku]);
        if (isOfTask)
        {
            kept.BubbleMissionsShown = now;
            ShowTaskProgress(mission);
            return true;
        }
        kept.MissionsShown = now;
        // A newcomer learns of errands first, and of events later.
        var button = mission.MissionType == E_EVENT ? "EventsButton" : "MissionsButton";
        if (!TutorialManager.Instance.KeepsBack(button)) mLastMissions.Add((mission.MissionType, mission.Text));
        GameNotificationsManager.Instance.forceExecute();
        return true;
    }

    /// <summary>Only the current task speaks, and in a battle also before it is done.</summary>
    private void ShowTaskProgress(IMission mission)
    {
        if (!CanShowNotifications || mission.Group != mBubblesCurrentTaskSku || !TutorialManager.Instance.IsMainTutorialComplete()) return;
        var done = IsDone(mission.Group);
        if (mGONotification.Exists() || HasNews)
        {
            if (done) doneTask = mission.Group;
            return;
        }
        if (done || ScreenManager.getGameScene() is not null)
            UIUtils.showBannerText(done ? "TID_BUBBLES_TASK_FEEDBACK_COMPLETED" : "TID_BUBBLES_TASK_FEEDBACK_UPDATED");
        GameNotificationsManager.Instance.forceExecute();
    }

    /// <summary>A banner would lie over the title of a popup, over a creature that has just woken up, or beside what somebody explains.</summary>
    private static bool IsSomethingCelebrated => Tutorial.TutorialManager.Instance.IsShowing || PopupManager.Instance.PopupsOpen
        || ScreenManager.Instance.exists("Gatcha") || ScreenManager.Instance.exists("NewCreature") || ScreenManager.Instance.exists("GodAltarResult");

    /// <summary>One banner stands for everything that was done at the same time.</summary>
    private void UpdateBanners()
    {
        if (doneTask.Length > 0 && !HasNews && !mGONotification.Exists() && !IsSomethingCelebrated)
        {
            if (doneTask == mBubblesCurrentTaskSku) UIUtils.showBannerText("TID_BUBBLES_TASK_FEEDBACK_COMPLETED");
            doneTask = "";
        }
        if (!CanShowNotifications || !HasNews || mGONotification.Exists() || !TutorialManager.Instance.IsMainTutorialComplete()) return;
        // What was said may lead to something that is shown.
        if (IsSomethingCelebrated) quietUntil = World.Current.Clock.RealTime + Pause;
        if (World.Current.Clock.RealTime < quietUntil) return;
        // An event waits until all else is told.
        if (mLastMissions.Count == 0) mLastMissions.Add((E_TRIGGERED_EVENT, ""));
        var first = mLastMissions[0];
        var deed = mLastMissions.Count == 1 ? first.Deed : "";
        mLastMissions.Clear();
        mGONotification = UIManager.Instance.openLayer(UIManager.eUILayer.E_FRONT_UI).Make<AchievementCompleted>(AchievementCompleted.TemplateOf(first.Type));
        mGONotification.configure(first.Type, deed);
        if (first.Type == E_TRIGGERED_EVENT) saveTriggeredEventToPersistance();
        UIManager.Instance.addElementToLayer(mGONotification.Owner, UIManager.eUILayer.E_FRONT_UI, keepTransform: false);
        GameAudioManager.SharedInstance.PlayUISound(RESOURCE_AUDIO_BAND_COMPLETED);
    }
}

/// <summary>A banner over whatever the player does.</summary>
public sealed class AchievementCompleted : FloatingText
{
    internal static string TemplateOf(IMission.eMissionType type) => "UI/Prefabs/Screens & Popups/Achievement" + type switch
    {
        E_EVENT => "EventCompleted",
        E_TRIGGERED_EVENT => "EventUnlocked",
        _ => "Completed",
    };

    /// <summary>In a battle a boss has its bar right below.</summary>
    private const float AboveBoss = 9;

    [Part("What")] private TextView what = null!;

    /// <param name="deed">What the player has done; empty if it was more than one thing.</param>
    public void configure(IMission.eMissionType type, string deed)
    {
        UIUtils.setText(text, TranslationsManager.Instance.get(type switch
        {
            E_ACHIEVEMENT => "TID_ACHIEVEMENT_COMPLETED",
            E_TRIGGERED_EVENT => "TID_EVENT_UNLOCKED",
            _ => "TID_MISSION_COMPLETED",
        }));
        UIUtils.setText(what, deed);
        what.Owner.SetActive(deed.Length > 0);
    }

    protected override void OnCreated()
    {
        if (ScreenUI.Open.Exists()) RectNode.AnchoredPosition += new Vector2(0, AboveBoss);
        base.OnCreated();
    }
}
