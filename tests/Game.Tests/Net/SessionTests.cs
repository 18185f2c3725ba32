/*
 * Plays the session, network, consent and notification managers against a small HTTP server in the
 * same process. The constructor sets the handler for "game", which answers a login from one field
 * and action packets from two others, and then logs in, so a test begins inside a session. Tests
 * change those fields or add handlers for more endpoints, send something and run frames until a
 * listener, a callback or the server has noted a result. They then compare the noted events and
 * packets with what is expected.
 */
using System.Globalization;

namespace Stonewake.Game.Tests.Net;

public sealed class SessionTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly FileServer server = new();
    /// <summary>
    /// The server's handler fills this while the game runs, so the handler, HasArrived and Answered
    /// share a lock on it. Packets that are answered with an error are in it too, logins are not.
    /// </summary>
    private readonly List<JsonNode> packets = [];
    private readonly Listener heard = new();
    /// <summary>
    /// The HTTP status for action packets. It does not touch logins, and it is read when a packet
    /// arrives, so a change also applies to a repeated one.
    /// </summary>
    private int status = 200;
    /// <summary>None gives each action a result without anything in it.</summary>
    private string? reply;
    /// <summary>
    /// The body sent to a login. It must hold a session number and a token for the login to
    /// succeed, and a test can put something useless here.
    /// </summary>
    private string login = """{"data":{"sid":77,"res":{"token":"t"}}}""";

    private sealed class Listener : GameSessionManager.GameSessionListener
    {
        public readonly List<string> Events = [];
        public override void onLogInFailed() => Events.Add("login failed");
        public override void onLogOutFromServer() => Events.Add("logged out");
        public override void onSessionExpired() => Events.Add("expired");
        public override void onShowLostConnection() => Events.Add("lost");
        public override void onShowLostConnectionRecovery() => Events.Add("recovered");
        public override void onShowMaintenanceMode() => Events.Add("maintenance");
        public override void onUserBanned(long milliseconds) => Events.Add($"banned {milliseconds}");

        public override void onGamePlayActionProcessed(string action, JsonObject? response)
        {
            // Plays a listener that chokes on an answer. The exception must not escape into the
            // frame; the session is expected to end with "logged out" instead.
            if (action == "faulty") throw new KeyNotFoundException("Nobody can read this.");
            // A result without "ares" comes as null and leaves only the space after the name,
            // which is why tests expect "noop " or "b ".
            Events.Add($"{action} {response?.ToJsonString()}");
        }

        public override void onGamePlayActionFailed(string action, int errorStatus) => Events.Add($"{action} failed {errorStatus}");
    }

    public SessionTests()
    {
        // Set before the managers are initialised, so that the login at the end of the constructor
        // already finds its answer.
        server.Answers["game"] = (request, response) =>
        {
            // Login and actions share one endpoint and differ in "cmd". Returning here keeps the
            // login out of the packets, whose number some tests check.
            if (request.QueryString["cmd"] == "login")
            {
                response.OutputStream.Write(System.Text.Encoding.UTF8.GetBytes(login));
                return;
            }
            using var reader = new StreamReader(request.InputStream);
            var packet = JsonNode.Parse(reader.ReadToEnd())!;
            // Noted before the status is applied, so failed tries are counted as well.
            lock (packets) packets.Add(packet);
            response.StatusCode = status;
            // The results repeat the names of the actions in their order: a packet with one noop
            // gets [{"action":"noop"}].
            var results = string.Join(',', packet.Items("args")!.Select(static action => $$"""{"action":"{{action.Text("action")}}"}"""));
            response.OutputStream.Write(System.Text.Encoding.UTF8.GetBytes(reply ?? $$$"""{"data":{"res":[{{{results}}}]}}"""));
        };
        ServerManager.SharedInstance.Initialise(new ServerConfig
        {
            m_strServerPort = server.Port.ToString(CultureInfo.InvariantCulture), m_strApplicationParole = "secret", m_bUseMessagingTracking = false
        });
        Session.SetListener(heard);
        // With encryption switched off the handler can read the packets as plain JSON. The uid 7
        // and token t turn up again in requests that later tests check.
        Session.GameSession_OnAuth((JsonObject)JsonNode.Parse("""{"uid":"7","token":"t","config":{"gameplayActionsEncrypted":false}}""")!);
        game.RunUntil(Session.IsLogged);
    }

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    private static GameSessionManager Session => GameSessionManager.SharedInstance;

    /// <summary>The settings of a version that brings a test account.</summary>
    private sealed class TestVersion : IAssetLoader
    {
        public Type AssetType => typeof(TextAsset);
        public Asset? Load(AssetStore store, string path) => path == "StonewakeCustomSettings" ? new TextAsset("""{"anonymousAccount":"tester"}""") : null;
    }

    [Theory]
    [InlineData("", "tester")]
    [InlineData("own", null)]
    public void Only_a_new_device_takes_the_test_account_of_its_version(string own, string? asked)
    {
        game.World.Assets.Add(new TestVersion());
        // An empty ID stands for a new device, which asks fakeAuth for "tester". With an ID of its
        // own the device goes to api/auth/b, and the account seen stays null.
        Session.SetAnonymousPlatformUserID(own);
        string? seen = null;
        var isAnswered = false;
        // Both handlers end the wait, but only this one notes an account, so the test also ends
        // when the test account is left alone.
        server.Answers["fakeAuth"] = (request, _) => (seen, isAnswered) = (request.QueryString["platformUserId"], true);
        server.Answers["api/auth/b"] = (_, _) => isAnswered = true;
        Session.LogInToServer("");
        game.RunUntil(() => isAnswered);
        Assert.Equal(asked, seen);
    }

    /// <summary>
    /// A lone action leaves after 2 seconds. In the second case one follows every 1.5 seconds, so
    /// the pause never gets that long; counted from the last at 7.5 the packet would leave at 9.5,
    /// yet it goes at 8 with all six. Waiting for company therefore has an upper limit counted from
    /// the start.
    /// </summary>
    [Theory]
    [InlineData("0", 2.0, 1)]
    [InlineData("0 1.5 3 4.5 6 7.5", 8.0, 6)]
    public void Actions_wait_for_company_but_not_for_ever(string moments, double leaves, int together)
    {
        var start = game.World.Clock.RealTime;
        var waiting = new Queue<double>(moments.Split(' ').Select(moment => double.Parse(moment, CultureInfo.InvariantCulture)));
        // On a busy machine the answer can be there within the frame that sends the packet.
        while (!NetworkManager.SharedInstance.IsWaitingForCommandResponse() && !HasArrived())
        {
            // The small margin catches a clock whose added-up frames end just below the moment;
            // without it the action would slip to the next frame.
            if (waiting.TryPeek(out var moment) && game.World.Clock.RealTime - start >= moment - 1e-6)
            {
                waiting.Dequeue();
                Session.SendGamePlayActionInJSON("noop", null, false, false);
            }
            game.Host.RunFrame();
        }
        Assert.Equal(leaves, game.World.Clock.RealTime - start, 0.15);
        // The packet is looked at only once it is answered, and its length shows that the actions
        // travelled together.
        Assert.Equal(together, Answered().Items("args")!.Count);
    }

    [Fact]
    public void A_packet_that_fails_comes_again_unchanged_and_the_player_hears_of_it_when_it_keeps_failing()
    {
        status = 502;
        Session.SendGamePlayActionInJSON("noop", null, sendNow: true, false);
        game.RunUntil(() => heard.Events.Contains("lost"));
        // The server must be well again before the report sets off the next try, or that try could
        // meet the 502 as well.
        status = 200;
        NetworkManager.SharedInstance.ReportServerDownShouldBeSolved();
        game.RunUntil(() => heard.Events.Contains("recovered"));
        // Failed tries are among the three. Distinct leaves one text, so a repeat carries the very
        // same content and the server can recognise it.
        Assert.Equal(3, packets.Count);
        Assert.Single(packets.Select(packet => packet.ToJsonString()).Distinct());
    }

    /// <summary>The player hears nothing of it, so he could never let the others try again.</summary>
    [Fact]
    public void A_question_of_the_game_itself_that_is_lost_holds_nothing_up()
    {
        // Only this question fails; the endpoint for actions goes on answering with 200.
        server.Answers["api/gdpr/childAgeByLocation"] = static (_, response) => response.StatusCode = 502;
        GDPRManager.SharedInstance.Initialise();
        // One frame lets the question go out ahead of the action, so that it could block it.
        game.Host.RunFrame();
        Session.SendGamePlayActionInJSON("noop", null, sendNow: true, false);
        game.RunUntil(() => heard.Events.Count > 0);
        // A "lost" would stand in the list before the result of the action.
        Assert.Equal(["noop "], heard.Events);
    }

    [Fact]
    public void What_cannot_be_sent_says_why_in_the_log()
    {
        // The ü does not fit into a header, so the request fails on the game's side and no server
        // status can explain it. The log has to name the path and the reason.
        ServerManager.SharedInstance.SendCommand("/game", headers: new Dictionary<string, string> { ["X-Owner"] = "Jürgen" });
        game.RunUntil(() => game.Messages.Any(static line => line.StartsWith("Warning: No answer to /game: ") && line.Contains("ASCII")));
    }

    [Fact]
    public void At_the_end_nothing_waits_for_another_try()
    {
        status = 502;
        Session.SendGamePlayActionInJSON("noop", null, sendNow: true, false);
        // Waits until the packet has failed often enough to need the player, which is the state in
        // which it would otherwise stay pending.
        game.RunUntil(NetworkManager.SharedInstance.IsNetworkProblemReportingNeeded);
        status = 200;
        // The server would now accept the packet, yet settling must finish without sending it
        // again: the two packets are those that failed before.
        Assert.True(NetworkManager.SharedInstance.Settle(seconds: 3));
        Assert.Equal(2, packets.Count);
    }

    /// <summary>
    /// Status 200 tells each result by itself, and an inner status of 0 counts as failed. An answer
    /// that is cut off, empty, without results or not JSON ends the session, as does a 500. 403
    /// with a "bannedFor", 440 and 503 have events of their own, and 503 means maintenance whatever
    /// its body holds.
    /// </summary>
    [Theory]
    [InlineData(200, """{"data":{"res":[{"action":"a","ares":{"sc":1}},{"action":"b"},{"action":"c","status":0}]}}""", "a {\"sc\":1}|b |c failed 0")]
    [InlineData(200, "{\"data\":{\"res\":[{", "logged out")]
    [InlineData(200, """{"data":{"res":[]}}""", "logged out")]
    [InlineData(200, """{"data":{"res":[{"action":"faulty"}]}}""", "logged out")]
    [InlineData(200, "{}", "logged out")]
    [InlineData(200, "", "logged out")]
    [InlineData(200, "<p>Welcome to the hotel</p>", "logged out")]
    [InlineData(403, """{"error":{"error_data":{"bannedFor":90000}}}""", "banned 90000")]
    [InlineData(440, "{}", "expired")]
    [InlineData(503, "{}", "maintenance")]
    [InlineData(503, "", "maintenance")]
    [InlineData(503, "<p>The hotel is asleep</p>", "maintenance")]
    [InlineData(500, "{}", "logged out")]
    public void What_the_server_answers_is_told(int answer, string body, string events)
    {
        (status, reply) = (answer, body);
        // Only "a" is sent, but the first case reports a, b and c: the events follow the results
        // in the answer, not the actions in the packet.
        Session.SendGamePlayActionInJSON("a", null, sendNow: true, false);
        game.RunUntil(() => heard.Events.Count > 0);
        Assert.Equal(events, string.Join('|', heard.Events));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    [InlineData("{\"uid\":\"7\",\"tok")]
    public void A_login_that_gets_an_answer_of_no_use_has_failed(string answer)
    {
        // The constructor has already logged in. Logging out first lets a new login begin, and
        // clearing the list removes what the logout itself reported.
        Session.LogOutFromServer(false, false);
        heard.Events.Clear();
        login = answer;
        Session.GameSession_OnAuth((JsonObject)JsonNode.Parse("""{"uid":"7","token":"t"}""")!);
        game.RunUntil(() => heard.Events.Count > 0);
        // The same useless answer now comes from the step before the login. Both steps must end in
        // one "login failed" each, so that the player is not left waiting.
        server.Answer("api/auth/b", System.Text.Encoding.UTF8.GetBytes(answer));
        ServerManager.SharedInstance.Server_SendAuth("device", "");
        game.RunUntil(() => heard.Events.Count > 1);
        Assert.Equal(["login failed", "login failed"], heard.Events);
    }

    [Fact]
    public void A_damaged_answer_is_asked_for_again()
    {
        var damaged = 0;
        server.Answers["api/iap/processPending"] = (_, response) =>
        {
            // The first answer claims to be gzip but holds plain text, so unpacking it fails
            // despite the status 200. The counter goes up with each request and ends at 2, one
            // damaged and one good.
            if (damaged++ == 0) response.AddHeader("Content-Encoding", "gzip");
            response.OutputStream.Write("{}"u8);
        };
        var answered = "";
        // The callback has to return a bool, so the assignment is wrapped in a comparison that
        // gives false. Body and status are joined to "{}200".
        NetworkManager.SharedInstance.RegistryEndPoint("/api/iap/processPending",
            NetworkManager.EPacketEncryption.E_ENCRYPTION_NONE, [200], (body, _, status) => (answered = body + status) is null);
        ServerManager.SharedInstance.SendCommand("/api/iap/processPending");
        game.RunUntil(() => answered.Length > 0);
        Assert.Equal(("{}200", 2), (answered, damaged));
    }

    [Fact]
    public void On_Monday_the_game_asks_for_the_new_creatures_of_the_stones()
    {
        // 10 January 2027 is a Sunday. The offsets 0, 0 and 2 hours give 23:00 twice and then
        // 01:00 UTC on Monday, so the update meets an unchanged time once before the week turns.
        var sunday = new DateTimeOffset(2027, 1, 10, 23, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();
        foreach (var hours in new[] { 0, 0, 2 })
        {
            TimeUtils.setOffet(0, sunday + hours * 3600);
            ExclusiveStonesManager.Instance.update();
        }
        game.RunUntil(HasArrived);
        // Distinct allows the action to be there more than once, but any other action in the
        // packet would fail the test.
        Assert.Equal(["gatcha/exclusive/next"], Answered().Items("args")!.Select(action => action.Text("action")).Distinct());
    }

    [Fact]
    public void A_download_that_stands_still_is_given_up()
    {
        // Holds the handler after its first bytes, so the connection stays open and nothing more
        // comes.
        using var end = new ManualResetEventSlim();
        server.Answers["slow"] = (_, response) =>
        {
            response.SendChunked = true;
            response.OutputStream.Write("the beginning"u8);
            // Without the flush the beginning could stay in a buffer, and the test would show an
            // answer that never starts, not one that stops midway.
            response.OutputStream.Flush();
            end.Wait();
        };
        // Initialises again with a read limit of 300, so that the wait for the failure stays
        // short.
        ServerManager.SharedInstance.Initialise(new ServerConfig { m_iReadTimeOut = 300 });
        bool? hasFailed = null;
        NetworkManager.SharedInstance.DownloadFile("slow", server.Address + "slow",
            Path.Combine(game.World.Device.DataFolder, "slow"), (failed, _, _) => hasFailed = failed);
        try
        {
            game.RunUntil(() => hasFailed is not null);
        }
        finally
        {
            // Releases the handler even if the wait throws; otherwise it would stay blocked for
            // good.
            end.Set();
        }
        Assert.True(hasFailed);
    }

    [Fact]
    public void An_error_is_as_well_hidden_as_the_answers_of_its_endpoint()
    {
        // The body is encrypted with the same "secret" the constructor gave as parole. The game
        // has to decrypt an error the way it decrypts a good answer of this endpoint, and then
        // report the 440 as expired.
        server.Answers["api/merge/d"] = static (_, response) =>
        {
            response.StatusCode = 440;
            response.OutputStream.Write(
                System.Text.Encoding.UTF8.GetBytes(new Rules.Wire.AESEncryptionVault("secret").Encrypt("""{"error":{"response_code":0}}""")));
        };
        Session.MergeXPlatformRequestPass();
        game.RunUntil(() => heard.Events.Count > 0);
        Assert.Equal(["expired"], heard.Events);
    }

    [Fact]
    public void What_the_player_has_agreed_to_reaches_the_server_in_the_end()
    {
        var told = new List<string>();
        server.Answer("api/gdpr/childAgeByLocation", """{"childAt":16,"consentRequired":true,"inCountry":"ES"}"""u8.ToArray());
        server.Answers["api/privacy/set"] = (request, response) =>
        {
            // Decided before the request is noted, so the first gets a 500 and the later ones 200.
            // The consents must therefore be sent twice to get in step.
            response.StatusCode = told.Count == 0 ? 500 : 200;
            told.Add($"{request.QueryString["tracking"]} {request.QueryString["marketing"]}");
        };
        var consents = GDPRManager.SharedInstance;
        consents.Initialise();
        // Both choices are made before a frame runs and travel in one request: "1 0" is yes to
        // tracking and no to marketing.
        consents.SetUserTrackingConsentGiven(true);
        consents.SetUserMarketingConsentGiven(false);
        game.RunUntil(() => consents.NotifyConsentState == GDPRManager.ENotifyConsentState.InSync);
        Assert.Equal(["1 0", "1 0"], told);
        // The limit is 16. While no age is known the restriction holds and the age has to be asked
        // for; 14 keeps the restriction but ends the question, and 16 itself already counts as old
        // enough.
        Assert.Equal((true, true), (consents.IsAgeRestrictionEnabled(), consents.IsAgePopupNeededToBeShown()));
        consents.SetUserAge(14);
        Assert.Equal((true, false), (consents.IsAgeRestrictionEnabled(), consents.IsAgePopupNeededToBeShown()));
        consents.SetUserAge(16);
        Assert.False(consents.IsAgeRestrictionEnabled());
    }

    [Theory]
    [InlineData(true, "")]
    [InlineData(false, "1 1")]
    public void Silence_is_a_yes_only_where_nobody_is_to_be_asked(bool required, string answers)
    {
        var told = "";
        server.Answer("api/gdpr/childAgeByLocation", System.Text.Encoding.UTF8.GetBytes($$"""{"consentRequired":{{(required ? "true" : "false")}}}"""));
        server.Answers["api/privacy/set"] = (request, _) => told = $"{request.QueryString["tracking"]} {request.QueryString["marketing"]}";
        var consents = GDPRManager.SharedInstance;
        consents.PresumeConsent();
        // Before the server has said which rules the country has, silence does not count as a yes.
        Assert.False(GDPRManager.MayRecord);
        var listener = new CountryListener();
        // Added before Initialise sends the question, so the answer cannot come unheard.
        consents.AddListener(listener);
        consents.Initialise();
        game.RunUntil(() => listener.HasCome);
        // The same call again, now with the country known. It permits recording only where no
        // consent is required, and there "1 1" must also reach the server.
        consents.PresumeConsent();
        Assert.Equal(!required, GDPRManager.MayRecord);
        game.RunUntil(() => told == answers);
    }

    private sealed class CountryListener : GDPRManager.GDPRListenerBase
    {
        public bool HasCome { get; private set; }
        public override void onGDPRInfoReceivedFromServer(string userCountryByIP, int countryAgeRestriction, bool countryConsentRequired) => HasCome = true;
    }

    [Fact]
    public void A_device_that_can_be_reached_is_told_once()
    {
        var told = new List<string>();
        server.Answers["api/device/register"] = (request, _) => told.Add($"{request.QueryString["uid"]} {request.QueryString["deviceToken"]}");
        var notifications = NotificationsManager.SharedInstance;
        notifications.Initialise(new());
        // There is no ID yet at this point, so this update has nothing to tell.
        notifications.update();
        // Two different IDs arrive one after the other. Only the first is sent, with the uid 7
        // from the login.
        foreach (var id in new[] { "here", "there" })
        {
            NativeEventsManager.onNativeEvent(
                $$$"""{"EVENT_TYPE":"EventTypeNotification","EVENT_NAME":"NotificationsGCMInfo","EVENT_PARAMS":{"regID":"{{{id}}}"}}""");
            notifications.update();
        }
        // Waiting for the line to fall idle gives a second registration the chance to show up
        // before the list is checked.
        game.RunUntil(() => told.Count > 0 && !NetworkManager.SharedInstance.IsWaitingForCommandResponse());
        Assert.Equal(["7 here"], told);
    }

    [Fact]
    public void Every_question_gets_an_answer_of_its_own_and_one_that_is_lost_takes_no_others_along()
    {
        // Echoes the guild together with uid and token, so an answer given to the wrong question
        // would be noticed.
        server.Answers["api/guild/join"] = static (request, response) =>
        {
            using var reader = new StreamReader(request.InputStream);
            var guild = JsonNode.Parse(reader.ReadToEnd()).Text("guildId");
            response.StatusCode = guild == "lost" ? 502 : guild == "closed" ? 403 : 200;
            response.OutputStream.Write(System.Text.Encoding.UTF8.GetBytes(new JsonObject
            {
                ["guildId"] = $"{guild} for {request.QueryString["uid"]} {request.QueryString["token"]}"
            }.ToJsonString()));
        };
        var heard = new List<string>();
        foreach (var guild in new[] { "first", "lost", "closed", "last" })
            ServerManager.SharedInstance.Ask("/api/guild/join", new() { ["guildId"] = guild },
                [200, 403], (status, reply) => heard.Add($"{guild}: {status} {reply.Text("guildId")}"));
        Session.SendGamePlayActionInJSON("noop", null, sendNow: true, false);
        // All of them wait in the packet layer together.
        Session.FlushAllGamePlayActions();
        // The action has to arrive as well, which shows that the lost question does not hold it
        // back either.
        game.RunUntil(() => HasArrived() && heard.Count == 4);
        // 200 and 403 are listed as accepted, so their bodies come through. The 502 is not: its
        // callback gets 499 and no guild, although the server did send one. The order is that of
        // the questions.
        Assert.Equal(["first: 200 first for 7 t", "lost: 499 ", "closed: 403 closed for 7 t", "last: 200 last for 7 t"], heard);
    }

    private bool HasArrived()
    {
        lock (packets) return packets.Count > 0;
    }

    /// <summary>
    /// Waits until no response is due, so the newest packet has been dealt with. At least one must
    /// have arrived, or the index throws.
    /// </summary>
    private JsonNode Answered()
    {
        game.RunUntil(() => !NetworkManager.SharedInstance.IsWaitingForCommandResponse());
        lock (packets) return packets[^1];
    }
}
