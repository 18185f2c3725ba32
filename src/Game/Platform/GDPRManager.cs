using System.Globalization;

namespace Stonewake.Game.Platform;

/// <summary>What the player's country asks before his data may be used, and what he has answered. Both are kept on the device; the
/// server hears of an answer as soon as it can.</summary>
public sealed class GDPRManager : Component
{
    private const string AgeByLocation = "/api/gdpr/childAgeByLocation", SetPrivacy = "/api/privacy/set";
    private const double NOTIFY_SERVER_RETRY_WAIT_TIME = 5;
    private const string Enabled = "GDPR.FeatureEnabled", MinimumAge = "GDPR.CountryAgeRestriction",
        ConsentRequired = "GDPR.CountryConsentRequired", Country = "GDPR.UserCountry",
        Age = "GDPR.UserAge", Tracking = "GDPR.UserConsentGiven", Marketing = "GDPR.UserMarketingConsentGiven",
        NeedsSync = "GDPR.UserNeedsToSyncWithServer", Told = "GDPR.ToldAccount", Presumed = "GDPR.AnswersPresumed";

    public enum ENotifyConsentState { InSync, WaitingToNotifyServer, WaitingForServerResponse }

    /// <summary>Hears when the consent information is there.</summary>
    public class GDPRListenerBase
    {
        public virtual void onGDPRInfoReceivedFromServer(string userCountryByIP, int countryAgeRestriction, bool countryConsentRequired) { }
        public virtual void onGDPRInfoResponseError(int errorCode) { }
        public virtual void onGDPRReceivedInfo() { }
    }

    private readonly List<GDPRListenerBase> listeners = [];
    private bool isAnswered, isTold, m_bCountryWithAgeRestriction, m_bCountryHasChangeAgeRestriction;
    private double m_fNotifyConsentAt;

    public event Action? MayRecordChanged;

    public static GDPRManager SharedInstance => GameContext.SharedInstance.AddMainComponent<GDPRManager>();

    private static PreferenceStore Kept => World.Current.Preferences;
    private static GameSessionManager Session => GameSessionManager.SharedInstance;

    public ENotifyConsentState NotifyConsentState { get; private set; }

    /// <summary>-1 before the player was asked, then 0 or 1.</summary>
    public int GetCachedUserTrackingConsentGiven() => Kept.GetInt(Tracking, -1);
    public int GetCachedUserMarketingConsentGiven() => Kept.GetInt(Marketing, GetCachedUserTrackingConsentGiven());

    public string GetCachedUserCountryByIP() => Kept.GetText(Country, "Unknown");

    /// <summary>-1 before the player has told it.</summary>
    public int GetCachedUserAge() => Kept.GetInt(Age, -1);

    /// <summary>From which age on the player's country lets him decide himself; -1 if it does not care.</summary>
    public int GetAgeToCheck() => IsEnabled && m_bCountryWithAgeRestriction ? Kept.GetInt(MinimumAge, -1) : -1;

    /// <summary>The player is too young for his country, or has not told his age.</summary>
    public bool IsAgeRestrictionEnabled() => GetAgeToCheck() is not -1 and var minimum && GetCachedUserAge() < minimum;

    /// <summary>He has not told his age, or he is too young since his country has changed its mind, which is asked once.</summary>
    public bool IsAgePopupNeededToBeShown()
    {
        if (!IsAgeRestrictionEnabled() || GetCachedUserAge() != -1 && !m_bCountryHasChangeAgeRestriction) return false;
        m_bCountryHasChangeAgeRestriction = false;
        return true;
    }

    /// <summary>The player has said yes. Without it nothing about him is written down or sent.</summary>
    public static bool MayRecord => Kept.GetInt(Tracking) == 1;

    public bool IsConsentTrackingRestrictionEnabled() => IsConsentRequired && !MayRecord;
    public bool IsConsentMarketingRestrictionEnabled() => IsConsentRequired && GetCachedUserMarketingConsentGiven() != 1;
    public bool IsConsentRestrictionEnabled() => IsConsentTrackingRestrictionEnabled() && IsConsentMarketingRestrictionEnabled();
    public bool IsConsentPopupNeededToBeShown() => IsConsentRequired && GetCachedUserTrackingConsentGiven() == -1;

    /// <summary>The player's country wants him to be asked.</summary>
    public bool IsConsentRequired => IsEnabled && Kept.GetInt(ConsentRequired) != 0;

    private static bool IsEnabled => Kept.GetInt(Enabled, 1) != 0;

    public void AddListener(GDPRListenerBase listener)
    {
        if (!listeners.Contains(listener)) listeners.Add(listener);
    }

    public void RemoveListener(GDPRListenerBase listener) => listeners.Remove(listener);

    public void SetGDPRFeatureEnabled(bool enabled) => Keep(Enabled, enabled ? 1 : 0);
    public void SetUserAge(int age) => Keep(Age, age);

    /// <summary>A server that wants nobody to be asked takes silence as a yes. It doesn't hold where another one asks.</summary>
    public void PresumeConsent()
    {
        if (IsEnabled && !(isTold && !IsConsentRequired) || GetCachedUserTrackingConsentGiven() != -1) return;
        SetUserConsentGiven(tracking: true, marketing: true);
        Keep(Presumed, 1);
    }

    public void SetUserTrackingConsentGiven(bool consented) => Answer(Tracking, consented);
    public void SetUserMarketingConsentGiven(bool consented) => Answer(Marketing, consented);

    public void SetUserConsentGiven(bool tracking, bool marketing)
    {
        SetUserTrackingConsentGiven(tracking);
        SetUserMarketingConsentGiven(marketing);
    }

    /// <summary>Asks the server what the player's country wants, until it has answered once.</summary>
    public void Initialise()
    {
        // Another account of the same player does not know it either.
        if (GetCachedUserTrackingConsentGiven() != -1 && (Kept.GetInt(NeedsSync) != 0 || Kept.GetText(Told) != Session.GetUID())) NotifyConsentToServer(0);
        if (isAnswered) return;
        m_bCountryWithAgeRestriction = Kept.GetInt(MinimumAge, -1) != -1;
        NetworkManager.SharedInstance.RegistryEndPoint(AgeByLocation,
            NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200, 404, 499, 500, 503], OnCountryAndAgeResponse);
        NetworkManager.SharedInstance.RegistryEndPoint(SetPrivacy, NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE,
            [200, 400, 404, 499, 500, 503], OnLegalConsentNotified);
        ServerManager.SharedInstance.SendCommand(AgeByLocation);
    }

    /// <summary>Lets the services start that wait for the player's consent.</summary>
    public void ProceedWithGDPRDependantAPIs() => Tell(listener => listener.onGDPRReceivedInfo());

    public void NotifyConsentToServer(double delayInSeconds)
    {
        m_fNotifyConsentAt = World.Current.Clock.RealTime + delayInSeconds;
        NotifyConsentState = ENotifyConsentState.WaitingToNotifyServer;
    }

    protected override void OnFrame()
    {
        if (NotifyConsentState != ENotifyConsentState.WaitingToNotifyServer || !Session.IsLogged() || World.Current.Clock.RealTime < m_fNotifyConsentAt) return;
        NotifyConsentState = ENotifyConsentState.WaitingForServerResponse;
        var answers = ServerManager.AsPlayer();
        if (GetCachedUserTrackingConsentGiven() is not -1 and var tracking) answers["tracking"] = tracking.ToString(CultureInfo.InvariantCulture);
        if (GetCachedUserMarketingConsentGiven() is not -1 and var marketing) answers["marketing"] = marketing.ToString(CultureInfo.InvariantCulture);
        ServerManager.SharedInstance.SendCommand(SetPrivacy, answers);
    }

    private bool OnCountryAndAgeResponse(string? body, string url, int status)
    {
        isAnswered = true;
        if (status != 200 || body is null)
        {
            Tell(listener => listener.onGDPRInfoResponseError(status));
            return true;
        }
        if (JsonReading.Parse(body) is JsonObject info)
        {
            m_bCountryWithAgeRestriction = info.Has("childAt");
            m_bCountryHasChangeAgeRestriction |= m_bCountryWithAgeRestriction
                && Kept.GetInt(MinimumAge, -1) is not -1 and var before && info.Int("childAt") > before;
            if (m_bCountryWithAgeRestriction) Kept.SetInt(MinimumAge, info.Int("childAt"));
            Kept.SetInt(ConsentRequired, info.Flag("consentRequired") ? 1 : 0);
            Kept.SetText(Country, info.Text("inCountry", "--"));
            Kept.Save();
            isTold = true;
            if (IsConsentRequired && Kept.GetInt(Presumed) != 0) ForgetPresumed();
        }
        Tell(listener => listener.onGDPRInfoReceivedFromServer(GetCachedUserCountryByIP(), Kept.GetInt(MinimumAge, -1), Kept.GetInt(ConsentRequired) != 0));
        return false;
    }

    private bool OnLegalConsentNotified(string? body, string url, int status)
    {
        // An answer that was given meanwhile is still to be told.
        if (status != 200) NotifyConsentToServer(NOTIFY_SERVER_RETRY_WAIT_TIME);
        else if (NotifyConsentState == ENotifyConsentState.WaitingForServerResponse)
        {
            NotifyConsentState = ENotifyConsentState.InSync;
            Kept.SetText(Told, Session.GetUID());
            Keep(NeedsSync, 0);
        }
        return false;
    }

    private void ForgetPresumed()
    {
        foreach (var answer in new[] { Tracking, Marketing, Presumed }) Kept.Delete(answer);
        Kept.Save();
        MayRecordChanged?.Invoke();
    }

    private void Answer(string question, bool consented)
    {
        var could = MayRecord;
        Kept.Delete(Presumed);
        Kept.SetInt(NeedsSync, 1);
        Keep(question, consented ? 1 : 0);
        NotifyConsentToServer(0);
        if (could != MayRecord) MayRecordChanged?.Invoke();
    }

    private static void Keep(string key, int value)
    {
        Kept.SetInt(key, value);
        Kept.Save();
    }

    private void Tell(Action<GDPRListenerBase> what)
    {
        foreach (var listener in listeners.ToArray()) what(listener);
    }
}
