using Stonewake.Game.Chat.Halvern;
using static Stonewake.Game.Chat.ChatRoom.RoomType;

namespace Stonewake.Game.Tests.Chat;

/// <summary>The chat service beyond the rooms of the game: rooms for guests, and letters.</summary>
public sealed class SessionTests : IDisposable
{
    private readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    /// <returns>What the service answers with.</returns>
    private T Ask<T>(Action<Action<T>> question)
    {
        var (answer, isThere) = (default(T)!, false);
        question(given => (answer, isThere) = (given, true));
        game.RunUntil(() => isThere);
        return answer;
    }

    private string Enter()
    {
        game.RunUntil(static () => ManagerChat.getThis().GetRoom(GENERAL).Messages.Any(static entry => entry.Type == Entry.EntryType.SOMEONE_SAYS));
        return ManagerChat.getThis().GetRoom(GENERAL).Messages.First(static entry => entry.Type == Entry.EntryType.SOMEONE_SAYS).UserID;
    }

    private MessageManager Sessions()
    {
        var sessions = new MessageManager();
        Assert.Equal("",
            Ask<string>(answer => sessions.Initialization("735",
                ServerManager.SharedInstance.GetServerAuthBConfig().At("config").At("chat").Text("url"), 200, answer)));
        return sessions;
    }

    [Fact]
    public void Only_guests_speak_in_a_private_room_which_is_still_there_after_a_restart()
    {
        game.LogIn();
        var guest = Enter();
        var (error, id, name) = Ask<(string, string, string)>(answer => Sessions()
            .CreateChat((error, session, bucket) => answer((error, session, bucket)), [guest, "nobody"]));
        Assert.Equal(("", "Chat"), (error, name));

        game.Restart();
        Enter();
        var sessions = Sessions();
        Assert.Equal("", Ask<string>(answer => sessions.JoinSession((_, failure) => answer(failure), id)));
        var room = sessions.Find(id)!.buckets["Chat"];
        var heard = new List<Message>();
        room.ReadMessages(heard.Add, Assert.Fail);
        Assert.Equal((true, false),
            Ask<(bool, bool)>(answer => room.WriteMessage(new(0, "", "Larkin", "Is \"Old Toll Gate\" hard?", TimeUtils.NowUTC),
                (isSent, isSpam) => answer((isSent, isSpam)))));
        game.Pass(TimeSpan.FromHours(1));
        game.RunUntil(() => heard.Exists(message => message.from == guest));
        var self = UserProfileManager.Instance.federatedId;
        Assert.Equal((self, "Is \"Old Toll Gate\" hard?"), (heard[0].from, heard[0].message));
        Assert.All(heard.Skip(1), message => Assert.Equal(guest, message.from));
        Assert.Equal([self, guest], Ask<IReadOnlyList<string>>(answer => room.GetConnectedUsers((_, users) => answer(users))));

        Assert.Equal("", Ask<string>(answer => sessions.Find(id)!.Ban([guest], answer)));
        Assert.Equal([guest], Ask<GameSession.SessionInfoJson?>(answer => sessions.Find(id)!.GetHalvernInfo((_, info) => answer(info)))!.banned);
        Assert.True(Ask<bool>(answer => sessions.Find(id)!.Stop(answer)));
        Assert.NotEqual("", Ask<string>(answer => sessions.JoinSession((_, failure) => answer(failure), id)));
    }

    /// <summary>Older lines come in front of the newest, as many as a room keeps.</summary>
    [Fact]
    public void Older_lines_fill_a_room_and_no_more()
    {
        game.LogIn();
        Enter();
        game.Pass(TimeSpan.FromHours(2));
        var session = new GameSession("General", Game.Chat.Halvern.GameSessionManager.GetSessionURL(), 8, 4);
        Assert.Equal("", Ask<string>(session.ListBucket));
        var (room, heard) = (session.buckets["chat"], new List<int>());
        room.ReadMessages(message => heard.Add(message.id), Assert.Fail);
        game.RunUntil(() => heard.Count > 8);
        Assert.Equal(heard.TakeLast(8), room.messages.Select(static message => message.id));
        Assert.Empty(Ask<IReadOnlyList<Message>>(answer => room.FetchArchive(1, 4, (_, older) => answer(older))));
    }

    [Fact]
    public void Townsfolk_answer_letters_which_go_when_they_are_read()
    {
        game.LogIn();
        var guest = Enter();
        var profile = UserProfileManager.Instance;
        Assert.Equal("", Ask<string>(answer => profile.MailboxSend(answer, [guest, "nobody"], "Where do I find a Whifflet?", title: "A & B = ?")));
        Assert.Empty(Read());
        game.Pass(TimeSpan.FromMinutes(5));
        var letter = Assert.Single(Read());
        Assert.Equal((guest, "A & B = ?"), (letter.from_fedid, letter.title));
        Assert.Contains("Whifflet", letter.message, StringComparison.Ordinal);
        Assert.Empty(Read());

        IReadOnlyList<UserProfileManager.MailboxReadJson> Read() =>
            Ask<IReadOnlyList<UserProfileManager.MailboxReadJson>>(answer => profile.MailboxGet((letters, _) => answer(letters)));
    }
}
