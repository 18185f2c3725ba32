using System.Text.Json.Nodes;
using Stonewake.Rules.Platform;

namespace Stonewake.Server.Players;

/// <summary>What the server says, in the languages of the game. Its English is the key; what has no translation stays English.</summary>
internal sealed class ServerTexts(string assetFolder)
{
    public const string English = "en";

    private readonly Dictionary<string, Dictionary<string, string>> said = [];

    /// <summary>The code itself, or English if the game does not speak that.</summary>
    public static string Known(string code) => Language.Of(code) is null ? English : code;

    public static string NameOf(string code) => (Language.Of(code) ?? Language.English).File;

    public string Say(string code, string english) => In(code).GetValueOrDefault(english, english);

    /// <summary>One entry for each language, by its code.</summary>
    public JsonObject InAll(Func<string, JsonNode> say) =>
        new(Language.All.Select(language => KeyValuePair.Create<string, JsonNode?>(language.Code, say(language.Code))));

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
            var name = Path.Combine("Languages", NameOf(code) + ".json");
            return said[code] = File.Exists(Path.Combine(assetFolder, "Server", name)) ? ServerFile.Read<Dictionary<string, string>>(assetFolder, name) : [];
        }
    }
}
