using Stonewake.Engine.Ui;

namespace Stonewake.Server.Tests;

public sealed class LoginTests
{
    /// <summary>What a new player has.</summary>
    private static readonly int Begun =
        JsonNode.Parse(File.ReadAllText(Path.Combine(PlayedGame.Assets.Root, "Server", "newAccount.json"))).At("profile").Int("sc");

    private static double Money => PlayerProfile.Instance.getCurrency(Currency.eType.E_SOFT);

    [Fact]
    public void A_new_player_comes_to_his_whole_state_and_comes_back_to_it()
    {
        using var game = new PlayedGame();
        game.LogIn();
        Assert.Equal(Begun, Money);
        Assert.Equal(1, AvatarManager.Instance.Level);
        Assert.Equal(3, CreatureManager.Instance.CountObtained);
        PlayedGame.WinClinks();
        game.Restart();
        Assert.Equal(Begun + PlayedGame.Prize, Money);
        Assert.DoesNotContain(game.Messages, message => !message.StartsWith("Info", StringComparison.Ordinal) && !message.Contains("listens on port"));
    }

    [Theory]
    [InlineData("")]
    [InlineData("nobody knows this id")]
    public void Lost_or_spoiled_settings_lead_back_to_the_game_that_was_played_last(string id)
    {
        using var game = new PlayedGame();
        game.LogIn();
        PlayedGame.WinClinks();
        game.Settle();
        game.LosePreferences(id);
        game.Restart();
        Assert.Equal(Begun + PlayedGame.Prize, Money);
    }

    /// <summary>It would ask with a session that ends at once, and the player would be told that he was idle.</summary>
    [Fact]
    public void The_chat_asks_for_nothing_between_a_reset_and_the_next_login()
    {
        using var game = new PlayedGame();
        game.LogIn();
        ManagerGameFlow.getThis().reset();
        game.Run(0.5);
        Assert.Equal(ManagerChat.Status.NOT_CONNECTED, ManagerChat.getThis().State);
    }

    [Fact]
    public void An_offer_is_sold_once()
    {
        const string item = "shop_glyphs_01";
        using var game = new PlayedGame(newPlayer: static account => (account["profile"]!["hc"], account["profile"]!["level"]) = (500, 7));
        game.LogIn();
        Ask();
        var shop = ShopManager.Instance;
        Assert.True(shop.availableOffers([shop.getSpecialOffer("glyph", item)!]));
        PlayerProfile.Instance.decCurrency(Currency.eType.E_HARD, 60);
        ManagerGameFlow.getThis().addActionShopPurchase(item);
        Assert.False(shop.availableOffers([shop.getSpecialOfferInAll(item)!]));
        game.Restart();
        Ask();
        Assert.True(ShopManager.Instance.getSpecialOfferInAll(item)!.Purchased);
        Assert.False(ShopManager.Instance.getSpecialOfferInAll("shop_glyphs_02")!.Purchased);

        void Ask()
        {
            var answered = false;
            ManagerGameFlow.getThis().addActionSpecialoffersGet(() => answered = true, true);
            game.RunUntil(() => answered);
        }
    }

    [Fact]
    public void What_was_won_is_safe_before_the_player_can_turn_the_game_off()
    {
        const string level = "difficulty_level_0000";
        using var game = new PlayedGame();
        game.LogIn();
        ManagerGameFlow.getThis().addActionDungeonStart(level, false, false, null);
        game.Settle();
        ManagerGameFlow.getThis().addActionDungeonEnd(level, 1, true, RewardsParser.getRewards("sc:10"), [], null, []);
        game.Run(1.5);
        game.StartClient();
        game.LogIn();
        Assert.Equal(Begun + 10, Money);
    }

    [Fact]
    public void What_is_sold_out_stays_sold_out_over_a_restart()
    {
        using var game = new PlayedGame();
        game.LogIn();
        Assert.True(FreebiesManager.Instance.isFreeShop("shop_free_daily"));
        ManagerGameFlow.getThis().addActionShopPurchase("shop_free_daily");
        Assert.False(FreebiesManager.Instance.isFreeShop("shop_free_daily"));
        game.Restart();
        Assert.False(FreebiesManager.Instance.isFreeShop("shop_free_daily"));
        Assert.InRange(FreebiesManager.Instance.getRemainingTimeShop("shop_free_daily"), 0, 24 * 3600);
    }

    [Fact]
    public void The_game_goes_on_when_its_server_comes_back()
    {
        using var game = new PlayedGame();
        game.LogIn();
        var port = game.Server.Port;
        game.StopServer();
        PlayedGame.WinClinks();
        game.RunUntil(NetworkManager.SharedInstance.IsServerDownReportingNeeded);
        Assert.False(ManagerGameFlow.getThis().finishedPendingActions());
        game.RunUntil(() => PopupManager.Instance.exists("ServerFeedback"));
        game.StartServer(port);
        Press("ServerFeedback", "ButtonTryAgain");
        game.RunUntil(ManagerGameFlow.getThis().finishedPendingActions);
        game.RunUntil(() => PopupManager.Instance.get<PopupServerFeedback>("ServerFeedback")!.Tab == PopupServerFeedback.eTab.E_SUCCESS);
        game.Restart();
        Assert.Equal(Begun + PlayedGame.Prize, Money);
    }

    [Fact]
    public void A_code_brings_the_game_to_another_device()
    {
        using var game = new PlayedGame();
        game.LogIn();
        PlayedGame.WinClinks();
        var linking = Open();
        Press("LinkingDevice", "ButtonNextStep01");
        game.RunUntil(() => linking.CurrentStep == PopupLinkingDevice.Step.E_SYNCED);
        var code = linking.Owner.FindBelow("TextCode")!.Get<TextView>()!.Text;

        game.ChangeDevice();
        Assert.Equal(Begun, Money);
        var tower = SpecialDungeonManager.Instance.InGameRegions.First(static region => region.ShowLeaderboard);
        Best();
        LeaderboardsManager.Instance.updateMe(tower, tower.Levels.First(), 60_000);
        Assert.Equal(60, Best());
        linking = Open();
        linking.Owner.FindBelow("ItemNew")!.Get<CheckToggle>()!.IsOn = true;
        Press("LinkingDevice", "ButtonNextStep01");
        foreach (var typed in new[] { "ABCD-EFGH", code })
        {
            linking.Owner.FindBelow("InputFieldCode")!.Get<TextField>()!.Text = typed;
            Press("LinkingDevice", "ButtonSubmit");
            Press("DialogConfirm", "ButtonYes");
            if (typed != code) game.RunUntil(() => PopupManager.Instance.exists("DialogInformative"));
        }
        game.RunUntil(() => !ManagerLogin.getThis().Finished);
        game.LogIn();
        Assert.Equal(Begun + PlayedGame.Prize, Money);
        // The times of the game that was left are not his.
        Assert.Null(Best());

        int? Best()
        {
            LeaderboardsManager.TLeaderboard? found = null;
            LeaderboardsManager.Instance.getTOTByLevel(LeaderboardsManager.eLeaderboardType.E_GENERAL,
                tower.Levels.First().Sku, board => found = board, static _ => { });
            game.RunUntil(() => found is not null);
            return found!.Best;
        }

        static PopupLinkingDevice Open() =>
            PopupManager.Instance.enqueue("LinkingDevice", "LinkingDevice", "", UIManager.eUILayer.E_NORMAL_UI)!.Get<PopupLinkingDevice>()!;
    }

    /// <summary>However a session ends, the next one has everything that the player has seen, and he is told once at most.</summary>
    [Theory]
    [InlineData("killed while the server is away")]
    [InlineData("quits while the server is away")]
    [InlineData("quits when the server is back")]
    [InlineData("ended by another device")]
    [InlineData("away for hours, and so is the server")]
    [InlineData("logs in while the server is away")]
    public void Nothing_is_lost_with_a_session(string end)
    {
        using var game = new PlayedGame();
        game.LogIn();
        var port = game.Server.Port;
        if (end == "ended by another device")
        {
            using (var other = new WireClient(port, ServerProcess.Secret)) other.LogIn(GameSessionManager.SharedInstance.GetAnonymousPlatformUserID());
            PlayedGame.WinClinks();
            game.RunUntil(() => PopupManager.Instance.exists("DialogSystemMessage"));
            // A battle behind the message goes on.
            PlayedGame.WinClinks();
            ObjectSearch.FindAny<PopupDialogSystemMessage>()!.back();
            PlayedGame.WinClinks();
        }
        else
        {
            game.StopServer();
            PlayedGame.WinClinks();
            game.RunUntil(NetworkManager.SharedInstance.IsServerDownReportingNeeded);
            PlayedGame.WinClinks();
            switch (end)
            {
                case "away for hours, and so is the server":
                    BackgroundForegroundManager.Instance.toBackground();
                    game.Pass(TimeSpan.FromHours(3));
                    Assert.True(BackgroundForegroundManager.Instance.toForeground());
                    break;
                case "logs in while the server is away": ManagerGameFlow.getThis().reset(); break;
                case "quits when the server is back": game.StartServer(port); break;
            }
            PlayedGame.WinClinks();
            game.RunUntil(static () => World.Current.Preferences.GetText("Session.UnconfirmedActions").Split("lottery/end").Length == 4);
            if (end.StartsWith("quits", StringComparison.Ordinal)) game.World.Quit();
            if (end.StartsWith("quits", StringComparison.Ordinal) || end.StartsWith("killed", StringComparison.Ordinal))
            {
                if (!end.EndsWith("back", StringComparison.Ordinal)) game.StartServer(port);
                game.StartClient();
            }
            else
            {
                game.RunUntil(() => PopupManager.Instance.exists("ServerFeedback"));
                game.StartServer(port);
                Press("ServerFeedback", "ButtonTryAgain");
            }
        }
        game.LogIn();
        Assert.Equal(Begun + 3 * PlayedGame.Prize, Money);
        Assert.False(PopupManager.Instance.exists("DialogSystemMessage"));
        game.Restart();
        Assert.Equal(Begun + 3 * PlayedGame.Prize, Money);
    }

    private static void Press(string popup, string button) => PopupManager.Instance.get(popup)!.FindBelow(button)!.Get<PushButton>()!.Click();
}
