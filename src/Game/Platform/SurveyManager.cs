using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel.eDifficultyLevel;

namespace Stonewake.Game.Platform;

/// <summary>Asks now and then how players like the game. What they answer leads to a page; while that has no address, nobody is asked.</summary>
public static class SurveyManager
{
    public enum eType { E_OPEN_BETA, E_LIKE_GAME, E_LIKE_GAME_RATE_GAME, E_LIKE_GAME_FEEDBACK }

    private const string FirstRegion = "region_0000";
    private const int AskedInARow = 2, DaysBetween = 2, DaysOfRest = 365;

    private static PersistenceManager Seen => PersistenceManager.Instance;

    /// <summary>True once for each occasion.</summary>
    public static bool canOpenSurvey(eType surveyType)
    {
        if (!HasPage(surveyType)) return false;
        if (surveyType == eType.E_OPEN_BETA)
            return TutorialManager.Instance.IsMainTutorialComplete() && !Seen.OBSurveyDisabled && Seen.CanOpenOBSurvey == 0
                && LevelManager.Instance.getInGameRegion(FirstRegion)?.hasPlayedAllLevelsOnDifficulty(E_EASY) == true;
        if (surveyType != eType.E_LIKE_GAME || !Seen.LikeGameEnabled || !Seen.LikeGameAvailable || TimeUtils.NowUTCDouble < Seen.LikeGameTimeStamp)
            return false;
        Seen.LikeGameAvailable = false;
        return true;
    }

    /// <summary>Notes that somebody was asked. After three times there is a year of rest.</summary>
    public static void tweakSurvey(eType surveyType)
    {
        if (!TutorialManager.Instance.IsMainTutorialComplete()) return;
        if (surveyType == eType.E_OPEN_BETA && !Seen.OBSurveyDisabled) Seen.CanOpenOBSurvey++;
        if (surveyType != eType.E_LIKE_GAME) return;
        var rests = Seen.LikeGameOpennings > AskedInARow;
        Seen.LikeGameOpennings = rests ? 0 : Seen.LikeGameOpennings + 1;
        Seen.LikeGameTimeStamp = (int)(TimeUtils.NowUTCDouble + (rests ? DaysOfRest : DaysBetween) * TimeUtils.DAY_TO_SECONDS);
    }

    public static void openSurveyPopup(eType type)
    {
        var name = type switch
        {
            eType.E_OPEN_BETA => "DialogConfirmGoToSurvey",
            eType.E_LIKE_GAME when Seen.LikeGameTimeStamp <= 0 => "DialogLikeGame",
            eType.E_LIKE_GAME_FEEDBACK => "DialogGiveUsFeedback",
            _ => "ReviewReminder",
        };
        if (!PopupManager.Instance.exists(name)) PopupManager.Instance.enqueue(name, name, "", UIManager.eUILayer.E_NORMAL_UI);
    }

    public static void launchSurvey(eType type)
    {
        if (type == eType.E_LIKE_GAME_RATE_GAME) ManagerGameFlow.getThis().openRateUs();
        else if (HasPage(type) && type != eType.E_LIKE_GAME)
            DeviceUtilsManager.SharedInstance.OpenExternalURL(type == eType.E_OPEN_BETA
                ? Pages!.m_strSurveyURL + GameSessionManager.SharedInstance.GetUID()
                : Pages!.m_strForumURL);
    }

    private static ZephraSettings? Pages => ZephraSettings.Current;

    private static bool HasPage(eType type) => Pages is { } pages && type switch
    {
        eType.E_OPEN_BETA => pages.m_strSurveyURL.Length > 0,
        eType.E_LIKE_GAME_RATE_GAME => pages.m_strRatingURL.Length > 0,
        eType.E_LIKE_GAME_FEEDBACK => pages.m_strForumURL.Length > 0,
        // Yes leads to the rating, no to the forum.
        _ => pages.m_strRatingURL.Length > 0 && pages.m_strForumURL.Length > 0,
    };
}
