using System.Globalization;

namespace Stonewake.Game.Tracking;

/// <summary>Tells the server how long each part of a start takes, if the player allows it.</summary>
public sealed class LoadingFunnelManager
{
    private const string LOADING_STEP = "/api/loading/step";

    public enum eSteps
    {
        E_GAME_START_AND_LOGIN_START, E_LOGIN_END_AND_DELTA_START, E_DELTA_END_AND_RELOAD_CONTENT_START,
        E_RELOAD_CONTENT_END_AND_CUSTOMIZER_STARTS, E_CUSTOMIZER_END, E_RELOAD_MANAGERS_START,
        E_RELOAD_MANAGERS_END_AND_3RD_PARTY_APIS_START, E_3RD_PARTY_APIS_END, E_COUNTRY_START,
        E_COUNTRY_END, E_UNIVERSE_START, E_UNIVERSE_END_AND_TRANSACTION_START,
        E_TRANSACTION_END_AND_TRACKING_START, E_TRACKING_END_AND_FINISH, E_LOGIN_SOCIAL_PLATFORM_START, E_LOGIN_SOCIAL_PLATFORM_END,
    }

    /// <param name="Delta">Milliseconds since the one before.</param>
    /// <param name="Timestamp">Milliseconds since 1970.</param>
    private sealed record TLoadingFunnelStep(string Name, double Delta, bool FreshInstall, double Timestamp);

    private readonly List<TLoadingFunnelStep> mList = [];

    /// <summary>Nobody has said yet whether they may be told.</summary>
    private readonly List<TLoadingFunnelStep> undecided = [];
    private DateTime mLast;

    /// <summary>Nobody has to begin again because a server cannot note it.</summary>
    public LoadingFunnelManager() => NetworkManager.SharedInstance.RegistryEndPoint(LOADING_STEP,
        NetworkManager.EPacketEncryption.E_ENCRYPTION_AES, [200, .. NetworkManager.Refusals], static (_, _, _) => true);

    public static LoadingFunnelManager Instance => SingletonManager.Get<LoadingFunnelManager>();

    /// <summary>Most steps only stand between those that somebody wants to know.</summary>
    public void send(eSteps step)
    {
        var (milestone, tracked) = step switch
        {
            eSteps.E_GAME_START_AND_LOGIN_START => ("game_starts", ""),
            eSteps.E_DELTA_END_AND_RELOAD_CONTENT_START => ("deltas_end", ""),
            eSteps.E_CUSTOMIZER_END => ("customizer_end", ""),
            eSteps.E_3RD_PARTY_APIS_END => ("", "01_start"),
            eSteps.E_COUNTRY_END => ("", "02_country"),
            eSteps.E_UNIVERSE_END_AND_TRANSACTION_START => ("universe_end", "03_universe"),
            eSteps.E_TRANSACTION_END_AND_TRACKING_START => ("", "04_transaction"),
            eSteps.E_TRACKING_END_AND_FINISH => ("finish", "05_finish"),
            _ => ("", ""),
        };
        if (tracked.Length > 0) TrackingStatesManager.Instance.TrackStwkLoading(tracked, isFirstStep: step == eSteps.E_3RD_PARTY_APIS_END);
        if (milestone.Length == 0) return;
        var now = TimeUtils.NowUTC;
        var delta = step == eSteps.E_GAME_START_AND_LOGIN_START ? 0 : (now - mLast).TotalMilliseconds;
        mLast = now;
        mList.Add(new(milestone, delta, PersistenceManager.Instance.LoadingFunnelFreshInstall, (now - DateTime.UnixEpoch).TotalMilliseconds));
        Post(mList[^1], undo: false);
        if (step != eSteps.E_TRACKING_END_AND_FINISH) return;
        PersistenceManager.Instance.LoadingFunnelFreshInstall = false;
        mList.Clear();
    }

    /// <summary>The start did not count: the program is too old.</summary>
    public void undo()
    {
        foreach (var milestone in mList) Post(milestone, undo: true);
        undecided.Clear();
    }

    /// <summary>The server has decided that nobody has to be asked, or the player will be.</summary>
    public void decide()
    {
        var kept = undecided.ToArray();
        undecided.Clear();
        if (GDPRManager.MayRecord) foreach (var milestone in kept) Post(milestone, undo: false);
    }

    /// <summary>The player was elsewhere for so long.</summary>
    public void substractTime(double seconds) => mLast = mLast.AddSeconds(seconds);

    private void Post(TLoadingFunnelStep milestone, bool undo)
    {
        if (GDPRManager.SharedInstance.GetCachedUserTrackingConsentGiven() == -1) undecided.Add(milestone);
        if (GDPRManager.MayRecord) ServerManager.SharedInstance.SendCommand(LOADING_STEP, body: string.Create(CultureInfo.InvariantCulture,
            $"{{step: {milestone.Name},delta: {milestone.Delta},undo: {undo},freshInstall: {milestone.FreshInstall},timestamp: {milestone.Timestamp}}}"));
    }
}
