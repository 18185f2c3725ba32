/*
 * Tries the game's network code without its usual server: TCP between two ends in one process, a
 * ping to a name that cannot be found, and a network manager that answers from forced responses.
 * The managers are shared singletons which report through listeners or callbacks, so a test starts
 * something and then runs the TestGame until the expected report is there. Listeners write down
 * what they hear as text or in a field, and the assertions compare those notes. A listener
 * therefore has to be set before the call whose result it should note.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Stonewake.Game.Tests.Net;

/// <summary>Ways to other computers beside the game server.</summary>
public sealed class PeerTests
{
    /// <summary>
    /// xUnit makes a new PeerTests for each test, so no test goes on with the game of another.
    /// </summary>
    private readonly TestGame game = new();

    private sealed class Listener : TCPConnectionManager.TCPConnectionListenerBase
    {
        public readonly List<string> Heard = [];
        public override void onConnectedToIP(string ip) => Heard.Add("connected " + ip);
        public override void onReceivedMessage(MemoryStream message) => Heard.Add(Encoding.UTF8.GetString(message.ToArray()));
    }

    [Fact]
    public void Two_games_send_each_other_whole_messages()
    {
        // Port 0 lets the system pick a free port. The probe is stopped before the host starts,
        // since the host has to bind that same number.
        var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        var port = ((IPEndPoint)probe.LocalEndpoint).Port;
        probe.Stop();
        var (games, host, guest) = (TCPConnectionManager.SharedInstance, new Listener(), new Listener());
        games.SetTCPConnectionListener("host", host);
        games.SetTCPConnectionListener("guest", guest);
        games.ConnectAsHost("host", port, 10_000);
        using (var stranger = new TcpClient()) Assert.ThrowsAny<SocketException>(() => stranger.Connect("127.0.0.2", port));
        games.ConnectAsClient("guest", "127.0.0.1", port);
        game.RunUntil(() => host.Heard.Count == 1 && guest.Heard.Count == 1);

        // A message that comes in two parts, then two at once.
        var letters = Message("a long letter");
        // The letter takes 17 bytes, four for the length and 13 for the text. The first six hold
        // the length and "a ", so the host knows how much is to come but has too little to report.
        games.Send("guest", new MemoryStream(letters[..6]));
        // Without these frames both sends could arrive as one piece, and nothing would show that
        // the host keeps an unfinished message.
        for (var i = 0; i < 3; i++) game.Host.RunFrame();
        // The rest of the letter and two whole messages share one buffer, so the host must cut by
        // the announced lengths and not by what one read brings.
        games.Send("guest", new MemoryStream([.. letters[6..], .. Message("second"), .. Message("third")]));
        game.RunUntil(() => host.Heard.Count == 4);
        Assert.Equal(["connected 127.0.0.1", "a long letter", "second", "third"], host.Heard);

        // Nobody may announce more than fits.
        games.Send("guest", new MemoryStream([0x7f, 0xff, 0xff, 0xff]));
        // The four bytes read as 2,147,483,647, the largest int. The host has to drop the
        // connection on seeing the length, as the wait ends only then.
        game.RunUntil(() => !games.IsConnected("host"));
        games.Disconnect("guest");
        Assert.False(games.IsConnected("guest"));

        // A message is its length as four big-endian bytes, then the text. The length counts
        // characters while the text is written as UTF-8, so only ASCII text fits: "third" gives 0,
        // 0, 0, 5 and five bytes.
        static byte[] Message(string text)
        {
            var message = new byte[4 + text.Length];
            BinaryPrimitives.WriteInt32BigEndian(message, text.Length);
            Encoding.UTF8.GetBytes(text, message.AsSpan(4));
            return message;
        }
    }

    [Fact]
    public void An_address_that_never_answers_is_asked_five_times()
    {
        // The answer stays null until the callback comes, which keeps "not yet" apart from "not
        // reachable".
        var (start, answer) = (game.World.Clock.RealTime, (bool?)null);
        NetworkManager.SharedInstance.MakePingTest("nobody.invalid", found => answer = found);
        game.RunUntil(() => answer is not null);
        Assert.False(answer);
        // The tries are not counted themselves. What is measured is the game's clock, which must
        // have moved on by 4.8 to 5.2.
        Assert.Equal(5, game.World.Clock.RealTime - start, 0.2);
    }

    [Fact]
    public void Forced_answers_take_the_place_of_a_server()
    {
        // Adding the component has to make it the shared instance before anything is sent, or the
        // requests below would go through another manager.
        var network = GameContext.SharedInstance.AddMainComponent<DummyNetworkManager>();
        Assert.Same(network, NetworkManager.SharedInstance);
        network.SetForcedResponse("/api/auth/a", 200, "device");
        network.SetForcedResponse("/api/auth/b", 200, """{"uid":"7","token":"t"}""");
        network.SetForcedResponse("login", 200, """{"data":{"sid":77,"res":{"token":"t"}}}""");
        network.SetForcedResponse("rune/sell", 500, "x");
        ServerManager.SharedInstance.Initialise(new ServerConfig());
        ServerManager.SharedInstance.RequestAuth();
        game.RunUntil(GameSessionManager.SharedInstance.IsLogged);
        Assert.Equal(77, GameSessionManager.SharedInstance.GetSessionID());
        // An action without a forced response gets status 200 and "{}", one with a forced response
        // gets its status and body. The body is handed on as a string inside "ares", not as JSON.
        var results = JsonNode.Parse(network.ProcessActionList("""{"args":[{"action":"noop"},{"action":"rune/sell"}]}""").ResponseBody)
            .At("data").Items("res")!;
        Assert.Equal("""[{"action":"noop","status":200,"ares":"{}"},{"action":"rune/sell","status":500,"ares":"x"}]""", results.ToJsonString());

        var session = new Session();
        GameSessionManager.SharedInstance.SetListener(session);
        network.SetForcedResponse("rune/equip", 200, """{"slot":3}""");
        foreach (var action in new[] { "rune/equip", "rune/sell" })
            GameSessionManager.SharedInstance.SendGamePlayActionInJSON(action, [], sendNow: true, isDebugAction: false);
        game.RunUntil(() => session.Heard.Count == 2);
        // Status 200 leads to the processed callback with the parsed body, 500 to the failed one
        // with the status alone.
        Assert.Equal(["""rune/equip {"slot":3}""", "rune/sell 500"], session.Heard);

        // Progress made without a connection is settled through the same session.
        var heard = new Sync();
        OfflineSessionManager.SharedInstance.SetListener(heard);
        Assert.Equal(1, OfflineSessionManager.SharedInstance.GetNewOfflineSessionID());
        // The answer brings a new session number, 78, which must replace the 77 from the login in
        // GameSessionManager, although the offline manager sent the command.
        network.SetForcedResponse("sync", 200, """{"res":{"status":"UPLOAD_REQUIRED"},"sid":78}""");
        OfflineSessionManager.SharedInstance.SendSyncCommand(5, new JsonObject());
        game.RunUntil(() => heard.Result is not null);
        Assert.Equal((OfflineSessionManager.eOfflineSessionSyncResult.E_UPLOAD_REQUIRED, 78),
            (heard.Result!.Value, GameSessionManager.SharedInstance.GetSessionID()));
    }

    private sealed class Session : GameSessionManager.GameSessionListener
    {
        public readonly List<string> Heard = [];
        public override void onGamePlayActionProcessed(string action, JsonObject? response) => Heard.Add($"{action} {response?.ToJsonString()}");
        public override void onGamePlayActionFailed(string action, int status) => Heard.Add($"{action} {status}");
    }

    private sealed class Sync : OfflineSessionManager.OfflineSessionListener
    {
        public OfflineSessionManager.eOfflineSessionSyncResult? Result;
        public override void onSyncReceived(OfflineSessionManager.eOfflineSessionSyncResult result) => Result = result;
    }
}
