namespace Stonewake.Game.Platform;

/// <summary>What the player's country asks before his data may be used, and what he has answered.</summary>
public sealed class GDPRManager : Component
{
    private const string AgeByLocation = "/api/gdpr/childAgeByLocation";

    /// <summary>Hears when the consent information is there.</summary>
    public class GDPRListenerBase
    {
        public virtual void onGDPRInfoReceivedFromServer(string userCountryByIP, int countryAgeRestriction, bool countryConsentRequired) { }
        public virtual void onGDPRInfoResponseError() { }
        public virtual void onGDPRReceivedInfo() { }
    }

    private readonly List<GDPRListenerBase> listeners = [];

    public static GDPRManager SharedInstance => GameContext.SharedInstance.AddMainComponent<GDPRManager>();

    public void AddListener(GDPRListenerBase listener)
    {
        if (!listeners.Contains(listener)) listeners.Add(listener);
    }

    /// <summary>Asks the server what the player's country wants.</summary>
    public void Initialise()
    {
        NetworkManager.SharedInstance.RegistryEndPoint(AgeByLocation, NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200, 500], OnInfo);
        var session = GameSessionManager.SharedInstance;
        ServerManager.SharedInstance.SendCommand(AgeByLocation, new Dictionary<string, string> { ["uid"] = session.GetUID(), ["token"] = session.GetUserToken() });
    }

    /// <summary>Lets the services start that wait for the player's consent.</summary>
    public void ProceedWithGDPRDependantAPIs() => Tell(listener => listener.onGDPRReceivedInfo());

    private bool OnInfo(string? body, string url, int status)
    {
        if (status == 200 && JsonReading.Parse(body) is JsonObject info) Tell(listener => listener.onGDPRInfoReceivedFromServer(info.Text("inCountry"), info.Int("ageRestriction", -1), info.Flag("consentRequired")));
        else Tell(listener => listener.onGDPRInfoResponseError());
        return true;
    }

    private void Tell(Action<GDPRListenerBase> what)
    {
        foreach (var listener in listeners.ToArray()) what(listener);
    }
}
