using System.Text;
using Stonewake.Rules.Guilds;
using static Stonewake.Game.Guilds.GuildsManager.QuestInstanceState;

namespace Stonewake.Game.Guilds.Quests;

/// <summary>A quest that the player's guild has chosen.</summary>
public sealed class GuildQuestInstance
{
    private static readonly Dictionary<string, GuildsManager.QuestInstanceState> States = new()
    {
        ["PENDING"] = E_QUEST_PENDING, ["STARTED"] = E_QUEST_STARTED, ["CANCELLED"] = E_QUEST_CANCELLED, ["COMPLETED"] = E_QUEST_COMPLETED,
        ["EXPIRED"] = E_QUEST_EXPIRED,
    };

    /// <summary>The code of what was chosen.</summary>
    public int m_iParentQuest { get; private set; }
    public string m_strUniqueID { get; private set; } = "";

    /// <summary>Milliseconds since 1970; -1 for what has not happened.</summary>
    public long m_iStartedAt { get; set; } = -1;
    public long m_iFinishedAt { get; set; } = -1;

    public GuildsManager.QuestInstanceState m_eState { get; set; } = E_QUEST_EXPIRED;

    /// <summary>"slot" from 1, "purchasedAt" and "purchasedBy".</summary>
    public JsonObject? m_kGameData { get; private set; }

    /// <summary>"missionProgress", "rewardedProgress", "ranking" and "rankingRewarded".</summary>
    public JsonObject? m_kProgress { get; set; }

    /// <summary>By which its missions are known.</summary>
    public int Key => KeyOf(m_strUniqueID);

    /// <summary>None for one that the catalogue no longer has, or has only in part.</summary>
    public GuildQuest? Quest => GuildsManager.SharedInstance.GetGuildQuestByID(m_iParentQuest) is { } quest && ManagerGuilds.CanBeChosen(quest) ? quest : null;

    public bool IsOpen => m_eState is E_QUEST_PENDING or E_QUEST_STARTED;
    public bool IsOver => m_eState is E_QUEST_COMPLETED or E_QUEST_EXPIRED;

    public static int KeyOf(string id) => unchecked((int)StringUtils.CRC32(Encoding.UTF8.GetBytes(id)));

    /// <summary>What the details leave out stays as it is.</summary>
    public void ProcessQuestInstanceDetails(JsonNode details, int parent)
    {
        m_iParentQuest = parent;
        m_strUniqueID = details.Text("questId", m_strUniqueID);
        (m_iStartedAt, m_iFinishedAt) = (details.Long("startedAt", m_iStartedAt), details.Long("finishedAt", m_iFinishedAt));
        m_eState = States.GetValueOrDefault(details.Text("status"), m_eState);
        m_kGameData = (JsonObject?)details.Members("gameData")?.DeepClone() ?? m_kGameData;
        m_kProgress = (JsonObject?)details.Members("progress")?.DeepClone() ?? m_kProgress;
    }
}
