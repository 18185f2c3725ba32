using Stonewake.Rules.Missions;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>In and out of guilds, by the buttons that a player has.</summary>
public sealed class MembershipTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    [Fact]
    public void An_open_guild_takes_the_player_at_once_and_lets_him_go()
    {
        Join();
        var guild = Guilds.UserGuildId;
        Assert.True(guild.Length > 0);
        Assert.Equal(Guilds.Guild!.m_strName, game.Text("GuildName"));
        Assert.Equal(Guilds.Guild.m_iMemberCount, Guilds.Guild.m_kMembers.Count);
        AvatarManager.Instance.incXP(TrackingStatesManager.eWhere.Dungeon, (int)AvatarManager.Instance.MaxXPRelative + 1, null);
        Assert.Equal(AvatarManager.Instance.Level, ManagerGuilds.getMemberLevel(Guilds.Guild.m_kMembers[ManagerGuilds.OwnId]));

        game.Restart();
        EnterHall();
        Assert.Equal(guild, Guilds.UserGuildId);
        game.Tap("ButtonLeaveGuild");
        Tap("ButtonYes");
        game.RunUntil(static () => Guilds.IsIdle && !PopupManager.Instance.PopupsOpen);
        Assert.Equal("", Guilds.UserGuildId);
        game.Restart();
        EnterHall();
        Assert.Equal("", Guilds.UserGuildId);
    }

    /// <summary>He has joined in another one.</summary>
    [Fact]
    public void A_guild_of_the_town_has_its_name_in_the_players_language()
    {
        Join();
        var (guild, english) = (Guilds.UserGuildId, Guilds.Guild!.m_strName);
        game.Go(ManagerGameFlow.eGameState.E_CITY_BUILDING);
        TranslationsManager.Instance.setLanguageFromISOString("de", persist: true);
        ManagerGameFlow.getThis().addActionProfileLanguage("de");
        game.RunUntil(() => Guilds.Guild!.m_strName != english);
        var german = Guilds.Guild!.m_strName;
        game.Restart();
        EnterHall();
        Assert.Equal((guild, german), (Guilds.UserGuildId, Guilds.Guild!.m_strName));
    }

    [Fact]
    public void Guilds_are_offered_in_the_language_that_the_player_has_chosen()
    {
        var english = Offered();
        game.Press(Engine.Input.Key.Back);
        game.Run(1);
        game.Go(ManagerGameFlow.eGameState.E_CITY_BUILDING);
        TranslationsManager.Instance.setLanguageFromISOString("de", persist: true);
        ManagerGameFlow.getThis().addActionProfileLanguage("de");
        game.Settle();
        Assert.Empty(Offered().Intersect(english));

        string[] Offered()
        {
            EnterHall();
            game.Tap("ButtonSearch");
            game.RunUntil(static () => Guilds.IsIdle && Guilds.LastSuggestedGuildIds.Count > 0);
            return [.. Guilds.LastSuggestedGuildIds.Select(static id => Guilds.getGuild(id)!.m_strName)];
        }
    }

    /// <summary>The hall knows whom the player has asked, also after a restart.</summary>
    [Fact]
    public void An_open_letter_is_shown_with_its_guild()
    {
        EnterHall();
        game.Tap("ButtonSearch");
        game.RunUntil(static () => Guilds.IsIdle && Guilds.LastSuggestedGuildIds.Count > 0);
        var asked = Guilds.LastSuggestedGuildIds.Select(Guilds.getGuild).First(static guild => !guild!.m_bPublic && Guilds.isGuildAvailable(guild))!.m_strName;
        game.Run(1);
        game.Write("InputField", asked);
        Tap("ButtonJoin");
        Tap("ButtonClose", "DialogGuildConfirmation");
        game.RunUntil(static () => !PopupManager.Instance.exists("DialogGuildConfirmation"));
        Tap("ButtonClose", "GuildSearch");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        Assert.Equal(asked, game.Text("RequestGuildName"));
        game.Restart();
        EnterHall();
        Assert.Equal(asked, game.Text("RequestGuildName"));

        // Who wants it back when it is answered already is in the guild, and has asked nobody any more.
        game.Tap("ButtonViewRequest");
        game.Run(1);
        game.Skip(TimeSpan.FromMinutes(11));
        Tap("ButtonCancelRequest");
        Tap("ButtonClose", "DialogGuildConfirmation");
        Assert.Equal((asked, 0), (Guilds.Guild?.m_strName, Guilds.UserRequests.Count));
    }

    /// <summary>Founding counts as joining, and a closed door does not tear the welcome down.</summary>
    [Fact]
    public void A_founder_belongs_to_his_guild_and_keeps_his_words()
    {
        EnterHall();
        game.Tap("ButtonCreate");
        game.Run(1);
        game.Write("InputFieldName", "Patient Kettles");
        game.Write("InputFieldDescription", "We wait.");
        var joined = MissionsManager.Instance.getCurrent("achv_hall_0001");
        var create = game.Find("ButtonCreate")!.Get<Engine.Ui.PushButton>()!;
        Tap("ButtonCreate");
        Tap("ButtonContinue");
        game.RunUntil(static () => Guilds.IsIdle && Guilds.UserGuildId.Length > 0);
        // As long as the window is there, nobody pays twice.
        Assert.False(create.Interactable);
        Assert.Equal(joined + 1, MissionsManager.Instance.getCurrent("achv_hall_0001"));

        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        Guilds.editWelcomeMessage("Bring cake", static () => { }, static _ => { });
        game.RunUntil(() => Guilds.IsIdle && PlayedGame.CanReach(game.Find("ButtonRecruitment")!));
        game.Tap("ButtonRecruitment");
        Tap("ButtonYes");
        game.RunUntil(static () => Guilds.IsIdle && Guilds.Guild is { m_bVisible: false });
        Assert.Equal("Bring cake", Guilds.Guild!.m_strChatWelcomeMessage);
        var data = EmblemParts.Random().AddTo([]);
        data["emblemLogo"] = "a logo that nobody has drawn";
        Assert.False(Guilds.createOrEditGuild(false, new("Patient Kettles", "We wait.", true, true, "", data), static () => { }, static _ => { }));
    }

    /// <summary>Errands count neither the price nor that it comes back.</summary>
    [Fact]
    public void A_name_that_is_taken_costs_nothing()
    {
        EnterHall();
        game.Tap("ButtonSearch");
        game.RunUntil(static () => Guilds.IsIdle && Guilds.LastSuggestedGuildIds.Count > 0);
        var taken = Guilds.getGuild(Guilds.LastSuggestedGuildIds[0])!.m_strName;
        Tap("ButtonClose", "GuildSearch");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        var before = Counted();
        game.Tap("ButtonCreate");
        game.Run(1);
        game.Write("InputFieldName", taken);
        game.Write("InputFieldDescription", "Us, too.");
        Tap("ButtonCreate");
        Tap("ButtonContinue");
        game.RunUntil(static () => PopupManager.Instance.exists("DialogGuildConfirmation"));
        Assert.Equal(before, Counted());

        static (double, int, int) Counted() => (PlayerProfile.Instance.getCurrency(Currency.eType.E_HARD),
            Progress.getAmount(MissionsManager.Instance.AchievementsProgress, "spendCurrency", "hc"),
            Progress.getAmount(MissionsManager.Instance.AchievementsProgress, "obtainCurrency", "hc"));
    }

    /// <summary>By another service than the game's own, which names only the guild's id.</summary>
    [Fact]
    public void A_letter_to_a_guild_that_nobody_describes_can_be_taken_back()
    {
        EnterHall();
        Guilds.UserRequests["9999"] = new("9999", ManagerGuilds.eRequestStatus.PENDING);
        game.Go(ManagerGameFlow.eGameState.E_GUILD_DETAIL, "9999");
        game.Run(1);
        Assert.Equal((true, false), (PlayedGame.CanReach(game.Find("ButtonCancelRequest")!), PlayedGame.CanReach(game.Find("ButtonJoin")!)));
    }

    /// <summary>A question that nobody answered closes the hall only for as long as nobody answers, also for somebody without a guild.</summary>
    [Fact]
    public void The_hall_opens_again_by_itself()
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        game.Go(ManagerGameFlow.eGameState.E_GUILDS_MAIN);
        game.Settle();
        // Any answer would open the hall again before the player has left it.
        var port = game.Server.Port;
        game.StopServer();
        Guilds.onServiceUnaVailable();
        Tap("ButtonClose", "DialogGuildConfirmation");
        game.RunUntil(static () => !ScreenManager.Instance.exists("Guilds"));
        game.StartServer(port);
        game.RunUntil(static () => Guilds.ServiceIsAvailable);
        Assert.Equal("", Guilds.UserGuildId);
    }

    /// <summary>A server may close guilds where nobody plays. It is told once for each warning.</summary>
    [Fact]
    public void A_guild_that_falls_asleep_says_when_it_closes()
    {
        Join();
        Guilds.Settings["userAbandonIfNotConnectedInDays"] = 30;
        Guilds.Settings["lowActivityWarning"] = new JsonArray(7, 3, 1);
        Assert.Equal([false, true, false, true], new[] { 0, 32, 33, 34 }.Select(IsWarned));

        bool IsWarned(int daysAway)
        {
            ScreenManager.Instance.get<ScreenGuildsMain>("Guilds")!.BackCallback!();
            game.RunUntil(static () => !ScreenManager.Instance.exists("Guilds"));
            var members = Guilds.Guild!.m_kMembers;
            foreach (var id in members.Keys.ToArray()) members[id] = members[id] with { m_iLastLogin = daysAway * 86400 + 1 };
            game.Go(ManagerGameFlow.eGameState.E_GUILDS_MAIN);
            if (!PopupManager.Instance.exists("DialogGuildConfirmation")) return false;
            Tap("ButtonClose", "DialogGuildConfirmation");
            game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
            return true;
        }
    }

    /// <summary>The game has been open all the time.</summary>
    [Fact]
    public void Who_has_sent_away_as_many_as_he_may_can_go_on_a_day_later()
    {
        EnterHall();
        Guilds.createOrEditGuild(create: true, new("Strict Kettles", "Hush.", true, true, "", EmblemParts.Random().AddTo([])),
            static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => Guilds.IsIdle && Guilds.Guild is { m_kMembers.Count: > 2 });
        Guilds.Settings["maxKicksPerDay"] = 1;
        Guilds.kick(Others().First(), static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => Guilds.IsIdle && !Guilds.CanKick);
        game.Go(ManagerGameFlow.eGameState.E_GUILD_MEMBER_DETAIL, Others().First());
        Assert.Null(game.Find("ButtonKick"));
        game.Pass(TimeSpan.FromDays(1));
        game.RunUntil(() => game.Find("ButtonKick").Exists());

        static IEnumerable<string> Others() => Guilds.Guild!.m_kMembers.Keys.Where(static id => id != ManagerGuilds.OwnId);
    }

    /// <summary>What was said there and not read is no news to somebody who has left.</summary>
    [Fact]
    public void Who_leaves_a_guild_leaves_its_unread_words()
    {
        Join();
        PersistenceManager.Instance.SeenGuildChatNewMessages = false;
        game.Run(1);
        Assert.False(PersistenceManager.Instance.SeenGuildChatNewMessages);
        game.Tap("ButtonLeaveGuild");
        Tap("ButtonYes");
        game.RunUntil(static () => Guilds.IsIdle && Guilds.UserGuildId.Length == 0 && PersistenceManager.Instance.SeenGuildChatNewMessages);
    }

    /// <summary>While the others read his farewell he can open what he likes.</summary>
    [Theory]
    [InlineData(ManagerGameFlow.eGameState.E_GUILD_SHOP_PURCHASE, "guild_shop_0001")]
    [InlineData(ManagerGameFlow.eGameState.E_GUILDS_POTIONS, "")]
    public void Nothing_stays_open_of_a_guild_that_somebody_leaves(ManagerGameFlow.eGameState opened, string what)
    {
        Join();
        game.Tap("ButtonLeaveGuild");
        Tap("ButtonYes");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
        game.Go(opened, what);
        Assert.True(PopupManager.Instance.PopupsOpen && Guilds.UserGuildId.Length > 0);
        game.RunUntil(static () => Guilds.IsIdle && Guilds.UserGuildId.Length == 0);
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
    }

    [Fact]
    public void Who_loses_his_guild_while_he_sits_with_it_is_told_so()
    {
        Join();
        game.RunUntil(static () => ManagerChat.getThis().IsInRoom(ChatRoom.RoomType.GUILD));
        game.Go(ManagerGameFlow.eGameState.E_NEW_CHAT);
        Assert.Null(game.Find("NoGuildMessage"));
        Guilds.leave(static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => Guilds.UserGuildId.Length == 0 && !ManagerChat.getThis().IsInRoom(ChatRoom.RoomType.GUILD));
        game.RunFrame();
        Assert.True(game.Find("NoGuildMessage").Exists());
    }

    /// <summary>An officer has one more room, for as long as he is one. All others of the guild can be invited.</summary>
    [Fact]
    public void The_guild_sits_together_in_the_chat()
    {
        Join();
        var members = Guilds.Guild!.m_kMembers;
        var self = GameSessionManager.SharedInstance.GetUID();
        var list = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, game.Places().First(), multiple: true, center: false,
            canPick: false, "", "BoxMembers", scrollBar: false, UIScrollListFilterClass.idGuildMembersChat());
        game.RunUntil(() => list.Loaded);
        var others = list.Box!.Objects.Select(static item => item.Get<PopupCreateRoomMember>()).OfType<PopupCreateRoomMember>().ToArray();
        Assert.Equal(members.Keys.Where(id => id != self).Order(), others.Select(static member => member.UserId).Order());
        var names = others.Select(static member => member.Owner.GetBelow<Engine.Ui.TextView>()!.Text).ToArray();
        Assert.Equal(names.Order(StringComparer.CurrentCulture), names);

        game.RunUntil(static () => ManagerChat.getThis().GetRoom(ChatRoom.RoomType.GUILD).Messages.Count > 0);
        // Whoever comes back into his rooms has said all that he did meanwhile.
        ManagerChat.getThis().ReconnectAllRooms();
        ManagerGuilds.TFeedbackChatItem.SendGuildUserContributedWithXP();
        game.RunUntil(static () => Guilds.FeedbackTexts.Exists(static line => line.Parameters.FirstOrDefault() == AvatarManager.Instance.Name
            && line.Type == Rules.Guilds.GuildMessages.USER_CONTRIBUTES));
        game.Go(ManagerGameFlow.eGameState.E_NEW_CHAT);
        Assert.Null(game.Find("ButtonLeaders"));
        members[self].m_kGameMemberData["role"] = "ADMIN";
        game.RunUntil(() => game.Find("ButtonLeaders").Exists());
        game.Tap("ButtonLeaders");
        Assert.Equal(ChatRoom.RoomType.OFFICERS, Room());
        members[self].m_kGameMemberData["role"] = "MEMBER";
        game.Run(0.5);
        Assert.Null(game.Find("ButtonLeaders"));
        Assert.Equal(ChatRoom.RoomType.GUILD, Room());

        ChatRoom.RoomType Room() => game.Places().First().GetBelow<ScreenChatGuildLeftPanel>()!.CurrentRoom;
    }

    private void Join()
    {
        EnterHall();
        game.Tap("ButtonSearch");
        game.Run(1);
        game.Write("InputField", "kettles");
        Tap("ButtonJoin");
        Tap("ButtonClose", "DialogGuildConfirmation");
        game.RunUntil(static () => !PopupManager.Instance.PopupsOpen);
    }

    private void EnterHall()
    {
        game.LogIn();
        game.RunUntil(static () => Guilds.IsInitialized);
        game.Go(ManagerGameFlow.eGameState.E_GUILDS_MAIN);
    }

    /// <summary>As soon as it can be seen.</summary>
    private void Tap(string name, string popup = "")
    {
        game.RunUntil(() => Guilds.IsIdle && game.Find(name).Exists() && (popup.Length == 0 || PopupManager.Instance.exists(popup)));
        game.Run(0.5);
        game.Tap(name);
    }
}
