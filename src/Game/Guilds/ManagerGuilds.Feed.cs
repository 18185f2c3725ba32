using static Stonewake.Rules.Guilds.GuildMessages;

namespace Stonewake.Game.Guilds;

/// <summary>What the games of the other members tell: news to read, and parts of the guild that have to be looked up again.</summary>
public sealed partial class ManagerGuilds
{
    /// <summary>Commands from before the game knew the guild mean nothing. Seconds since 1970, by the server's clock.</summary>
    private double mInitializedTime = double.MaxValue;

    /// <summary>The newest first. Some have no text.</summary>
    public List<TFeedbackChatItem> FeedbackTexts { get; } = [];

    protected override void OnCreated()
    {
        ManagerChat.getThis().OnNewEntry += OnNewChatEntry;
        ManagerChat.getThis().OnRoomJoined += room =>
        {
            // All that was said there comes again.
            if (room == ChatRoom.RoomType.GUILD_ACTIVITY) FeedbackTexts.Clear();
        };
    }

    /// <param name="entry">None after older lines have come.</param>
    private void OnNewChatEntry(ChatRoom.RoomType room, Entry? entry)
    {
        if (room != ChatRoom.RoomType.GUILD_ACTIVITY) return;
        if (entry is null) FeedbackTexts.Clear();
        var isNew = false;
        foreach (var line in entry is null ? ManagerChat.getThis().GetRoom(room).Messages : [entry]) isNew |= addFeedbackText(line);
        if (isNew) InHall(static hall => hall.refreshActivityFeed());
    }

    /// <returns>Whether there is something more to read.</returns>
    private bool addFeedbackText(Entry entry)
    {
        if (TFeedbackChatItem.Read(entry.Text) is not { } item)
        {
            Debug.TaggedLogWarning(LogManager.GUILDS, $"Nobody understands \"{entry.Text}\" in the guild's activity room.");
            return false;
        }
        if (item.Type == INTERNAL_COMM)
        {
            if (IsInitialized && TimeUtils.SecondsOf(entry.TimeStamp) > mInitializedTime) LookAt(item.Parameters);
            return false;
        }
        // Every game that sees a quest end tells it.
        if (item.Type == QUEST_ENDED && FeedbackTexts.Exists(known => known.Type == QUEST_ENDED && known.Parameters[0] == item.Parameters[0])) return false;
        FeedbackTexts.Insert(0, item);
        return true;
    }

    private void LookAt(IReadOnlyList<string> command)
    {
        switch (command)
        {
            case [INTERNAL_COMM_GUILD_UPDATED, ..]:
                Look(eVersionType.E_DETAIL, __getGuildDetails);
                break;
            case [INTERNAL_COMM_XP_UPDATED, ..]:
                Look(null, __getGuildDetails);
                break;
            case [INTERNAL_COMM_INCOMING_UPDATED, ..]:
                Look(eVersionType.E_INCOMING, __getGuildRequests);
                break;
            case [INTERNAL_COMM_MEMBER_UPDATED, _, INTERNAL_COMM_MEMBER_UPDATED_JOIN or INTERNAL_COMM_MEMBER_UPDATED_KICK, ..]:
            case [INTERNAL_COMM_MEMBER_UPDATED, _, INTERNAL_COMM_MEMBER_UPDATED_PROMOTE or INTERNAL_COMM_MEMBER_UPDATED_DEMOTE, _, ..]:
                Look(eVersionType.E_MEMBERS, __getMemberDetails);
                break;
            case [INTERNAL_COM_QUEST_UPDATED, _, INTERNAL_COM_QUEST_UPDATED_ON_PURCHASE or INTERNAL_COM_QUEST_UPDATED_ON_STARTED
                or INTERNAL_COM_QUEST_UPDATED_ON_COMPLETED, ..]:
            case [INTERNAL_COM_QUEST_PROGRESS_UPDATED, _, ..]:
                incVersioning(eVersionType.E_QUESTS);
                LookAtQuest(command[1]);
                break;
            case [INTERNAL_COM_QUEST_UPDATED, _, INTERNAL_COM_QUEST_UPDATED_ON_CONTIBUTED or INTERNAL_COM_QUEST_UPDATED_ON_CANCELLED, ..]:
                LookAtQuest(command[1]);
                break;
            case [INTERNAL_COMM_RAID_UPDATED, ..]:
                incVersioning(eVersionType.E_RAIDS);
                addAction(raidStatus);
                break;
            case [INTERNAL_COMM_BANK_UPDATED, ..]:
                incVersioning(eVersionType.E_BANK);
                addAction(raidStatus);
                break;
        }

        void LookAtQuest(string id)
        {
            addAction(__questStateAndProgress);
            mCallsAfterUpdating.Add(() => handleQuestChangeState([id]));
        }

        void Look(eVersionType? part, Action reload)
        {
            if (part is { } type) incVersioning(type);
            addAction(reload);
            if (!mCallsAfterUpdating.Contains(handleGuildChangeState)) mCallsAfterUpdating.Add(handleGuildChangeState);
        }
    }
}
