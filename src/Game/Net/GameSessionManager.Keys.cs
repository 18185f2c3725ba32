/*
 * Keeps the few login values that must outlive a run: the account id, the refusal to sign in and
 * the identity whose game was declined. LoadKeys copies them from the preferences into fields, the
 * other code works on the fields, and SaveKeys writes them back together. LoadKeys must therefore
 * run before any setter, or a save would overwrite stored values with blank ones. The marketing id
 * goes its own way, outside LoadKeys and SaveKeys.
 */
namespace Stonewake.Game.Net;

public sealed partial class GameSessionManager
{
    private const string AnonymousPlatform = "game";
    private const string KEY_ANONYMOUS_PLATFORM_USER_ID = "Login.AnonymousPlatformUserID";
    private const string KEY_EXTERNAL_AUTH_CANCELLED = "GameCenter.CancelledAuth";
    private const string KEY_LAST_MERGE_POPUP_ID = "Merge.LastGCID";
    private const string KEY_GAMECENTER_MARKETING_ID = "GameCenter.MarketingID";

    private string m_strAnonymousPlatformUserID = "";
    private string m_strLastMergePopupID = "";
    private static readonly PerWorld<string> m_strGameCenterMarketingID = new(static () => "");
    private bool m_bIsSocialPlatformLoginCancelled;

    private static PreferenceStore Preferences => World.Current.Preferences;

    public string GetAnonymousPlatformUserID() => m_strAnonymousPlatformUserID;

    /// <summary>The account with which this device logs in.</summary>
    public void SetAnonymousPlatformUserID(string id)
    {
        m_strAnonymousPlatformUserID = id;
        SaveKeys();
    }

    /// <summary>The next login asks for a new account.</summary>
    public void ResetAnonymousPlatformUserID()
    {
        // Cleared first, because the call below saves this field too.
        m_strLastMergePopupID = "";
        SetAnonymousPlatformUserID("");
    }

    /// <summary>
    /// An id told in this run wins over the stored one, so "NotAvailable" hides an older stored id
    /// until the next run.
    /// </summary>
    public string GetDeviceMarketingID() =>
        m_strGameCenterMarketingID.Value is { Length: > 0 } told ? told : Preferences.GetText(KEY_GAMECENTER_MARKETING_ID);

    /// <summary>The platform's marketing id, which may come before there is a session. "NotAvailable" counts for this run only.</summary>
    public static void OnGetGameCenterMarketingID(JsonNode? response)
    {
        var id = m_strGameCenterMarketingID.Value = response.Text("marketingID");
        if (id == "NotAvailable") return;
        Preferences.SetText(KEY_GAMECENTER_MARKETING_ID, id);
        Preferences.Save();
    }

    public void LoadKeys()
    {
        m_strAnonymousPlatformUserID = Preferences.GetText(KEY_ANONYMOUS_PLATFORM_USER_ID);
        // Only 1 counts as cancelled.
        m_bIsSocialPlatformLoginCancelled = Preferences.GetInt(KEY_EXTERNAL_AUTH_CANCELLED) == 1;
        m_strLastMergePopupID = Preferences.GetText(KEY_LAST_MERGE_POPUP_ID);
    }

    public void SaveKeys()
    {
        Preferences.SetText(KEY_ANONYMOUS_PLATFORM_USER_ID, m_strAnonymousPlatformUserID);
        Preferences.SetInt(KEY_EXTERNAL_AUTH_CANCELLED, m_bIsSocialPlatformLoginCancelled ? 1 : 0);
        Preferences.SetText(KEY_LAST_MERGE_POPUP_ID, m_strLastMergePopupID);
        Preferences.Save();
    }
}
