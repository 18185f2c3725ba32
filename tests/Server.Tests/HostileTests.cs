using System.Reflection;
using Stonewake.Server.Actions;

namespace Stonewake.Server.Tests;

/// <summary>Whatever a broken or changed client says, the player can go on with his game afterwards.</summary>
public sealed class HostileTests
{
    private static readonly string[] Keys =
        "amount avatar claim creatureId creatureIds creatures debug2 difficulty dungeonDifficultyLevel dungeonLevel exclusiveSKU for gatchaSKU gauge id initHouse isFree isTutorial itemSku jokerSKU key killed letters level lotterySku magicHouse module modules name newCreature nextEntityId oldCreature otherCreatures quantity rankedCreature retry reward rewards runeId runeIds sacrifiedCreature size skilledUpCreature skin sku slot spell stat statName statValue success task tickets times token useParts wave".Split(' ',
            StringSplitOptions.RemoveEmptyEntries);

    private static readonly string[] Values =
    [
        "null", "0", "1", "2", "3", "-1", "-2000000000", "2000000000", "9223372036854775807", "1e300", "true",
        "false", "\"\"", "\"1\"", "\"2\"", "\"nobody\"", "\"' OR 1=1 --\"", "[]", "{}", "[1,\"2\",null,{}]", "[null]",
        "\"creature_0000\"", "\"creature_0106\"", "\"rune_01_1_1\"", "\"difficulty_level_0000\"", "\"easy\"",
        "\"potion_small\"", "\"shop_free_daily\"", "\"gatcha_stone_small\"", "\"small\"", "\"heroicHP\"", "\"sc\"",
        """[{"type":"creature","sku":"creature_0000","id":9223372036854775807,"quantity":2}]""",
        """[{"type":"rune","sku":"rune_01_1_1","id":-5,"stats":{"hp":"x","attack":[1e300]},"seed":"x"}]""",
        """[{"type":"sc","quantity":-5},{"type":"nothing","quantity":5},{"type":"xp","quantity":1e300},7]""", """{"hairColor":{},"head":[1]}""",
    ];

    [Theory]
    [InlineData(1)]
    public void No_request_spoils_the_game(int seed)
    {
        using var game = new PlayedGame();
        game.LogIn();
        var random = new Random(seed);
        var actions = typeof(ActionTable).Assembly.GetTypes()
            .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public))
            .SelectMany(method => method.GetCustomAttributes<GameActionAttribute>())
            .Select(action => action.Name)
            .ToArray();
        using (var client = new WireClient(game.Server.Port, ServerProcess.Secret))
        {
            client.LogIn(GameSessionManager.SharedInstance.GetAnonymousPlatformUserID());
            for (var i = 0; i < 3000; i++)
            {
                var arguments = new JsonObject();
                foreach (var key in Keys)
                    if (random.Next(2) == 0) arguments[key] = JsonNode.Parse(Values[random.Next(Values.Length)]);
                client.Do(actions[random.Next(actions.Length)], arguments);
            }
        }
        var failures = game.Messages.Where(message => message.Contains(" failed: "))
            .Select(message => message[..40] + message[message.LastIndexOf(" failed: ", StringComparison.Ordinal)..])
            .Distinct()
            .ToArray();
        game.Messages.Clear();
        game.StartClient();
        game.LogIn();
        var complaints = game.Messages.Where(message => message.StartsWith("E", StringComparison.Ordinal)).Distinct().ToArray();
        Assert.True(failures.Length + complaints.Length == 0, string.Join('\n', failures.Concat(complaints)));
    }
}
