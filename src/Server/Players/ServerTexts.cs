using System.Text.Json;
using System.Text.Json.Nodes;

namespace Stonewake.Server.Players;

/// <summary>What the server says, in the languages of the game. Its English is the key; what has no translation stays English.</summary>
internal sealed class ServerTexts(string assetFolder)
{
    public const string English = "en";

    private static readonly Dictionary<string, string> Files = new()
    {
        [English] = "english", ["fr"] = "french", ["it"] = "italian", ["de"] = "german", ["es"] = "spanish", ["pt"] = "portuguese", ["ja"] = "japanese", ["ru"] = "russian",
        ["ko"] = "korean", ["zh_cn"] = "chinesesimplified", ["zh_tw"] = "chinesetraditional", ["tr"] = "turkish",
    };

    private readonly Dictionary<string, Dictionary<string, string>> said = [];

    /// <summary>The code itself, or English if the game does not speak that.</summary>
    public static string Known(string code) => Files.ContainsKey(code) ? code : English;

    public static string NameOf(string code) => Files.GetValueOrDefault(code, Files[English]);

    public string Say(string code, string english) => In(code).GetValueOrDefault(english, english);

    /// <summary>One entry for each language, by its code.</summary>
    public JsonObject InAll(Func<string, JsonNode> say) => new(Files.Keys.Select(code => KeyValuePair.Create<string, JsonNode?>(code, say(code))));
    public JsonObject InAll(string english) => InAll(code => Say(code, english));

    /// <summary>The same with all its texts translated.</summary>
    public JsonNode? Say(string code, JsonNode? node) => node switch
    {
        JsonObject members => new JsonObject(members.Select(member => KeyValuePair.Create(member.Key, Say(code, member.Value)))),
        JsonArray items => new JsonArray([.. items.Select(item => Say(code, item))]),
        JsonValue value when value.TryGetValue<string>(out var text) => JsonValue.Create(Say(code, text)),
        _ => node?.DeepClone(),
    };

    private Dictionary<string, string> In(string code)
    {
        lock (said)
        {
            if (said.TryGetValue(code, out var texts)) return texts;
            var file = Path.Combine(assetFolder, "Server", "Languages", NameOf(code) + ".json");
            return said[code] = File.Exists(file) ? JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(file)) ?? [] : [];
        }
    }
}
