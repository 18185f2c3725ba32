using Stonewake.Engine.Input;
using static Stonewake.Game.Chat.ChatRoom.RoomType;

namespace Stonewake.Game.Tests.Chat;

public sealed class ChatTests : IDisposable
{
    private readonly PlayedGame game = new(rich: true);

    public void Dispose() => game.Dispose();

    private static ManagerChat chat => ManagerChat.getThis();

    private void Enter()
    {
        game.LogIn();
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Count > 0);
        game.Tap("ChatPanel");
    }

    [Fact]
    public void Townsfolk_answer_a_question_and_remember_it_after_a_restart()
    {
        Enter();
        game.Write("InputField", "How do I beat <b>Old Toll Gate</b>?");
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Any(static entry => entry.Type == Entry.EntryType.I_SAY));
        game.Pass(TimeSpan.FromMinutes(1));
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages
            .Any(static entry => entry.Type == Entry.EntryType.SOMEONE_SAYS && entry.Text.Contains("Old Toll Gate", StringComparison.Ordinal)));

        game.Restart();
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages
            .Any(static entry => entry is { Type: Entry.EntryType.I_SAY, Text: "How do I beat <b>Old Toll Gate</b>?" }));
    }

    [Fact]
    public void After_a_sleep_answers_stand_above_what_was_said_later()
    {
        Enter();
        game.Write("InputField", "How do I beat Old Toll Gate?");
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Any(static entry => entry.Type == Entry.EntryType.I_SAY));
        game.Pass(TimeSpan.FromMinutes(40));
        game.RunUntil(static () => Since().Count() > 4);
        Assert.Contains("Old Toll Gate", Since().ElementAt(1).Text, StringComparison.Ordinal);

        static IEnumerable<Entry> Since() => chat.GetRoom(GENERAL).Messages.SkipWhile(static entry => entry.Type != Entry.EntryType.I_SAY);
    }

    [Theory]
    [InlineData("de", "Ist Glimmdachs gut?", "Glimmdachs")]
    [InlineData("ja", "ポカグマは強い？", "ポカグマ")]
    public void Townsfolk_speak_the_language_of_the_player(string language, string question, string name)
    {
        game.LogIn();
        TranslationsManager.Instance.setLanguageFromISOString(language, true);
        game.Restart();
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Count > 0);
        chat.SendMessage(GENERAL, question);
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Any(static entry => entry.Type == Entry.EntryType.I_SAY));
        game.Pass(TimeSpan.FromMinutes(1));
        game.RunUntil(() => chat.GetRoom(GENERAL).Messages
            .SkipWhile(static entry => entry.Type != Entry.EntryType.I_SAY)
            .Skip(1)
            .Any(entry => entry.Text.Contains(name, StringComparison.Ordinal)));
    }

    [Fact]
    public void Another_language_has_another_room()
    {
        Enter();
        var english = Said();
        TranslationsManager.Instance.setLanguageFromISOString("de", true);
        ManagerGameFlow.getThis().addActionProfileLanguage("de");
        game.RunUntil(() => Said() is { Length: > 0 } now && !now.Intersect(english).Any());

        static string[] Said() => [.. chat.GetRoom(GENERAL).Messages.Select(static entry => entry.Text)];
    }

    /// <summary>Nobody sees what somebody shouts ten times, and who shouted may go on a little later.</summary>
    [Fact]
    public void Too_much_at_once_is_heard_by_nobody()
    {
        Enter();
        for (var i = 0; i < 7; i++) chat.SendMessage(GENERAL, $"Hello {i}");
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Any(static entry => entry.Text == "Hello 6"));
        game.Restart();
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Any(static entry => entry.Text == "Hello 4"));
        Assert.DoesNotContain(chat.GetRoom(GENERAL).Messages, static entry => entry.Text == "Hello 5");
    }

    [Fact]
    public void Whom_the_player_hides_is_seen_no_more_and_codes_that_people_type_mean_nothing()
    {
        Enter();
        var somebody = chat.GetRoom(GENERAL).Messages.First(static entry => entry.Type == Entry.EntryType.SOMEONE_SAYS);
        chat.BanUser(somebody.UserID);
        Assert.All(chat.GetRoom(GENERAL).Messages, entry => Assert.Equal(entry.UserID == somebody.UserID, entry.IsBanned));

        game.Write("InputField", "[@CHAT_MESSAGE_6@]Larkin");
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Any(static entry => entry.Type == Entry.EntryType.I_SAY));
        game.Run(0.1);
        Assert.Contains(game.Places().First().GetAllBelow<Engine.Ui.TextView>(), static text => text.Text == "[@CHAT_MESSAGE_6@]Larkin");
    }

    [Fact]
    public void The_town_shows_for_a_moment_how_the_newest_message_begins()
    {
        game.LogIn();
        game.RunUntil(static () => chat.GetRoom(GENERAL).Messages.Count > 0);
        game.Run(4);
        var line = game.Find("ChatPanel")!.FindBelow("Panel")!;
        Assert.Equal(0, line.Node.LocalScale.Y);
        chat.SendMessage(GENERAL, string.Join(' ', Enumerable.Repeat("goats", 15)));
        game.RunUntil(() => line.Node.LocalScale.Y == 1);
        Assert.Equal("goats goats goats goats go...", line.FindBelow("ChatText")!.Get<Engine.Ui.TextView>()!.Text);
        Assert.True(line.FindBelow("ChatText")!.Get<Engine.Ui.TextView>()!.Fits);
        game.Run(3);
        Assert.Equal(0, line.Node.LocalScale.Y);
    }

    [Fact]
    public void A_table_says_how_many_people_sit_there()
    {
        Enter();
        var screen = ScreenManager.Instance.get<ScreenChat>("Chat")!;
        foreach (var table in new[] { "007", "003" })
        {
            screen.ChangeChannel(table);
            game.RunUntil(() => chat.GetRoom(NUMERIC) is { UserCount: > 0, Messages.Count: > 0 } room && room.Number == table);
            game.Run(0.5);
            var welcome = TranslationsManager.Instance.get("TID_CHAT_WELCOME_PLURAL", $"{chat.GetRoom(NUMERIC).UserCount}");
            Assert.Contains(screen.Owner.GetAllBelow<Engine.Ui.TextView>(true), text => text.Text == welcome);
        }
    }

    /// <summary>The room is full, so that the oldest line goes for each new one.</summary>
    [Fact]
    public void What_the_player_reads_stays_in_its_place_while_others_talk()
    {
        Enter();
        ServerManager.SharedInstance.GetServerAuthBConfig().At("config").At("chat")!["maxChatRoomMessages"] = chat.GetRoom(GENERAL).Messages.Count;
        var box = ScreenManager.Instance.get("Chat")!.FindBelow("ScrollBox")!.Get<ScrollBox>()!;
        game.Run(0.5);
        box.ScrollPosition = 0.5f;
        game.Run(0.1);
        var line = box.Objects.Last(static line => line.ActiveSelf);
        var (place, newest) = (line.Node.Position.Y, chat.GetRoom(GENERAL).Messages[^1]);
        game.Pass(TimeSpan.FromMinutes(8));
        game.RunUntil(() => chat.GetRoom(GENERAL).Messages[^1] != newest);
        game.Run(0.1);
        Assert.Equal(place, line.Node.Position.Y, 0.5);
    }

    [Fact]
    public void Whoever_is_hidden_brings_no_news()
    {
        Enter();
        var service = ObjectSearch.FindAll<HalvernChat>().First(static service => service.Listener is not null);
        chat.BanUser("somebody");
        ScreenManager.Instance.get("Chat")!.FindBelow("ScrollBox")!.Get<ScrollBox>()!.ScrollPosition = 0.5f;
        game.Run(0.1);
        foreach (var (who, isNews) in new[] { ("somebody", false), ("somebody else", true) })
        {
            service.Listener.OnNewMessage("General", new(0, who, "Wilma", "Soup!", TimeUtils.NowUTC));
            Assert.Equal(isNews, game.Find("Notification").Exists());
        }
    }

    [Fact]
    public void A_date_goes_with_its_last_line()
    {
        Enter();
        const int most = 3;
        var room = chat.GetRoom(GENERAL);
        room.Leave();
        room.SetJoining("");
        room.Join();
        for (var day = 1; day <= most; day++) Say(day);
        var screen = ScreenManager.Instance.get<ScreenChat>("Chat")!;
        screen.RegenerateMessages();
        Assert.Equal(most, Dates());
        Say(most);
        screen.OnRoomEntryRemoved(GENERAL);
        game.RunFrame();
        Assert.Equal(most - 1, Dates());

        void Say(int day) => room.OnNewMessage(new(day, "somebody", "Wilma", "Soup!", new DateTime(2027, 3, day, 12, 0, 0, DateTimeKind.Utc)), "", most);
        static int Dates() => ScreenManager.Instance.get("Chat")!.GetAllBelow<Engine.Ui.TextView>()
            .Count(static text => text.Owner.Node.Parent!.Owner.Node.Parent!.Owner.Name.StartsWith("ScreenChatChatItemDate", StringComparison.Ordinal));
    }

    /// <summary>Every answer of the service can get lost.</summary>
    [Fact]
    public void The_player_comes_back_into_his_rooms_by_himself()
    {
        Enter();
        chat.ReconnectAllRooms();
        Assert.False(chat.IsInRoom(GENERAL));
        game.RunUntil(static () => chat.IsInRoom(GENERAL) && chat.GetRoom(GENERAL).Messages.Count > 0);
        game.Tap("ButtonChange");
        // The keyboard does the same as the buttons.
        InputState.Current.Type("x4");
        game.Run(0.1);
        game.Press(Key.Backspace);
        game.Tap("btnpad_7");
        game.Tap("ButtonOk");
        game.RunUntil(static () => chat.IsInRoom(NUMERIC) && chat.GetRoom(NUMERIC).Messages.Count > 0);
        Assert.Equal(("007", "Table 007"), (PersistenceManager.Instance.LastChannelJoined, game.Text("ButtonChannelText")));
    }

    /// <summary>Each kind of answer gets lost once, and some again. What was said is there once.</summary>
    [Fact]
    public void Lost_answers_cost_neither_a_room_nor_a_word()
    {
        using var line = new BadLine(game.Server.Port, "chat|halvern");
        LaunchSettings.Current.ServerPort = line.Port;
        game.LogIn();
        line.Fault = BadLine.eFault.AnswerLost;
        var addresses = ServerManager.SharedInstance.GetServerAuthBConfig().At("config").At("chat")!;
        foreach (var name in new[] { "url", "profileConfigUrl" }) addresses[name] = $"http://localhost:{line.Port}/chat";
        chat.Disconnect();
        game.RunUntil(static () => chat.IsInRoom(GENERAL) && chat.IsInRoom(GENERAL_ACTIVITY) && chat.GetRoom(GENERAL).Messages.Count > 0);

        chat.SendMessage(GENERAL, "Hello? Hello?");
        game.RunUntil(static () => Own() > 0);
        game.RunUntil(() => line.Faults.Count(static fault => fault == "/chatget") > 1 && chat.IsInRoom(GENERAL) && Own() > 0);
        Assert.Equal(1, Own());
        Assert.Superset(new HashSet<string> { "/chatregister", "/chatbucket_list", "/chatget", "/chatset" }, line.Faults.ToHashSet());

        static int Own() => chat.GetRoom(GENERAL).Messages.Count(static entry => entry.Text == "Hello? Hello?");
    }
}
