namespace Stonewake.Rules.Guilds;

/// <summary>How the members of a guild tell each other what happens: a kind and its parameters in one line of text.</summary>
public static class GuildMessages
{
    public const string SEPARATOR = "|*|*|", GUILD_MESSAGE = "GUILD_MESSAGE_";

    /// <summary>News that everybody reads.</summary>
    public const string GUILD_CREATED = "1", GUILD_LEVEL_UP = "2", USER_PROMOTED = "3", USER_LEAVES = "4",
        USER_JOINS = "5", USER_CONTRIBUTES = "6", QUEST_STARTED = "7", QUEST_ENDED = "8";

    /// <summary>Nobody reads these: the games of the others look again at what the first parameter names.</summary>
    public const string INTERNAL_COMM = "9";

    public const string INTERNAL_COMM_GUILD_UPDATED = "0", INTERNAL_COMM_INCOMING_UPDATED = "1", INTERNAL_COMM_MEMBER_UPDATED = "2",
        INTERNAL_COM_QUEST_UPDATED = "3", INTERNAL_COM_QUEST_PROGRESS_UPDATED = "4", INTERNAL_COMM_XP_UPDATED = "5",
        INTERNAL_COMM_RAID_UPDATED = "6", INTERNAL_COMM_BANK_UPDATED = "7";

    public const string INTERNAL_COMM_MEMBER_UPDATED_JOIN = "2_0", INTERNAL_COMM_MEMBER_UPDATED_KICK = "2_1",
        INTERNAL_COMM_MEMBER_UPDATED_PROMOTE = "2_2", INTERNAL_COMM_MEMBER_UPDATED_DEMOTE = "2_3";

    public const string INTERNAL_COM_QUEST_UPDATED_ON_PURCHASE = "3_0", INTERNAL_COM_QUEST_UPDATED_ON_STARTED = "3_1",
        INTERNAL_COM_QUEST_UPDATED_ON_COMPLETED = "3_2", INTERNAL_COM_QUEST_UPDATED_ON_CONTIBUTED = "3_3", INTERNAL_COM_QUEST_UPDATED_ON_CANCELLED = "3_4";

    public static string Write(string kind, params IEnumerable<string> parameters) => string.Join(SEPARATOR, parameters.Prepend(GUILD_MESSAGE + kind));

    /// <summary>False for a text that is no such message, or has too many or too few parameters.</summary>
    public static bool Read(string text, out string kind, out string[] parameters)
    {
        var parts = text.Split(SEPARATOR);
        parameters = parts[1..];
        kind = parts[0].StartsWith(GUILD_MESSAGE, StringComparison.Ordinal) ? parts[0][GUILD_MESSAGE.Length..] : "";
        return kind switch
        {
            GUILD_LEVEL_UP or QUEST_STARTED => parameters.Length == 0,
            GUILD_CREATED or USER_LEAVES or USER_JOINS or USER_CONTRIBUTES or QUEST_ENDED => parameters.Length == 1,
            USER_PROMOTED => parameters.Length == 2,
            INTERNAL_COMM => true,
            _ => false,
        };
    }
}
