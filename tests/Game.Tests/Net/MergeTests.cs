using Stonewake.Rules.Wire;

namespace Stonewake.Game.Tests.Net;

public sealed class MergeTests : IDisposable
{
    private const string Platform = ZephraConstants.SOCIAL_PLATFORM_ANDROID_GOOGLE;

    private readonly TestGame game = new();
    private readonly FileServer server = new();
    private readonly Service service = new();
    private readonly Listener heard = new();
    private readonly List<JsonNode?> requests = [];
    private int status = 204;
    private string reply = "";

    private sealed class Service : ISocialPlatform
    {
        public bool IsLoggedIn { get; private set; }
        public string GetUserID { get; set; } = "A";
        public string UserName => "Zoë";
        public void LogIn() => IsLoggedIn = true;
        public void LogOut() => IsLoggedIn = false;
    }

    private sealed class Listener : GameSessionManager.GameSessionListener
    {
        public readonly List<string> Events = [];
        public override void onMergeSucceeded() => Events.Add("linked");
        public override void onMergeFailed(bool signOut) => Events.Add($"failed {signOut}");

        public override void onMergeShowPopupNeeded(ZephraConstants.PopupMergeType type, JsonNode? local, JsonNode? online) =>
            Events.Add($"{(int)type} {local.Text("name")}/{online.Text("name")}");
    }

    public MergeTests()
    {
        var vault = new AESEncryptionVault("");
        server.Answers["api/merge/c"] = (request, response) =>
        {
            using var reader = new StreamReader(request.InputStream);
            lock (requests) requests.Add(JsonNode.Parse(vault.Decrypt(reader.ReadToEnd())));
            response.StatusCode = status;
            if (reply.Length > 0) response.OutputStream.Write(System.Text.Encoding.UTF8.GetBytes(vault.Encrypt(reply)));
        };
        ServerManager.SharedInstance.Initialise(new ServerConfig { m_strServerPort = server.Port.ToString(), m_bUseMessagingTracking = false });
        Session.GameSession_OnAuth((JsonObject)JsonNode.Parse("""{"uid":"7","token":"t","chinaWarning":1}""")!);
        Session.GameSession_OnLogInToServer(1, "t");
        Session.SetListener(heard);
        SocialPlatformManager.SharedInstance.Add(Platform, service);
    }

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    private static GameSessionManager Session => GameSessionManager.SharedInstance;

    [Theory]
    [InlineData(204, "", "linked")]
    [InlineData(300, """{"7":{"lastSession":1,"name":"here"},"8":{"lastSession":2,"name":"there","mappings":{"game":"x"}}}""", "0 here/there")]
    [InlineData(302, """{"name":"there"}""", "1 /there")]
    [InlineData(409, "", "failed False|2 /")]
    [InlineData(500, "", "failed True")]
    public void An_identity_is_offered_and_the_server_says_whose_it_is(int answer, string body, string events)
    {
        (status, reply) = (answer, body);
        SignIn();
        game.RunUntil(() => heard.Events.Count > 0);
        Assert.Equal(events, string.Join('|', heard.Events));
        Assert.Equal(
            """{"targetPlatform":"google","targetPlatformId":"A","targetPlatformCredentials":{"token":"p"},"targetPlatformData":{"name":"Zo\\u00EB","alias":""},"force":false}""",
            requests[0]!.ToJsonString().Replace(@"\\u00eb", @"\\u00EB"));
    }

    [Fact]
    public void A_declined_game_is_not_offered_again_until_somebody_else_signs_in()
    {
        SignIn();
        Session.MergeConfirmAfterPopup(online: false);
        Assert.False(service.IsLoggedIn);
        Session.LogInToSocialPlatform(atStart: true);
        Assert.False(service.IsLoggedIn);
        SignIn();
        Assert.False(service.IsLoggedIn);
        service.GetUserID = "B";
        SignIn();
        game.RunUntil(() => requests.Count == 2);
        Assert.Equal("B", requests[1].Text("targetPlatformId"));
        Assert.Equal("", Session.GetLastMergePopupID());
    }

    private static void SignIn()
    {
        Session.LogInToSocialPlatform(atStart: false);
        SocialPlatformManager.SharedInstance.OnGetPlatformToken(Platform, JsonNode.Parse("""{"token":"p"}"""));
    }
}
