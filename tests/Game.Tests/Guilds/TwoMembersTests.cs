using System.Text;
using static Stonewake.Rules.Guilds.GuildMessages;

namespace Stonewake.Game.Tests.Guilds;

/// <summary>Two players, each with his game and his server. Each server has its own picture of the same guild; what one game says in the
/// guild's activity room is said in the other one's, too.</summary>
public sealed class TwoMembersTests : IDisposable
{
    private readonly Member first = new(), second = new();

    public TwoMembersTests() => (first.Other, second.Other) = (second, first);

    public void Dispose()
    {
        first.Dispose();
        second.Dispose();
    }

    private const string Newcomer = "Wilma";

    private static ManagerGuilds Guilds => ManagerGuilds.getThis();

    [Fact]
    public void What_one_does_the_other_reads_at_once_and_his_game_looks_again()
    {
        first.Do(Join);
        second.Do(static _ => AvatarManager.Instance.Name = Newcomer);
        second.Do(Join);
        first.Do(static game => game.RunUntil(static () => Read(USER_JOINS, Newcomer) > 0));
        first.Do(static game =>
        {
            var before = Guilds.Guild!.m_kMembers;
            game.RunUntil(() => Guilds.Guild!.m_kMembers != before);
        });

        second.Do(game =>
        {
            Guilds.leave(static () => { }, static error => Assert.Fail(error.ToString()));
            game.RunUntil(static () => Guilds.IsIdle && Guilds.UserGuildId.Length == 0);
        });
        first.Do(static game => game.RunUntil(static () => Read(USER_LEAVES, Newcomer) > 0));

        // Whatever somebody writes there by hand does no harm.
        second.Do(Join);
        second.Do(static _ =>
        {
            foreach (var text in new[] { "Hello?", "GUILD_MESSAGE_", "GUILD_MESSAGE_9", Write(INTERNAL_COMM, "99", "x"), Write(INTERNAL_COMM, "2"), Write(QUEST_ENDED) })
                ManagerChat.getThis().SendMessage(ChatRoom.RoomType.GUILD_ACTIVITY, text);
            foreach (var quest in new[] { "one", "one", "another" }) ManagerGuilds.TFeedbackChatItem.SendGuildQuestEnded(quest);
        });
        second.Do(game => game.RunUntil(static () => Read(QUEST_ENDED, "another") > 0));
        first.Do(game => game.RunUntil(static () => Read(QUEST_ENDED, "another") > 0));
        Assert.Equal(1, first.Do(static _ => Read(QUEST_ENDED, "one")));
    }

    private static int Read(string kind, params string[] parameters) =>
        Guilds.FeedbackTexts.Count(item => item.Type == kind && (parameters.Length == 0 || item.Parameters.SequenceEqual(parameters)));

    private static void Join(PlayedGame game)
    {
        var known = false;
        Guilds.searchGuildsByName("kettles", () => known = true, static error => Assert.Fail(error.ToString()));
        game.RunUntil(() => known);
        Guilds.joinToGuild(Guilds.LastSearchedGuildIds[0], static () => { }, static error => Assert.Fail(error.ToString()));
        game.RunUntil(static () => Guilds.IsIdle && Read(USER_JOINS, AvatarManager.Instance.Name) > 0);
        // His own words make his game look, too.
        game.Run(20);
    }

    private sealed class Member : IDisposable
    {
        private readonly HttpClient client = new();
        private readonly PlayedGame game;
        private readonly ExecutionContext context;
        private readonly BadLine line;
        private JsonObject? listening;

        public Member()
        {
            // The world of a game belongs to whoever has started it.
            (PlayedGame, ExecutionContext)? made = null;
            ExecutionContext.Run(ExecutionContext.Capture()!, _ => made = (new(rich: true), ExecutionContext.Capture()!), null);
            (game, context) = made!.Value;
            line = new(game.Server.Port) { Passing = Pass };
            Do(game =>
            {
                game.LogIn();
                game.RunUntil(static () => Guilds.IsInitialized);
                var addresses = ServerManager.SharedInstance.GetServerAuthBConfig().At("config").At("chat")!;
                foreach (var name in new[] { "url", "profileConfigUrl" }) addresses[name] = $"http://localhost:{line.Port}/chat";
                ManagerChat.getThis().Disconnect();
            });
        }

        public Member Other { get; set; } = null!;

        public void Do(Action<PlayedGame> act) => ExecutionContext.Run(context, _ => act(game), null);

        public T Do<T>(Func<PlayedGame, T> ask)
        {
            var answer = default(T)!;
            Do(game => { answer = ask(game); });
            return answer;
        }

        public void Dispose()
        {
            Do(static game => game.Dispose());
            line.Dispose();
            client.Dispose();
        }

        private async Task Pass(string question)
        {
            if (JsonReading.Parse(question) is not JsonObject fields || !fields.Text("game_session_id").StartsWith("GuildActivity", StringComparison.Ordinal)) return;
            if (fields.Text("action") == "get") listening = fields;
            if (fields.Text("action") == "set") await Other.Hear(fields.Text("data"));
        }

        private async Task Hear(string data)
        {
            if (listening?.DeepClone() is not JsonObject said) return;
            (said["action"], said["data"]) = ("set", data);
            using var text = new StringContent(said.ToJsonString(), Encoding.UTF8, "application/json");
            (await client.PostAsync($"http://localhost:{game.Server.Port}/chat", text)).Dispose();
        }
    }
}
