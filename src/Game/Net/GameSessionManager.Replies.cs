namespace Stonewake.Game.Net;

public sealed partial class GameSessionManager
{
    /// <summary>Every reply of the game endpoint. True keeps the packets that still wait when this one was given up.</summary>
    private bool OnGameResponse(string? body, string url, int status) => Read(() =>
    {
        if (string.IsNullOrEmpty(body)) body = "{}";
        var command = Query(url, "cmd");
        if (IsForEarlierSession(url, status)) return true;
        switch (status)
        {
            case 200:
                Trace(body, url);
                if (command is not null) Network.GetRegisteredCmd(GAME_END_POINT, command)?.Invoke(body, url, status);
                return true;
            case 403:
                m_kGameSessionListener?.onUserBanned(JsonReading.Parse(body).At("error").At("error_data").Long("bannedFor"));
                return true;
            case 423:
                m_kGameSessionListener?.onShowAccountsConflict();
                return true;
            case 440:
                Expire();
                return true;
        }
        unconfirmed.Save();
        if (command == CMD_LOGIN)
        {
            LogOutFromServer(true, false);
            return false;
        }
        if (Network.IsServerDownReportingNeeded()) m_kGameSessionListener?.onShowLostConnection();
        else LogOutFromServer(false, false);
        return true;
    });

    private bool OnLoginActionResponse(string? body, string url, int status)
    {
        if (status != 200 || m_bIsLogged) return false;
        var data = JsonReading.Parse(body).At("data");
        if (data.At("res").Text("token") is not { Length: > 0 } token)
        {
            LogOutFromServer(true, false);
            return false;
        }
        GameSession_OnLogInToServer(data.Int("sid"), token);
        if (data.At("data").Flag("warning")) FlushWarning();
        return false;
    }

    private bool OnGamePlayActionsResponse(string? body, string url, int code)
    {
        var reply = JsonReading.Parse(body);
        if (code != 200)
        {
            LogOutFromServer(false, false);
            return true;
        }
        var packet = Query(url, "sig") ?? "";
        // An action without an answer would be waited for for ever.
        if (reply.At("data").Items("res")?.ToArray() is not { } results || results.Length < unconfirmed.CountActions(packet))
            throw new InvalidDataException("The server has not answered every action.");
        unconfirmed.Confirm(packet);
        foreach (var result in results)
        {
            // Forced answers say their status in any case, and have their body as text.
            var (action, status) = (result.Text("action"), result.Int("status", -1));
            if (status is -1 or 200)
                m_kGameSessionListener?.onGamePlayActionProcessed(action, result.Members("ares") ?? JsonReading.Parse(result.Text("ares")) as JsonObject);
            else m_kGameSessionListener?.onGamePlayActionFailed(action, status);
        }
        if (reply.At("data").Flag("warning")) FlushWarning();
        return true;
    }

    /// <summary>The statuses that an endpoint does not list itself.</summary>
    private bool OnErrorCodeResponse(string? body, string url, int status) => Read(() =>
    {
        if (IsForEarlierSession(url, status)) return true;
        // Whoever stands between game and server may say no more than the status.
        var error = JsonReading.Parse(body).At("error");
        if (error.At("error_data").Flag("report") && Server.GetServerConfig().m_bUseMessagingTracking)
        {
            ExceptionManager.SharedInstance.AddMessage(JsonReading.Parse(body), true, NetworkManager.WithoutToken(url));
            ExceptionManager.SharedInstance.FlushToServer(status);
        }
        switch (status)
        {
            case 423: break;
            case 424: m_kGameSessionListener?.onShowSessionLoginError(); break;
            case 426: m_kGameSessionListener?.onNewAppVersionNeeded(); break;
            case 440: Expire(); break;
            case 503: m_kGameSessionListener?.onShowMaintenanceMode(); break;
            default:
                if (status == 403 && error.Int("response_code") == 1338) m_kGameSessionListener?.onCountryBlacklisted();
                if (status == 403 && error.Int("response_code") == 1337) m_kGameSessionListener?.onUserBlackListed();
                LogOutFromServer(false, false);
                break;
        }
        return true;
    });

    /// <summary>What was done in an earlier session is part of the state that follows, so nobody waits for its results. Whatever the server
    /// says of it, it has had it.</summary>
    private bool IsForEarlierSession(string url, int status) =>
        status != NetworkManager.GivenUp && unconfirmed.ConfirmEarlier(Query(url, "sig") ?? "", m_iSessionId);

    /// <summary>The player is told once, however many packets were under way.</summary>
    private void Expire()
    {
        if (hasExpired) return;
        hasExpired = true;
        unconfirmed.Save();
        m_kGameSessionListener?.onSessionExpired();
    }

    /// <summary>A reply that cannot be read ends the session, whatever is wrong with it or with who reads it: the next one begins with the whole
    /// state. Otherwise the game would wait for the rest of it for ever.</summary>
    private bool Read(Func<bool> reading)
    {
        var outer = readsReply;
        readsReply = true;
        try
        {
            return reading();
        }
        catch (Exception error)
        {
            World.Current.Log.Exception(error, this);
            LogOutFromServer(false, false);
            return true;
        }
        finally
        {
            readsReply = outer;
        }
    }

    private void Trace(string body, string url)
    {
        if (!Server.GetServerConfig().m_bUseMessagingTracking) return;
        var copy = JsonReading.Parse(body);
        copy.At("data").Members("res")?.Remove("token");
        ExceptionManager.SharedInstance.AddMessage(copy, true, NetworkManager.WithoutToken(url));
    }

    private static void FlushWarning()
    {
        var config = Server.GetServerConfig();
        if (config.m_bUseMessagingTracking && config.m_bAllowSendDebugActionsInWarningReports) ExceptionManager.SharedInstance.FlushToServer(200);
    }

    private static string? Query(string url, string name) =>
        url[(url.IndexOf('?') + 1)..].Split('&').Select(part => part.Split('=')).FirstOrDefault(part => part.Length > 1 && part[0] == name)?[1];
}
