namespace Stonewake.Rules.Guilds;

/// <summary>How the members of a guild tell each other what happens: a kind and its parameters in one line of text.</summary>
public static class GuildMessages
{
    public const string SEPARATOR = "|*|*|", GUILD_MESSAGE = "GUILD_MESSAGE_";

    public const string GUILD_CREATED = "1", GUILD_LEVEL_UP = "2", USER_PROMOTED = "3", USER_LEAVES = "4",
        USER_JOINS = "5", USER_CONTRIBUTES = "6", QUEST_STARTED = "7", QUEST_ENDED = "8";

    public static string Write(string kind, params ReadOnlySpan<string> parameters)
    {
        var text = GUILD_MESSAGE + kind;
        // A name may hold anything, the separator too.
        foreach (var parameter in parameters)
            text += SEPARATOR + parameter.Replace("%", "%25", StringComparison.Ordinal).Replace("|", "%7C", StringComparison.Ordinal);
        return text;
    }

    /// <summary>False for a text that is no such message, or has too many or too few parameters.</summary>
    public static bool Read(string text, out string kind, out string[] parameters)
    {
        var parts = text.Split(SEPARATOR);
        parameters = Array.ConvertAll(parts[1..], Uri.UnescapeDataString);
        kind = parts[0].StartsWith(GUILD_MESSAGE, StringComparison.Ordinal) ? parts[0][GUILD_MESSAGE.Length..] : "";
        return kind switch
        {
            GUILD_LEVEL_UP or QUEST_STARTED => parameters.Length == 0,
            GUILD_CREATED or USER_LEAVES or USER_JOINS or USER_CONTRIBUTES or QUEST_ENDED => parameters.Length == 1,
            USER_PROMOTED => parameters.Length == 2,
            _ => false,
        };
    }
}
