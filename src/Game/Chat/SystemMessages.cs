using System.Globalization;

namespace Stonewake.Game.Chat;

/// <summary>Achievements travel as coded messages, so that everybody reads them in his own language.</summary>
public static class SystemMessages
{
    public enum SystemMessageType
    {
        E_CHAT_BROADCAST_4_STARS_OBTAINED, E_CHAT_BROADCAST_RANKUP_TO_5_STARS, E_CHAT_BROADCAST_MAX_EVOLUTION, E_CHAT_BROADCAST_GLYPH_MAX_LEVEL,
        E_CHAT_BROADCAST_CLEAR_TOT_NIGHTMARE, E_CHAT_BROADCAST_CLEAR_TOT_ADVANCED, E_CHAT_BROADCAST_REACH_AVATAR_MAX_LEVEL,
    }

    private const string Begin = "[@CHAT_MESSAGE_", End = "@]", Separator = "=+=+=";

    /// <summary>Text, icon and colour for each kind. Those with two parameters name a creature.</summary>
    private static readonly (string TID, string Icon, string Colour, int Parameters)[] Kinds =
    [
        ("TID_CHAT_BROADCAST_4_STARS_OBTAINED", "icon-chat-nat4", "F17D5C", 2),
        ("TID_CHAT_BROADCAST_5_STARS_RANK_UP", "icon-chat-rank5", "4EEAA5", 2),
        ("TID_CHAT_BROADCAST_MAX_EVOLUTION", "icon-chat-evolution", "8C41E5", 2),
        ("TID_CHAT_BROADCAST_MAX_LEVEL_GLYPH", "icon-chat-glyph16", "6DC2D1", 1),
        ("TID_CHAT_BROADCAST_CLEAR_TOT_NIGHTMARE", "icon-chat-tothard", "8C41E5", 1),
        ("TID_CHAT_BROADCAST_CLEAR_TOT_ADVANCED", "icon-chat-totmed", "F17D5C", 1),
        ("TID_CHAT_BROADCAST_MAX_LEVEL_AVATAR", "icon-chat-lvl50", "6DC2D1", 1),
    ];

    public static string Write(SystemMessageType kind, params IEnumerable<string> parameters) => $"{Begin}{(int)kind}{End}{string.Join(Separator, parameters)}";

    /// <summary>None for ordinary messages.</summary>
    public static SystemMessageType? getSystemMessageId(string text) =>
        text.StartsWith(Begin, StringComparison.Ordinal) && text.IndexOf(End, StringComparison.Ordinal) is > 0 and var end
            && int.TryParse(text[Begin.Length..end], CultureInfo.InvariantCulture, out var kind) && kind >= 0 && kind < Kinds.Length
            ? (SystemMessageType)kind : null;

    /// <summary>What is read, with its icon and colour; empty ones for ordinary messages. What does not fit its kind only loses its code.</summary>
    public static (string Text, string Icon, string Colour) FormatSystemMessage(string text)
    {
        if (getSystemMessageId(text) is not { } kind) return (text, "", "");
        var (tid, icon, colour, count) = Kinds[(int)kind];
        var sent = text[(text.IndexOf(End, StringComparison.Ordinal) + End.Length)..];
        var (parameters, texts) = (sent.Split(Separator), TranslationsManager.Instance);
        var shown = parameters.Length != count ? sent
            : count == 1 ? texts.get(tid, parameters[0])
            : CreatureManager.Instance.get(parameters[1]) is { } creature ? texts.get(tid, parameters[0], texts.get(creature.NameTID)) : sent;
        return (shown, "UI/Assets/Icons/" + icon, colour);
    }
}
