using System.Globalization;

namespace Stonewake.Game.Chat;

/// <summary>A message on its way to or from the service.</summary>
/// <param name="UserId">Of who wrote it, as the service calls him.</param>
/// <param name="Look">His avatar, if the service knows it.</param>
public sealed record ChatMessage(int MessageId, string UserId, string NickName, string Text, DateTime TimeStamp, JsonObject? Look = null)
{
    public bool IsValid => UserId.Length > 0 && NickName.Length > 0 && Text.Length > 0;
}

/// <summary>A line of a room as it is shown.</summary>
/// <param name="User">A name, or for the player himself the id of a text.</param>
public sealed record Entry(string UserID, DateTime TimeStamp, string User, string Text, Entry.EntryType Type)
{
    public enum EntryType { I_SAY, SOMEONE_SAYS, GAME_RELATED }

    public bool IsBanned { get; set; }

    /// <summary>The sender's avatar; none if nobody knows it.</summary>
    public JsonObject? Look { get; init; }
    public string Time => TimeOf(TimeStamp);

    public static string TimeOf(DateTime moment) => moment.ToLocalTime().ToString("H:mm:ss", CultureInfo.InvariantCulture);
}

/// <summary>What has been said in a room, the oldest first, and whether the player is there.</summary>
public sealed class ChatRoom(ChatRoom.RoomType type, string alias, string name)
{
    public enum RoomType { GENERAL, GENERAL_ACTIVITY, GUILD, GUILD_ACTIVITY, OFFICERS, NUMERIC }
    public enum Status { NOT_JOINED, JOINING, JOINED }

    /// <summary>Before the number of a table.</summary>
    public const string ChannelPrefix = "Channel#";

    private readonly List<Entry> entries = [];
    private string number = "";

    public RoomType Type => type;

    /// <summary>As the service knows the room; a table has its number behind it.</summary>
    public string Alias => alias + number;
    public string Number => number;

    /// <summary>A guild names its own rooms.</summary>
    public string Name { get; set; } = name;
    public Status State { get; private set; }
    public bool IsInRoom => State == Status.JOINED;
    public int UserCount { get; set; }

    /// <summary>Older lines have been asked for. It stays so when there are none.</summary>
    public bool IsRetrievingArchive { get; set; }
    public IReadOnlyList<Entry> Messages => entries;

    public void SetJoining(string channel)
    {
        if (State != Status.JOINED) (State, number) = (Status.JOINING, channel);
    }

    public void Join()
    {
        if (State == Status.JOINING) State = Status.JOINED;
    }

    /// <summary>Left, refused or cut off.</summary>
    public void Leave()
    {
        (State, UserCount) = (Status.NOT_JOINED, 0);
        IsRetrievingArchive = false;
        entries.Clear();
    }

    public void Ban(string userId)
    {
        foreach (var entry in entries.Where(entry => entry.UserID == userId)) entry.IsBanned = true;
    }

    /// <param name="most">Lines that the room keeps.</param>
    /// <returns>The new line, and whether the oldest one had to go for it.</returns>
    public (Entry Entry, bool IsFull) OnNewMessage(ChatMessage message, string self, int most)
    {
        var entry = CreateEntry(message, self);
        entries.Add(entry);
        var isFull = entries.Count > most;
        if (isFull) entries.RemoveAt(0);
        return (entry, isFull);
    }

    /// <summary>The newest of them stand nearest to what is there already.</summary>
    public void OnNewArchivedMessages(IReadOnlyList<ChatMessage> messages, string self, int most)
    {
        entries.InsertRange(0, messages.TakeLast(Math.Max(0, most - entries.Count)).Select(message => CreateEntry(message, self)));
        IsRetrievingArchive = false;
    }

    private Entry CreateEntry(ChatMessage message, string self)
    {
        // Townsfolk and players write as they like; only the service marks what the game says.
        var kind =
            SystemMessages.getSystemMessageId(message.Text) is not null && type is RoomType.GENERAL_ACTIVITY or RoomType.GUILD_ACTIVITY ? Entry.EntryType.GAME_RELATED
                : message.UserId == self ? Entry.EntryType.I_SAY : Entry.EntryType.SOMEONE_SAYS;
        return new(message.UserId, message.TimeStamp, kind == Entry.EntryType.I_SAY ? "TID_ME" : message.NickName, message.Text, kind)
        {
            IsBanned = ManagerChat.getThis().IsBanned(message.UserId), Look = message.Look
        };
    }
}
